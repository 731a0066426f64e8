// The four hats: one is picked, and then all show what they hid.

#include "engine/draw/Drawable.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "events/hat_lottery/HatLotteryManager.h"
#include "events/hat_lottery/HatLotterySettingData.h"
#include "events/hat_lottery/UIHatLottery.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "framework/ParticleEffect.h"
#include "shell/Timer.h"
#include "ui/AgileManager.h"

#include <fmt/format.h>

namespace {
constexpr float CatSeconds = 1.2f; // to laugh about him
constexpr Vec3 EffectScale { 130, 130, 1 };
}

void UIHatLottery::FindHats()
{
    for (std::size_t i = 0; i < Hats; ++i) {
        const Ref<Node> place = Find<Node>(fmt::format("Hat_{}", i));
        const Ref<Node> cover = place->FindDeep("Hat");
        hats[i] = { cover, cover->Get<Image>(), place->FindDeep("Open")->Get<Image>(),
            place->FindDeep("HideItem")->Get<Image>(), place->FindDeep("Count")->Get<Text>() };
        AddClickEvent(cover->Get<Button>(), [this, i] { OnClickHat(i); });
    }
}

void UIHatLottery::PrepareHats()
{
    rewards = {};
    Find<Node>("Effect_HatFlash")->SetActive(false);
    const bool isLucky = HatLotteryManager::IsLuckyRound();
    if (isLucky)
        GameAudioManager::PlaySound("sound_updategoldenha");
    for (const Hat& hat : hats) {
        const std::string sprite = isLucky ? "a_hatlottery_goldhat" : "a_hatlottery_hat";
        AppExtensions::SetSprite(hat.hatImg, sprite);
        AppExtensions::SetSprite(hat.open, sprite + "_open");
        hat.hat->SetActive(true);
        hat.open->GetNode().SetActive(false);
        hat.icon->GetNode().SetActive(false);
        hat.count->GetNode().SetActive(false);
    }
    ShowHost(isLucky, "UIHatLottery_Says");
}

void UIHatLottery::ShowHost(bool isAmazed, std::string_view says) const
{
    AppExtensions::SetSprite(Find<Image>("Host"), isAmazed ? "a_hatlottery_host_1" : "a_hatlottery_host");
    Find<Text>("SaysText")->SetValue(LocalizationManager::GetLocalizationStr(says));
}

void UIHatLottery::OnClickHat(std::size_t index)
{
    LockEvent();
    Find<Node>("PickTip")->SetActive(false);
    HidePreview();
    if (std::exchange(isRetry, false)) {
        HatLotteryManager::OnGetRetryReward(rewards[index].value());
        return ShowPrize(index);
    }
    const bool isWon = HatLotteryManager::OnLottery();
    int won = -1;
    std::vector<MergeReward> list = HatLotteryManager::OnGetReward(isWon, won);
    PlaceRewards(std::move(list), index, won);
    isWon ? ShowPrize(index) : ShowCat(index);
}

// What he has won lies under the picked hat; the others hide the rest in any order.
void UIHatLottery::PlaceRewards(std::vector<MergeReward> list, std::size_t picked, int won)
{
    rewards = {};
    if (won >= 0) {
        rewards[picked] = list.at(static_cast<std::size_t>(won));
        list.erase(list.begin() + won);
    }
    std::vector<std::optional<MergeReward>> others(list.begin(), list.end());
    others.resize(Hats - 1);
    others = AppExtensions::Shuffle(std::move(others));
    for (std::size_t i = 0, next = 0; i < Hats; ++i)
        if (i != picked)
            rewards[i] = others[next++];
}

void UIHatLottery::OpenHat(std::size_t index) const
{
    const Hat& hat = hats[index];
    hat.open->GetNode().SetActive(true);
    hat.icon->GetNode().SetActive(rewards[index].has_value());
    hat.count->GetNode().SetActive(rewards[index].has_value());
    if (!rewards[index])
        return;
    AppExtensions::SetSprite(hat.icon, rewards[index]->GetRewardIcon());
    hat.count->SetValue(rewards[index]->GetCountStr());
}

void UIHatLottery::ShowCat(std::size_t index)
{
    const Hat& hat = hats[index];
    OpenHat(index);
    AppExtensions::SetSprite(hat.icon, "a_hatlottery_cat");
    hat.icon->GetNode().SetActive(true);
    ShowHost(true, "UIHatLottery_SaysCat");
    AgileManager::Mode2("UIHatLottery_HatClick", hat.hat)
        .AutoOriginal()
        .Sound("sound_hatchoosefailed")
        .OnAllComplete([this, self = shared_from_this(), index] {
            hats[index].hat->SetActive(false);
            Timer::AddDelayFunc(CatSeconds, [this, self] {
                UnLockEvent();
                ChangeOtherBoardType(OtherBoardType::Retry);
            });
        })
        .Play();
}

void UIHatLottery::ShowPrize(std::size_t index)
{
    OpenHat(index);
    const Ref<Node> flash = Find<Node>("Effect_HatFlash");
    flash->SetPosition(hats[index].icon->GetNode().Position());
    flash->SetActive(true);
    const auto lift = [this](std::size_t hat, std::string_view sound, Action onComplete) {
        AgileManager::Mode2("UIHatLottery_HatClick", hats[hat].hat)
            .AutoOriginal()
            .Sound(sound)
            .OnAllComplete([this, self = shared_from_this(), hat, onComplete = std::move(onComplete)] {
                hats[hat].hat->SetActive(false);
                onComplete();
            })
            .Play();
    };
    lift(index, "sound_hatchooseright", [this, index, lift] {
        std::size_t last = index;
        for (std::size_t i = 0; i < Hats; ++i)
            if (hats[i].hat->IsActive())
                last = i;
        for (std::size_t i = 0; i < Hats; ++i) {
            if (!hats[i].hat->IsActive())
                continue;
            OpenHat(i);
            lift(i, {}, i == last ? Action([this, index] { OnWin(index); }) : nullptr);
        }
    });
}

// The prize flies to those that he has already.
void UIHatLottery::OnWin(std::size_t index)
{
    RefreshWon();
    AppExtensions::ForceRebuildLayout(Find<Node>("LotBoard"));
    const Ref<Node> target = LastWonIcon();
    auto* cell = target->Parent()->GetOrAdd<AlphaGroup>();
    if (HatLotteryManager::IsLastRewardNew())
        cell->SetAlpha(0); // until it arrives
    const Image& icon = *hats[index].icon;
    icon.GetNode().SetActive(false);
    hats[index].count->GetNode().SetActive(false);
    AgileManager::Mode1("CoinFlyEffect")
        .Image(HatLotteryManager::LastReward().GetRewardIcon())
        .MoveFromTo(icon.GetNode().Position(), target->Position())
        .Sound("sound_hatrewardfly")
        .OnAllComplete([this, self = shared_from_this(), target, cell = Ref<AlphaGroup>(cell)] {
            cell->SetAlpha(1);
            EffectManager::Instance()
                ->CreateEffect<ParticleEffect>("Effect_CollectItem")
                ->SetTarget(target)
                .SetScale(EffectScale)
                .Play();
            if (!HatLotteryManager::IsFinish())
                return ChangeHats();
            UnLockEvent();
            ChangeOtherBoardType(OtherBoardType::Win);
        })
        .Play();
}

void UIHatLottery::ChangeHats()
{
    const Ref<Node> desk = Find<Node>("Hats");
    AgileManager::Mode2("UIHatLottery_DeskHide", desk)
        .Sound("sound_updatehat")
        .OnAllComplete([this, self = shared_from_this(), desk] {
            RefreshHead();
            if (HatLotteryManager::CurrentRound() % HatLotterySettingData::GroupRounds == 1)
                ShowPreview(false);
            PrepareHats();
            AgileManager::Mode2("UIHatLottery_DeskShow", desk)
                .OnAllComplete([this, self] { UnLockEvent(); })
                .Play();
        })
        .Play();
}

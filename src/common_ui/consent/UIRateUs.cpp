#include "common_ui/consent/UIRateUs.h"

#include "economy/GameRewardManager.h"
#include "economy/InfiniteRewardManager.h"
#include "engine/animation/Clip.h"
#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "events/UIInfiniteReward.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/MergeProjectSetting.h"
#include "shell/ModuleSwitch.h"
#include "shell/local_user/UserKeys.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
constexpr double CloseDelay = 3;
constexpr float NotChosen = 0.4f;
constexpr int ThankYouCoins = 300;
}

void UIRateUs::OnCreate()
{
    GameBundleManager::LoadBundleSpriteAtlas("ui/ui_rateus");
    firstBoard = Find<Node>("FirstBoard");
    secondBoard = Find<Node>("SecondBoard");
    thirdBoard = Find<Node>("ThirdBoard");
    closeBtn1 = Find<Node>("closeBtn1");
    firstIdleAnim = firstBoard->Get<ClipPlayer>();
    for (int i = 0; i < StarCount; ++i) {
        starImgs[i] = Find<Image>(fmt::format("Star{}", i));
        for (const char* button : { "Star{}", "starbg{}" })
            AddClickEvent(fmt::format(fmt::runtime(button), i), [this, i] { Choose(i + 1); });
    }
    for (const char* button : { "rateBtn1", "closeBtn1" })
        AddClickEvent(button, [this] { EndFirstBoard(); });
    for (const char* button : { "rateBtn2", "rateBtn3" })
        AddClickEvent(button, [this] { Rate(); });
    AddClickEvent("closeBtn2", [this] {
        DB::SetInt(UserKeys::RatedUser, 1);
        UIPopUp::OnBackKey();
    });
    AddClickEvent("closeBtn3", [this] {
        DB::SetInt(UserKeys::RatedUser, 1);
        OnBackKey();
    });
}

void UIRateUs::OnPreShow()
{
    const bool asksForStars = ModuleSwitch::Instance->RateUs.IsActive();
    const bool isFirst = asksForStars && DB::GetInt(UserKeys::RateStar) == 0;
    const bool isPaid = asksForStars && ModuleSwitch::Instance->GoldRate.IsActive();
    firstBoard->SetActive(isFirst);
    secondBoard->SetActive(!isFirst && !isPaid);
    thirdBoard->SetActive(!isFirst && isPaid);
    if (isFirst)
        ResetStars();
}

void UIRateUs::ResetStars()
{
    closeBtn1->SetActive(false);
    time = Clock::RealTime() + CloseDelay;
    countDown = true;
    ShowStars(StarCount, NotChosen);
    clickedStar = false;
    currentStar = 0;
}

void UIRateUs::OnShowOver()
{
    if (!firstBoard->IsActive())
        return;
    Find<Node>("Hand")->SetActive(true);
    firstIdleAnim->Play();
}

void UIRateUs::OnUpdate()
{
    if (!countDown || Clock::RealTime() < time)
        return;
    countDown = false;
    AgileManager::Mode2("ShowBlock", closeBtn1).Play();
}

void UIRateUs::Choose(int stars)
{
    firstIdleAnim->Stop();
    Find<Node>("Hand")->SetActive(false);
    Find<Text>("RateText1")->SetColor({ 1, 1, 1, 1 });
    ShowStars(stars, 1);
    clickedStar = true;
    currentStar = stars;
}

void UIRateUs::ShowStars(int count, float alpha)
{
    for (int i = 0; i < StarCount; ++i) {
        starImgs[i]->GetNode().SetActive(i < count);
        starImgs[i]->SetAlpha(alpha);
    }
}

// A first press without a star is a slip; a second one means it.
void UIRateUs::EndFirstBoard()
{
    if (!clickedStar) {
        clickedStar = true;
        return;
    }
    DB::SetInt(UserKeys::RateStar, currentStar);
    if (currentStar == StarCount)
        AdsAdapter::ExtendInsertAdPlayTime();
    else
        DB::SetInt(UserKeys::RatedUser, 1);
    OnBackKey();
}

void UIRateUs::Rate()
{
    const bool isPaid = thirdBoard->IsActive();
    DB::SetInt(UserKeys::RatedUser, 1);
    OnBackKey();
    if (const std::string& store = MergeProjectSetting::GetCurrent()->rateUs_Url; !store.empty())
        Device::OpenUrl(store);
    if (isPaid)
        GameRewardManager::Instance()->AppendCoins(ThankYouCoins, "GoldRate").Show(WindowMode::Pop);
}

void UIRateUs::OnBackKey()
{
    if (InfiniteRewardManager::IsShown() && !InfiniteRewardManager::PopedToday())
        CurrentUI().Pop<UIInfiniteReward>();
    else
        UIPopUp::OnBackKey();
}

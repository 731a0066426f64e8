#include "events/pinata/UIPinataParty.h"

#include "board/MergeLogic.h"
#include "common_ui/GoToBoard.h"
#include "common_ui/NumberEffect.h"
#include "economy/GameRewardManager.h"
#include "economy/SpContainerTaskManager.h"
#include "engine/animation/Clip.h"
#include "engine/core/Clock.h"
#include "engine/core/Contains.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "events/pinata/UIPinataEventOver.h"
#include "events/pinata/UIPinataHelp.h"
#include "framework/AnimationExtensions.h"
#include "framework/AppExtensions.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr float TipSeconds = 3;
constexpr const char* IdleClip = "AniUIPinataParty_Idle";

const std::vector<SpContainerSettingData::SpContainerTarget>& Targets()
{
    static const std::vector<SpContainerSettingData::SpContainerTarget> none;
    const auto* config = SpContainerSettingData::Get(SpContainer::Pinata);
    return config ? config->targets : none;
}
}

void UIPinataParty::PopGetReward(int index)
{
    auto& window = CurrentUI().Get<UIPinataParty>();
    window.gettingIndex = index;
    CurrentUI().Pop(window);
}

Ref<Node> UIPinataParty::Part(std::string_view name, int index) const
{
    return Find<Node>(fmt::format("{}_{}", name, index));
}

void UIPinataParty::OnCreate()
{
    AddClickEvent("GetBtn", [this] { OnBackKey(); });
    AddClickEvent("InfoBtn", [] { CurrentUI().Pop<UIPinataHelp>(); });
    AddClickEvent("PlayBtn", [this] {
        if (!IsOnAnyBoard())
            MergeLogic::Instance()->ShowMergeArea();
        OnBackKey();
    });
    barWidth = Find<Node>("ProgressBg1")->LocalRect().width;
    for (int i = 0; i < BoxCount; ++i)
        MakeBox(i);
}

void UIPinataParty::MakeBox(int index)
{
    AddClickEvent(Part("Box", index)->Get<Button>(), [this, index] { OnClickBox(index); });
    const Ref<Node> tip = Part("BoxTip", index);
    tip->SetActive(false);
    if (index >= static_cast<int>(Targets().size()))
        return;
    const auto& target = Targets()[index];
    const Ref<Node> arrow = Part("Arrow", index), item = tip->FindDeep("Item");
    arrow->SetAnchoredPosition({ barWidth * static_cast<float>(target.finishCount)
            / static_cast<float>(std::max(Targets().back().finishCount, 1)),
        arrow->AnchoredPosition().y });
    Part("Text", index)->Get<Text>()->SetValue(NumberEffect::ToText(target.finishCount));
    item->SetActive(false);
    for (const MergeReward& reward : target.rewards.mergeRewards) {
        Node* shown = item->CopyTo(item->Parent());
        shown->SetActive(true);
        AppExtensions::SetSprite(shown->GetInChildren<Image>(), reward.GetRewardIcon());
        shown->GetInChildren<Text>()->SetValue(reward.GetCountStr());
    }
}

// --- What it shows ---

void UIPinataParty::OnPreShow()
{
    const auto* event = SpContainerTaskManager::Instance();
    const std::vector<int> taken = event ? event->taskData.gotReward : std::vector<int> {};
    for (int i = 0; i < BoxCount; ++i)
        ShowBox(i, Contains(taken, i));

    const int count = event ? event->taskData.finishedTaskCount : 0;
    const float progress = event ? std::min(event->GetCurrentProgress(), 1.f) : 0;
    const Ref<Node> score = Find<Node>("ScoreBoard");
    Find<Image>("Progress1")->SetFillAmount(progress);
    Find<Text>("ScoreText")->SetValue(NumberEffect::ToText(count));
    score->SetAnchoredPosition({ barWidth * progress, score->AnchoredPosition().y });
    AppExtensions::SetSprite(Find<Image>("Fish"), fmt::format("a_pinata_{}", taken.size() + 1));
    Find<Node>("PlayBtn")->SetActive(gettingIndex < 0);
    Find<Node>("GetBtn")->SetActive(gettingIndex >= 0);
}

void UIPinataParty::ShowBox(int index, bool isTaken) const
{
    const bool isGetting = index == gettingIndex;
    const Ref<Node> box = Part("Box", index);
    box->SetActive(isGetting || !isTaken);
    Part("BoxOpen", index)->SetActive(isTaken && !isGetting);
    Part("Effect_PinataBox_Idle", index)->SetActive(isGetting);
    const auto player = box->Get<ClipPlayer>();
    AnimationExtensions::ResetAnimation(player, IdleClip);
    if (isGetting)
        player->Play(IdleClip);
}

void UIPinataParty::OnUpdate()
{
    for (int i = 0; i < BoxCount; ++i)
        if (tipTime[i] > 0 && Clock::GameTime() >= tipTime[i])
            SetTipActive(i, false);
}

void UIPinataParty::SetTipActive(int index, bool isActive)
{
    Part("BoxTip", index)->SetActive(isActive);
    tipTime[index] = isActive ? Clock::GameTime() + TipSeconds : 0;
}

void UIPinataParty::OnClickBox(int index)
{
    if (index == gettingIndex)
        return OnBackKey();
    for (int i = 0; i < BoxCount; ++i)
        SetTipActive(i, i == index && tipTime[i] == 0);
}

// --- Leaving it, and taking the present ---

void UIPinataParty::OnPreHide()
{
    gettingIndex = -1;
}

void UIPinataParty::OnBackKey()
{
    auto& rewards = *GameRewardManager::Instance();
    if (gettingIndex < 0 || !rewards.HasReward())
        return UIPopUp::OnBackKey();
    rewards.BoxType(0)
        .BoxId(Targets().at(gettingIndex).rewards.iconId)
        .OnAllComplete([] {
            const auto* event = SpContainerTaskManager::Instance();
            if (event && event->taskData.currentSpContainer != SpContainer::Pinata)
                CurrentUI().Pop<UIPinataEventOver>();
        })
        .Show(WindowMode::Pop);
}

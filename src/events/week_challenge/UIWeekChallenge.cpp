#include "events/week_challenge/UIWeekChallenge.h"

#include "board_panels/UIMergeItemBar.h"
#include "engine/animation/Tween.h"
#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/ScrollView.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>

using ChallengeType = WeekChallengeSettingData::ChallengeType;

namespace {
constexpr float TipSeconds = 3, GrowSeconds = 1;
constexpr int PotKinds = 4, Leaves = 1, Bud = 2, Flower = 3;

const WeekChallengeManager& Week()
{
    return *WeekChallengeManager::Instance();
}

const auto& WeekRewards()
{
    return WeekChallengeSettingData::Instance->weekConfig.weekRewards;
}

void SetText(const Node* below, std::string_view name, std::string_view value)
{
    AppExtensions::FindComponent<Text>(below, name)->SetValue(value);
}

void SetPicture(const Node* below, std::string_view name, std::string_view sprite)
{
    AppExtensions::SetSprite(AppExtensions::FindComponent<Image>(below, name), sprite);
}

void SetProgress(const Node* below, std::string_view name, int count, int total)
{
    AppExtensions::FindComponent<Image>(below, name)
        ->SetFillAmount(static_cast<float>(count) / static_cast<float>(std::max(total, 1)));
}

std::string_view PictureOf(ChallengeType type)
{
    switch (type) {
    case ChallengeType::UseDiamond:
        return "c_diamond_1";
    case ChallengeType::GetStar:
        return "c_build_1";
    case ChallengeType::DoMerge:
        return "week_merge";
    case ChallengeType::FinishTask:
        break;
    }
    return "week_order";
}

// One more of the hidden template, under the same parent.
Ref<Node> MakeCopy(const Node& hidden)
{
    Node* copy = hidden.CopyTo(hidden.Parent());
    copy->SetActive(true);
    return copy;
}
}

void UIWeekChallenge::OnCreate()
{
    boxTip = Find<Node>("BoxTip");
    for (const char* name : { "Item", "TaskItem", "WeekItem" })
        Find<Node>(name)->SetActive(false);
    AddClickEvent("DayBox", [this] { OnClickBox(); });
}

void UIWeekChallenge::OnPreShow()
{
    shownDay = Week().dayData.endTick;
    RefreshDay();
    RefreshBox();
    RefreshTasks();
    Find<ScrollView>("Tasks")->SetNormalizedPosition({ 0, 1 });
    MakeWeekRewards();
    if (shownCoins > Week().weekData.weekCoin) // a new week
        shownCoins = 0;
    RefreshWeek(shownCoins);
    WeekChallengeManager::OnPopTipWindow();
    second.StartAnew();
}

void UIWeekChallenge::OnShowOver()
{
    GrowWeek();
}

void UIWeekChallenge::OnUpdate()
{
    if (Clock::GameTime() >= tipEnd)
        boxTip->SetActive(false);
    if (!second.IsDue())
        return;
    if (shownDay != Week().dayData.endTick) { // midnight has passed
        OnPreShow();
        GrowWeek();
    }
    SetText(Transform(), "TimeText", Week().GetDayTimeStr());
    SetText(Transform(), "WeekTimeText", Week().GetWeekTimeStr());
}

// --- Today ---

void UIWeekChallenge::RefreshDay() const
{
    const int total = static_cast<int>(Week().GetTodayConfig().ladder1.size());
    const int done = Week().dayData.isFirstLadder ? static_cast<int>(Week().GetFinishedTask().size()) : total;
    SetText(Transform(), "DayProgressText", fmt::format("{}/{}", done, total));
    SetProgress(Transform(), "DayProgress", done, total);
}

void UIWeekChallenge::RefreshBox()
{
    const bool isTaken = Week().dayData.collecedReward;
    SetPicture(Transform(), "DayBox", isTaken ? "a_week_box_open" : "a_week_box");
    Find<Button>("DayBox")->SetInteractable(!isTaken);
    boxTip->SetActive(false);

    const auto& present = Week().GetTodayConfig().dailyReward.mergeRewards;
    while (boxRewardItem.size() < present.size())
        boxRewardItem.push_back(MakeCopy(*Find<Node>("Item")));
    for (std::size_t i = 0; i < boxRewardItem.size(); ++i) {
        boxRewardItem[i]->SetActive(i < present.size());
        if (i >= present.size())
            continue;
        AppExtensions::SetSprite(boxRewardItem[i]->Get<Image>(), present[i].GetRewardIcon());
        boxRewardItem[i]->GetInChildren<Text>()->SetValue(present[i].GetCountStr());
    }
}

// Tells what is in it, until it can be taken.
void UIWeekChallenge::OnClickBox()
{
    if (Week().CanGetDailyReward()) {
        CurrentUI().Get<UIMergeItemBar>().TakeRewardOfDay();
        return RefreshBox();
    }
    boxTip->SetActive(!boxTip->IsActive());
    tipEnd = Clock::GameTime() + TipSeconds;
}

// --- The challenges ---

void UIWeekChallenge::RefreshTasks()
{
    usedRows = 0;
    const auto open = Week().GetPlayingTask();
    for (const ChallengeItem& challenge : open)
        ShowCurrent(challenge);
    const std::string locked = LocalizationManager::GetLocalizationStr(
        open.empty() ? "UIWeekChallenge_Next" : "UIWeekChallenge_LockTip");
    SetText(NextRow("Lock"), "LockText", fmt::format(fmt::runtime(locked), open.size()));
    for (const ChallengeItem& challenge : Week().GetFinishedTask())
        SetText(NextRow("Finished"), "FinishedText", Week().GetTaskStr(challenge));
    for (std::size_t i = usedRows; i < taskItemList.size(); ++i)
        taskItemList[i]->SetActive(false);
}

const Node* UIWeekChallenge::NextRow(std::string_view group)
{
    if (usedRows == taskItemList.size())
        taskItemList.push_back(MakeCopy(*Find<Node>("TaskItem")));
    const Node* row = taskItemList[usedRows++];
    taskItemList[usedRows - 1]->SetActive(true);
    for (const std::string_view name : { "Current", "Lock", "Finished" })
        row->FindDeep(name)->SetActive(name == group);
    return row;
}

void UIWeekChallenge::ShowCurrent(const ChallengeItem& challenge)
{
    const Node* row = NextRow("Current");
    const int count = Week().GetTodayTypeProgress(challenge.type), need = Week().GetNeedCount(challenge);
    SetPicture(row, "Kind", PictureOf(challenge.type));
    SetText(row, "CurrentText", Week().GetTaskStr(challenge, true));
    SetProgress(row, "TaskProgress", count, need);
    SetText(row, "TaskProgressText", fmt::format("{}/{}", count, need));
    SetPicture(row, "RewardIcon", challenge.rewards.GetIconStr());
    SetText(row, "RewardCount", challenge.rewards.GetCountStr());
    row->FindDeep("ScoreIcon")->SetActive(!Week().CollectedAllWeekGift());
    SetText(row, "ScoreCount", fmt::format("+{}", challenge.weekCoinCount));
}

// --- The week: a row of pots in which something grows ---

void UIWeekChallenge::MakeWeekRewards()
{
    const float width = Find<Node>("WeekProgress")->LocalRect().width;
    while (weekRewards.size() < WeekRewards().size()) {
        const auto& gift = WeekRewards()[weekRewards.size()];
        const Ref<Node> marker = weekRewards.emplace_back(MakeCopy(*Find<Node>("WeekItem")));
        marker->SetAnchoredPosition({ width * static_cast<float>(gift.needCount)
                / static_cast<float>(std::max(WeekRewards().back().needCount, 1)),
            0 });
        marker->FindDeep("Line")->SetActive(weekRewards.size() < WeekRewards().size());
        SetPicture(marker, "RewardIcon", gift.rewards.GetIconStr());
        SetText(marker, "RewardCount", gift.rewards.GetCountStr());
        SetText(marker, "NeedScore", std::to_string(gift.needCount));
    }
}

void UIWeekChallenge::RefreshWeek(int coins) const
{
    int stage = Bud; // of the first that is not reached
    for (std::size_t i = 0; i < weekRewards.size(); ++i) {
        const bool isReached = coins >= WeekRewards()[i].needCount;
        SetPicture(weekRewards[i], "Pot",
            fmt::format("a_week_pot{}_{}", i % PotKinds + 1, isReached ? Flower : stage));
        if (!isReached)
            stage = Leaves;
    }
    const int total = weekRewards.empty() ? 1 : WeekRewards().back().needCount;
    SetProgress(Transform(), "WeekProgress", coins, total);
    SetText(Transform(), "ScoreText", std::to_string(coins));
    const Node& bar = *Find<Node>("WeekProgress");
    const Ref<Node> arrow = Find<Node>("Arrow");
    arrow->SetAnchoredPosition(
        { bar.LocalRect().width * bar.Get<Image>()->FillAmount(), arrow->AnchoredPosition().y });
}

// The player sees what has come since he was here last.
void UIWeekChallenge::GrowWeek()
{
    const int coins = Week().weekData.weekCoin;
    if (coins == shownCoins)
        return;
    Tweens::Value(
        Transform(), [from = shownCoins] { return static_cast<float>(from); },
        [this, self = shared_from_this()](float shown) { RefreshWeek(static_cast<int>(shown)); },
        static_cast<float>(coins), GrowSeconds);
    shownCoins = coins;
}

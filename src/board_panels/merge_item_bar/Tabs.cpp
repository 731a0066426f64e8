// The tabs of the bar: the item board, and a banner for each timed event.

#include "board_panels/merge_item_bar/TabObject.h"
#include "board_panels/merge_item_bar/UIBattlePassItem.h"
#include "board_panels/merge_item_bar/UIMergeRaceItem.h"
#include "board_panels/merge_item_bar/UIWeeklyItem.h"
#include "common_ui/UIGameTips.h"
#include "engine/widgets/Button.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/merge_race/MergeRaceSettingData.h"
#include "events/merge_race/UIMergeRaceTip.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/FilledText.h"
#include "shell/ModuleSwitch.h"
#include "ui/StateUI.h"

namespace {
template <class When>
std::string TextWhenItOpens(const char* formatKey, const char* nameKey, const When& when)
{
    return FilledText(formatKey, LocalizationManager::GetLocalizationStr(nameKey), when);
}

// "Battle pass opens at level 5."
void TellOpenLevel(const char* nameKey, int level)
{
    UIGameTips::ShowTextTips(TextWhenItOpens("UnlockAtLevel", nameKey, level));
}
}

void UIMergeItemBar::MakeTabs()
{
    for (const char* name : { "ItemTab", "BpTab", "WeeklyTab", "RaceTab" })
        tabs.push_back(std::make_unique<TabObject>(Find<Node>(name)));
    if (!ModuleSwitch::Instance->WeekChallenge.IsActive())
        Tab(BannerType::WeekChallenge).Btn()->GetNode().SetActive(false);
    if (!ModuleSwitch::Instance->MergeRace.IsActive())
        Tab(BannerType::Race).Btn()->GetNode().SetActive(false);
    AddClickEvent(
        Tab(BannerType::MergeItem).Btn(), [this] { ChangeType(BannerType::MergeItem, true, false); });
    AddClickEvent(Tab(BannerType::BP).Btn(), [this] { OnClickBpTab(); });
    AddClickEvent(Tab(BannerType::WeekChallenge).Btn(), [this] { OnClickWeeklyTab(); });
    AddClickEvent(Tab(BannerType::Race).Btn(), [this] { OnClickRaceTab(); });
}

UIMergeItemBar::TabObject& UIMergeItemBar::Tab(BannerType type) const
{
    return *tabs[static_cast<std::size_t>(type)];
}

void UIMergeItemBar::OnClickBpTab()
{
    if (BattlePassManager::IsShown())
        ChangeType(BannerType::BP, true, false);
    else if (BattlePassManager::IsOpenAble())
        UIGameTips::ShowLocalizationTips("UI_Waiting");
    else
        TellOpenLevel("UIBattlePass_Title", BattlePassSettingData::Instance->OpenLevel);
}

void UIMergeItemBar::OnClickWeeklyTab()
{
    if (WeekChallengeManager::Instance()->IsActive())
        ChangeType(BannerType::WeekChallenge, true, false);
    else
        TellOpenLevel("UIWeekChallenge_Title", WeekChallengeSettingData::Instance->OpenLevel);
}

void UIMergeItemBar::OnClickRaceTab()
{
    using enum MergeRaceManager::RaceState;
    auto& race = *MergeRaceManager::Instance();
    const auto state = race.GetState();
    if (race.isActive && race.IsRacingState())
        ChangeType(BannerType::Race, true, false);
    else if (race.isActive && race.IsJoiningState())
        CurrentUI().Pop<UIMergeRaceTip>();
    else if (race.IsOpenAble() && state != TimeOut)
        UIGameTips::ShowLocalizationTips(
            race.isActive && state != InitFailed ? "UI_Waiting" : "UI_RaceOffline_Tip");
    else if (race.InLevel())
        UIGameTips::ShowTextTips(TextWhenItOpens("UnlockAtCustomDay", "UI_MergeRace",
            LocalizationManager::GetLocalizationStr(race.GetNextOpenDayOfWeek())));
    else
        TellOpenLevel("UI_MergeRace", MergeRaceSettingData::Instance->openLevel);
}

void UIMergeItemBar::ChangeType(BannerType type, bool refresh, bool forceChange)
{
    if (!forceChange && (LockChangeType() || type == curType))
        return;
    for (const auto other :
        { BannerType::MergeItem, BannerType::BP, BannerType::WeekChallenge, BannerType::Race })
        if (other != type) {
            SetBoardActive(other, false);
            Tab(other).SetSelectActive(false, false);
        }
    curType = type;
    Tab(type).SetSelectActive(true, State() == UIWindowState::Show);
    SetBoardActive(type, true);
    if (type == BannerType::WeekChallenge)
        RefreshWeeklyTab();
    if (refresh)
        RefreshBanner(type);
}

void UIMergeItemBar::SetBoardActive(BannerType type, bool isActive)
{
    switch (type) {
    case BannerType::MergeItem:
        return itemBoard->SetActive(isActive);
    case BannerType::BP:
        return bpItem->SetActive(isActive);
    case BannerType::WeekChallenge:
        return weeklyItem->SetActive(isActive);
    case BannerType::Race:
        return raceItem->SetActive(isActive);
    }
}

// The others are grey, and tell when they open.
void UIMergeItemBar::ShowOpenTabs()
{
    Tab(BannerType::BP).SetOpen(BattlePassManager::IsShown());
    Tab(BannerType::WeekChallenge).SetOpen(WeekChallengeManager::Instance()->IsActive());
    const auto& race = *MergeRaceManager::Instance();
    Tab(BannerType::Race).SetOpen(race.isActive && race.GetState() != MergeRaceManager::RaceState::TimeOut);
}

void UIMergeItemBar::RefreshBanner(BannerType type)
{
    if (type == BannerType::BP)
        bpItem->Refresh();
    else if (type == BannerType::WeekChallenge)
        weeklyItem->Refresh();
    else if (type == BannerType::Race)
        raceItem->Refresh();
}

void UIMergeItemBar::RefreshBpTab()
{
    const auto& pass = *BattlePassManager::Instance();
    if (!pass.IsActive())
        return;
    Tab(BannerType::BP).SetDotCount(pass.WaittingCollectRewardCount());
    bpItem->RefreshDot();
}

// As long as the day's reward can still be had by the second ladder of tasks.
void UIMergeItemBar::RefreshWeeklyTab()
{
    const auto& day = WeekChallengeManager::Instance()->dayData;
    Tab(BannerType::WeekChallenge).SetDotActive(!day.collecedReward && !day.isFirstLadder);
}

void UIMergeItemBar::TakeRewardOfDay()
{
    WeekChallengeManager::Instance()->GetDailyChallengeRewrad();
    weeklyItem->Refresh();
    RefreshWeeklyTab();
}

void UIMergeItemBar::RefreshRaceTab()
{
    Tab(BannerType::Race).SetDotActive(MergeRaceManager::Instance()->IsJoiningState());
}

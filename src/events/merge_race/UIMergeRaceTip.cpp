#include "events/merge_race/UIMergeRaceTip.h"

#include "board_panels/UIMergeItemBar.h"
#include "common_ui/UIGameTips.h"
#include "engine/text/Text.h"
#include "events/merge_race/UIMergeRace.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/FilledText.h"
#include "ui/StateUI.h"

namespace {
using RaceState = MergeRaceManager::RaceState;

const char* PlayKey(RaceState state)
{
    if (state == RaceState::Joining)
        return "UI_Waiting";
    return state == RaceState::JoinFailed ? "UI_Retry" : "UI_Btn_Play";
}
}

void UIMergeRaceTip::OnCreate()
{
    time = Find<Text>("TimeText");
    AddClickEvent("ButtonPlay", [this] { OnPlay(); });
    MergeRaceManager::Instance()->OnRaceStateChange.Add({ this, &UIMergeRaceTip::OnRaceStateChange });
}

void UIMergeRaceTip::OnDestroy()
{
    if (auto* race = MergeRaceManager::Instance())
        race->OnRaceStateChange.Remove({ this, &UIMergeRaceTip::OnRaceStateChange });
}

void UIMergeRaceTip::OnPreShow()
{
    invitation.Begin();
    RefreshView();
}

void UIMergeRaceTip::RefreshView() const
{
    const auto& race = *MergeRaceManager::Instance();
    Find<Node>("DoubleFlag")->SetActive(race.IsShowDoubleFlag());
    Find<Text>("TextTip")->SetValue(
        FilledText("UI_MergeRace_Tip", MergeRaceSettingData::Instance->totalScore));
    Find<Text>("TextPlay")->SetValue(LocalizationManager::GetLocalizationStr(PlayKey(race.GetState())));
}

void UIMergeRaceTip::OnUpdate()
{
    if (second.IsDue())
        time->SetValue(MergeRaceManager::Instance()->GetCountdownStr());
}

void UIMergeRaceTip::OnPlay() const
{
    if (!invitation.TakesTap())
        return;
    auto& race = *MergeRaceManager::Instance();
    if (race.GetState() != RaceState::WaitingJoin && race.GetState() != RaceState::JoinFailed)
        return UIGameTips::ShowLocalizationTips("UI_RaceJoining_Tip");
    race.JoinToRace();
    if (CurrentUI().IsActive<UIMergeItemBar>())
        CurrentUI().Get<UIMergeItemBar>().RefreshRaceTab();
}

void UIMergeRaceTip::OnRaceStateChange(RaceState state)
{
    if (!Activite())
        return;
    RefreshView();
    if (state == RaceState::JoinFailed)
        UIGameTips::ShowLocalizationTips("UI_RaceJoiningFailed_Tip");
    else if (state == RaceState::Racing)
        CurrentUI().Pop<UIMergeRace>();
    else if (state == RaceState::TimeOut)
        CurrentUI().ClosePop();
}

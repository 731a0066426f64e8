#include "events/merge_race/MergeRaceManager.h"

#include "cloud/CloudLoginManager.h"
#include "framework/AppExtensions.h"
#include "framework/MessageCenter.h"
#include "shell/ActivityManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shell/ModuleSwitch.h"

#include <array>

namespace {
constexpr float InitRetrySeconds = 300;
constexpr std::array Weekdays { "Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday",
    "Saturday" };
// Each has its own rewards: the settings' first and second race.
constexpr std::array Activities { ActivityIdentifier::MergeRace_1, ActivityIdentifier::MergeRace_2 };
}

MergeRaceManager::MergeRaceManager()
    : SingleInstance(RefuseSecond { "重复的单例：MergeRaceManager" })
{
    LoadUserData();
    MessageCenter::AddListener(MessageName::ON_LEVEL_CHANGE, Action(this, &MergeRaceManager::DetectActive));
    if (auto* login = CloudLoginManager::Instance())
        login->OnLoginStateChange.Add({ this, &MergeRaceManager::OnLoginStateChange });
}

MergeRaceManager::~MergeRaceManager()
{
    talk.Stop();
    MessageCenter::RemoveListener(
        MessageName::ON_LEVEL_CHANGE, Action(this, &MergeRaceManager::DetectActive));
    if (auto* login = CloudLoginManager::Instance())
        login->OnLoginStateChange.Remove({ this, &MergeRaceManager::OnLoginStateChange });
}

// --- When it is open ---

void MergeRaceManager::OnLoginStateChange(CloudLoginState login)
{
    if (login == CloudLoginState::LoginSuccess)
        DetectActive();
}

void MergeRaceManager::DetectActive()
{
    auto* login = CloudLoginManager::Instance();
    isActive = login && login->currLoginState == CloudLoginState::LoginSuccess && IsOpenAble();
    if (!isActive || userId == login->CurrentUser().UserId())
        return;
    ForgetRace(); // it was another account's
    userId = login->CurrentUser().UserId();
}

// What is left of an earlier round is to be read anew, but how a race went is still shown.
void MergeRaceManager::TryOpen()
{
    if (isActive)
        return;
    const int lastOpen = round;
    DetectActive();
    if (isActive && round != lastOpen && state != RaceState::Processing && !IsTalking())
        SetState(RaceState::WaitingInit);
}

bool MergeRaceManager::IsOpenAble()
{
    const auto& settings = *MergeRaceSettingData::Instance;
    auto* calendar = ActivityManager::Instance();
    if (!ModuleSwitch::Instance->MergeRace.IsActive() || !InLevel())
        return false;
    const auto known = Activities.begin() + std::min(std::ssize(Activities), std::ssize(settings.configs));
    const auto open = std::find_if(
        Activities.begin(), known, [&](std::string_view event) { return calendar->IsActive(event); });
    const auto* event = open == known ? nullptr : calendar->GetConfig(*open);
    if (!event)
        return false;
    configIndex = static_cast<int>(open - Activities.begin());
    endDate = event->GetEndDate();
    startDate = event->GetStartDate();
    const DateTime start = DateTime::FromTicks(startDate);
    round = start.month * 100 + start.day;
    if (std::exchange(lastRound, round) != round)
        raceTimes = 0;
    return true;
}

bool MergeRaceManager::InLevel() const
{
    return LocalUser::Current().mergeLevel >= MergeRaceSettingData::Instance->openLevel;
}

bool MergeRaceManager::IsTimeOut() const
{
    return endDate - GlobalVars::TimeNow()
        < MergeRaceSettingData::Instance->closeDuration * 60 * TicksPerSecond;
}

std::string MergeRaceManager::GetNextOpenDayOfWeek() const
{
    return Weekdays[ActivityManager::Instance()->GetOpenDayOfWeek(Activities[configIndex == 0 ? 1 : 0])];
}

std::string MergeRaceManager::GetCountdownStr() const
{
    return AppExtensions::GetCountdownStr(endDate - GlobalVars::TimeNow());
}

// --- Its states ---

bool MergeRaceManager::IsJoiningState() const
{
    return (isActive && state == RaceState::WaitingJoin) || state == RaceState::Joining
        || state == RaceState::JoinFailed;
}

bool MergeRaceManager::IsRacingState() const
{
    return (isActive && state == RaceState::Racing) || state == RaceState::Processing;
}

// What is told last is the state that all this has led to.
void MergeRaceManager::SetState(RaceState newState)
{
    if (newState == state)
        return;
    state = newState;
    needRefreshView = true;
    if (state == RaceState::Finished)
        hasPopJoinTip = false;
    if (state == RaceState::WaitingJoin)
        TryPopJoinTip();
    if (state == RaceState::Racing) {
        RefreshPlayers();
        CheckFinish();
    }
    OnRaceStateChange(state);
}

void MergeRaceManager::Update()
{
    mustSave = mustSave && !LocalUser::Current().SaveUserData();
    // How a race went is still to be seen when the round is over.
    if (!isActive && state != RaceState::Processing)
        return;
    ProcessState();
    if (std::exchange(needRefreshView, false))
        RefreshView();
    if (!isActive || endDate >= GlobalVars::TimeNow())
        return;
    DetectActive();
    if (isActive) // in the next round
        SetState(RaceState::InitFailed);
    else
        RefreshView(); // the banner goes, and orders have no points any more
}

void MergeRaceManager::ProcessState()
{
    if (state == RaceState::Racing)
        Race();
    else if ((state == RaceState::WaitingJoin || state == RaceState::JoinFailed) && IsTimeOut())
        SetState(RaceState::TimeOut);
    else if (state == RaceState::InitFailed) {
        initRetryTime += Clock::DeltaTime();
        if (initRetryTime < InitRetrySeconds)
            return;
        initRetryTime = 0;
        SetState(RaceState::WaitingInit);
    } else if (IsTalking())
        return;
    else if (state == RaceState::WaitingInit)
        talk = InitData();
    else if (state == RaceState::Processing && !needClaimReward && std::exchange(needFinish, false))
        talk = FinishRace();
}

void MergeRaceManager::ForgetRace()
{
    talk.Stop();
    user = room = {};
    own = RacePlayer {};
    others.clear();
    robots.data.clear();
    players.clear();
    ranks.clear();
    seatsToFill = 0;
    needClaimReward = needFinish = hasNewPoints = needUpload = needRefresh = false;
    SetState(RaceState::WaitingInit);
}

void MergeRaceManager::ClearData()
{
    isActive = false;
    userId.clear();
    ForgetRace();
}

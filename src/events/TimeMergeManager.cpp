#include "events/TimeMergeManager.h"

#include "event_boards/TimeMergeSettingData.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/MessageCenter.h"
#include "framework/tools/EnumName.h"
#include "shell/ActivityManager.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shell/PaidTime.h"
#include "shell/StringHelper.h"

#include <cmath>

namespace {
using GameType = TimeMergeManager::GameType;
constexpr auto LocalClock = CountDownManager::CountDownType::Local;

std::string CountDownOf(GameType type)
{
    return "FreePlay" + EnumName(type);
}
std::string PlaysKey(GameType type)
{
    return EnumName(type) + "PlayTime";
}
std::string SlotEndKey(GameType type)
{
    return EnumName(type) + "SlotEnd";
}
std::string PopedKey(GameType type)
{
    return EnumName(type) + "WindowPoped";
}

// The end of the present one. Slots begin at midnight, and the last whole one takes what is left of the day.
Ticks SlotEnd(GameType type)
{
    const auto& settings = *TimeMergeSettingData::Instance;
    const float minutes
        = type == GameType::TimeMerge ? settings.freeNormalInterval : settings.freeChallengeInterval;
    const Ticks length = std::llround(minutes * 60) * TicksPerSecond;
    const Ticks now = CountDownManager::Instance()->TimeNow(), time = now % TicksPerDay;
    const Ticks end = length > 0 ? (time / length + 1) * length : TicksPerDay;
    return now - time + (end + length <= TicksPerDay ? end : TicksPerDay);
}
}

bool TimeMergeManager::InDay(GameType type)
{
    const std::string_view name = type == GameType::TimeMerge ? ActivityIdentifier::TimeMerge
                                                              : ActivityIdentifier::TimeMergeChallenge;
    return ActivityManager::Instance()->IsActive(name);
}

bool TimeMergeManager::IsActive(GameType type)
{
    if (!TimeMergeSettingData::Instance->IsActive() || !InDay(GameType::TimeMerge))
        return false;
    return type == GameType::TimeMerge || (LocalUser::Current().timeMergeScore > 0 && InDay(type));
}

// --- The present slot ---

void TimeMergeManager::InitCountDown(GameType type)
{
    CountDownManager& countDowns = *CountDownManager::Instance();
    const Ticks left = SlotEnd(type) - countDowns.TimeNow();
    countDowns.StartCountDown(CountDownOf(type), static_cast<double>(left) / TicksPerSecond, LocalClock);
    countDowns.OnComplete(CountDownOf(type), LocalClock, [type] {
        InitCountDown(type);
        MessageCenter::SendMessage(MessageName::ON_SUBGAMEBOARD_REFRESH);
    });
}

std::string TimeMergeManager::GetTimeStr(GameType type)
{
    const CountDownManager& countDowns = *CountDownManager::Instance();
    const std::string key = CountDownOf(type);
    return countDowns.HasCountDown(key, LocalClock)
        ? StringHelper::GetShortCountDownString(countDowns.GetCountDownTimeSpan(key, LocalClock))
        : "";
}

// What was played belongs to its slot, on another phone and with another clock, too.
int TimeMergeManager::GetPlayTime(GameType type)
{
    PaidTime::BeginsDay(SlotEndKey(type), { PlaysKey(type) }, SlotEnd(type));
    return DB::GetInt(PlaysKey(type));
}

void TimeMergeManager::SetPlayTime(GameType type, int count)
{
    DB::SetInt(PlaysKey(type), count);
}

void TimeMergeManager::AddPlayTime(GameType type)
{
    SetPlayTime(type, GetPlayTime(type) + 1);
}

// --- Its invitation ---

bool TimeMergeManager::PopedToday(GameType type)
{
    return DB::GetInt(PopedKey(type)) == 1;
}

void TimeMergeManager::SetPopedToday(GameType type, bool isShown)
{
    DB::SetInt(PopedKey(type), isShown);
}

void TimeMergeManager::PreDayLogic()
{
    for (const GameType type : { GameType::TimeMerge, GameType::TimeMergeChallenge })
        SetPopedToday(type, false);
}

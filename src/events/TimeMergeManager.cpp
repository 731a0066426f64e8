#include "events/TimeMergeManager.h"

#include "event_boards/TimeMergeSettingData.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/MessageCenter.h"
#include "framework/tools/EnumName.h"
#include "shell/ActivityManager.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shell/StringHelper.h"

#include <algorithm>
#include <cmath>

namespace {
using GameType = TimeMergeManager::GameType;
constexpr auto LocalClock = CountDownManager::CountDownType::Local;
constexpr double SecondsOfDay = 86'400;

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

double SecondsOfSlot(GameType type)
{
    const auto& settings = *TimeMergeSettingData::Instance;
    return 60.0
        * (type == GameType::TimeMerge ? settings.freeNormalInterval : settings.freeChallengeInterval);
}

// Slots begin at midnight. What is left of the day after the last whole one belongs to that.
double SecondsToSlotEnd(double now, double length)
{
    if (length <= 0)
        return SecondsOfDay - now;
    const double end = (std::floor(now / length) + 1) * length;
    return (end + length <= SecondsOfDay ? end : SecondsOfDay) - now;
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
    if (!CountDownManager::Instance()->HasCountDown(CountDownOf(type), LocalClock))
        StartCountDown(type);
    AddCountDownEvent(type);
}

void TimeMergeManager::StartCountDown(GameType type)
{
    CountDownManager& countDowns = *CountDownManager::Instance();
    const double now = static_cast<double>(countDowns.TimeNow() % TicksPerDay) / TicksPerSecond;
    SetPlayTime(type, 0);
    countDowns.StartCountDown(CountDownOf(type), SecondsToSlotEnd(now, SecondsOfSlot(type)), LocalClock);
}

// The next one begins at once. Left to whoever shows the games, it would begin after some plays of it, and make
// those free again.
void TimeMergeManager::AddCountDownEvent(GameType type)
{
    CountDownManager::Instance()->OnComplete(CountDownOf(type), LocalClock, [type] {
        StartCountDown(type);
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

// The plays go with the save to another phone, the count-down doesn't: there, they may be those of an earlier slot.
int TimeMergeManager::GetPlayTime(GameType type)
{
    const std::string end = SlotEndKey(type);
    const bool isOver = DB::HasKey(end) && DB::GetLong(end) <= CountDownManager::Instance()->TimeUtcNow();
    return isOver ? 0 : DB::GetInt(PlaysKey(type));
}

void TimeMergeManager::SetPlayTime(GameType type, int count)
{
    DB::SetInt(PlaysKey(type), count);
}

void TimeMergeManager::AddPlayTime(GameType type)
{
    const CountDownManager& countDowns = *CountDownManager::Instance();
    SetPlayTime(type, GetPlayTime(type) + 1);
    DB::SetLong(SlotEndKey(type),
        countDowns.TimeUtcNow() + countDowns.GetCountDownTimeSpan(CountDownOf(type), LocalClock));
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

/*
 * Works out how many extra stars a reward gets, from two independent conditions that add up to 0,
 * 1 or 2, and formats the time left on the event day.
 */
#include "economy/ExtraStarManager.h"

#include "events/battle_pass/BattlePassManager.h"
#include "framework/CloudFlag.h"
#include "shell/ActivityManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "shell/StringHelper.h"

namespace {
constexpr int OpenLevel = 10;
constexpr int Wednesday = 3;
}

bool ExtraStarManager::IsActive()
{
    return ModuleSwitch::Instance->ExtraStar.IsActive()
        && LocalUser::Current().mergeLevel >= CloudFlag::GetInt("OpenExtraStarLevel", OpenLevel);
}

bool ExtraStarManager::IsTimeActive()
{
    const auto* calendar = ActivityManager::Instance();
    return calendar && IsActive() && calendar->IsActive(ActivityIdentifier::ExtraStar);
}

// The pass counts only while it can be open and has a season that was paid for; a missing one
// means no star.
bool ExtraStarManager::IsBpActive()
{
    const auto* pass = BattlePassManager::Instance();
    const auto* season = pass && BattlePassManager::IsOpenAble() ? pass->CurrentData() : nullptr;
    return season && season->paid;
}

int ExtraStarManager::AddCount()
{
    return (IsTimeActive() ? 1 : 0) + (IsBpActive() ? 1 : 0);
}

std::string ExtraStarManager::GetTimeStr()
{
    const Ticks now = GlobalVars::TimeNow();
    // The stored end is kept while it lies within the coming day.
    if (endTick < now || endTick > now + TicksPerDay) { // the clock may have been set back
        if (DateTime::FromTicks(now).dayOfWeek != Wednesday)
            return StringHelper::GetTimeCountDownString(0);
        // Cuts now down to midnight and adds a day: Wednesday 18:00 gives the next midnight, six
        // hours away.
        endTick = now - now % TicksPerDay + TicksPerDay;
    }
    return StringHelper::GetTimeCountDownString(endTick - now);
}

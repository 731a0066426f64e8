/*
 * Writes down when a player first meets the battle pass and the piñata, when he is through with
 * them, and how he stands after certain days. LookAtPlayer sees the managers as they are at that
 * moment, so what happens between two looks is dated by the later one. Flags and remembered ticks
 * keep a thing from being told or counted twice. Time is counted from the first look.
 */
#include "soak/EventDiary.h"

#include "economy/SpContainerTaskManager.h"
#include "engine/core/Clock.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "shell/LocalUser.h"

#include <array>
#include <fmt/format.h>

namespace {
constexpr std::array TellingDays { 1, 7, 14, 21, 28 };

int PassLevel()
{
    const BattlePassData* season = BattlePassManager::Instance()->CurrentData();
    return season ? season->level : 0;
}
}

double EventDiary::Days() const
{
    return static_cast<double>(Clock::UtcNow() - start) / static_cast<double>(TicksPerDay);
}

void EventDiary::LookAtPlayer()
{
    if (start == 0)
        start = Clock::UtcNow();
    if (!hasPass && PassLevel() > 0) {
        hasPass = true;
        passStart = Days();
        text += fmt::format("The battle pass opens after {:.1f} days.\n", passStart);
    }
    if (!hasFinishedPass && BattlePassManager::Instance()->FinishPass()) {
        hasFinishedPass = true;
        text += fmt::format("Its last level is reached {:.1f} days later.\n", Days() - passStart);
    }
    LookAtWeek();
    LookAtPinata();
    // One day at most is told in a look: after a jump from day 6 to day 15 this look tells day 7
    // and the next one day 14.
    if (told < TellingDays.size() && Days() >= TellingDays[told])
        text += fmt::format("After {} days: player level {}, battle pass level {}, {} of {} plans done, all "
                            "gifts of the week {} times.\n",
            TellingDays[told++], LocalUser::Current().mergeLevel, PassLevel(), finishedDays, days,
            finishedWeeks);
}

void EventDiary::LookAtWeek()
{
    const auto& week = *WeekChallengeManager::Instance();
    if (!week.IsActive())
        return;
    // Another start tick means another plan, so the flag of the last one is cleared before the
    // check below.
    if (day != week.dayData.startTick) {
        day = week.dayData.startTick;
        hasFinishedDay = false;
        ++days;
    }
    if (!hasFinishedDay && !week.dayData.isFirstLadder) {
        hasFinishedDay = true;
        ++finishedDays;
    }
    // The end tick names the week, which thus counts once however often it is looked at.
    if (weekEnd != week.weekData.endTick && week.CollectedAllWeekGift()) {
        weekEnd = week.weekData.endTick;
        ++finishedWeeks;
    }
}

void EventDiary::LookAtPinata()
{
    const auto* event = SpContainerTaskManager::Instance();
    if (!event || hasFinishedPinata)
        return;
    if (!hasPinata && event->IsPlaying()) {
        hasPinata = true;
        text += fmt::format("The piñata comes after {:.1f} days.\n", Days());
    }
    if (!event->taskData.finishedContainers.empty()) {
        hasFinishedPinata = true;
        text += fmt::format("It is empty after {:.1f} days.\n", Days());
    }
}

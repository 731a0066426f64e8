/*
 * Keeps the story of a game in numbers and prints it as tables. Two clocks run side by side:
 * playSeconds adds up the seconds that the caller reports, while days come from the game's clock.
 * Play and WaitForProducer spend time, LookAtPlayer notes a mark when level or chapter changes,
 * and Text puts it all together. Play has to come first, since it sets the start from which days
 * are counted.
 */
#include "soak/PlayDiary.h"

#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "engine/core/Clock.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"
#include "soak/InWords.h"

#include <algorithm>
#include <fmt/format.h>
#include <functional>
#include <set>
#include <utility>

namespace {
constexpr int PaceMinutes = 60; // the first hour decides whether a player stays
constexpr int EnoughOrders = 3;
constexpr int LullsTold = 6;
constexpr int DaysTold = 14; // and these, whether he comes back

// A set, so that a producer which two orders need counts once.
int ProducersAsked()
{
    std::set<int> producers;
    for (const TaskItemPtr& order : MergeTaskManager::Instance()->currentTasks)
        for (const MergeTask::CollectItem& wanted : order->collects)
            for (const int source : MergeDataManager::Instance()->GetFromList(
                     ItemGroup::Of(wanted.mergeId), ItemGroup::LevelOf(wanted.mergeId), true))
                if (GameUtils::IsBaseContainer(ItemGroup::Of(source)))
                    producers.insert(ItemGroup::Of(source));
    return static_cast<int>(producers.size());
}

// Lock level 1 is a cobweb, above it a box; 0 is free and counts for neither.
int CountLocked(bool inBox)
{
    const auto isLocked = [inBox](const UserMergeData::MergeItemPtr& item) {
        return item && item->lockLevel > 0 && (item->lockLevel > 1) == inBox;
    };
    return MergeLogic::Instance()->userMergeData->mergeItems.CountIf(isLocked);
}
}

void PlayDiary::Play(const std::string& what, double seconds)
{
    if (start == 0)
        start = Clock::UtcNow();
    ++moves[what];
    // Looks before the time is spent, so a move of 5 seconds that begins at second 58 belongs
    // wholly to minute 0.
    LookAtBoard(seconds);
    Spend(seconds);
}

void PlayDiary::Spend(double seconds)
{
    const auto open = std::ranges::count_if(MergeTaskManager::Instance()->currentTasks,
        [](const TaskItemPtr& order) { return order->type != MergeTask::TaskType::Sub; });
    const bool wasLull = std::exchange(isLull, open < EnoughOrders);
    // A lull begins with the step that first finds too few orders, not again while it lasts;
    // playSeconds is still the time before this step.
    if (isLull && !wasLull)
        lulls.push_back({ playSeconds, 0, level, OrderText() });
    if (isLull) {
        lulls.back().seconds += seconds;
        lullSeconds += seconds;
    }
    playSeconds += seconds;
    Day& today = days[static_cast<int>(DaysPassed())];
    today.seconds += seconds;
    // Weighted by time: 10 seconds with 2 orders and 30 with 4 give 140, which DayText divides by
    // 40 for 3.5.
    today.orderSeconds += seconds * static_cast<double>(open);
    today.lullSeconds += isLull ? seconds : 0;
}

double PlayDiary::DaysPassed() const
{
    return static_cast<double>(Clock::UtcNow() - start) / static_cast<double>(TicksPerDay);
}

void PlayDiary::LookAtBoard(double seconds)
{
    const int minute = static_cast<int>(playSeconds / 60);
    if (minute >= PaceMinutes)
        return;
    Minute& now = minutes[minute];
    now.seconds += seconds;
    now.orderSeconds += seconds * static_cast<double>(MergeTaskManager::Instance()->currentTasks.size());
    now.producerSeconds += seconds * ProducersAsked();
    // Unlike the sums above, these are replaced, so the last look in a minute stands.
    now.boxes = CountLocked(true);
    now.cobwebs = CountLocked(false);
}

void PlayDiary::RunOutOfEnergy()
{
    // Just the first end of energy closes the first sitting.
    if (energyEnds++ == 0)
        firstSitting = playSeconds;
}

void PlayDiary::RunOutOfRoom()
{
    ++fullBoards;
}

void PlayDiary::WaitForProducer(double seconds)
{
    // Waiting counts as play and perhaps as a lull, but not as a move, and the table of minutes
    // leaves it out.
    Spend(seconds);
    producerSeconds += seconds;
}

void PlayDiary::Serve()
{
    ++orders;
    ++days[static_cast<int>(DaysPassed())].orders;
}

void PlayDiary::FinishRoom(int number)
{
    Note(fmt::format("room {} done", number));
}

void PlayDiary::LookAtPlayer()
{
    if (const int newLevel = LocalUser::Current().mergeLevel; newLevel != level)
        Note(fmt::format("level {}", level = newLevel));
    if (const int newChapter = MergeTaskManager::Instance()->GetCurrentChapterId(); newChapter != chapter) {
        chapter = newChapter;
        Note(newChapter == 99 ? "endless orders" : fmt::format("chapter {}", newChapter));
    }
}

void PlayDiary::Note(std::string what)
{
    marks.push_back(Now(std::move(what)));
}

PlayDiary::Mark PlayDiary::Now(std::string what) const
{
    // Totals so far, not since the last mark; Text takes the difference for its share of lulls.
    return { std::move(what), playSeconds, lullSeconds, DaysPassed(), orders, energyEnds, fullBoards };
}

std::string PlayDiary::PaceText() const
{
    std::string text = fmt::format("{:<16}{:>12}{:>12}{:>12}{:>12}\n", "minute of play", "orders open",
        "producers", "boxes left", "cobwebs");
    // The first ten minutes, then each fifth: index 14 is shown as 15, 19 as 20.
    for (const auto& [minute, pace] : minutes)
        if ((minute < 10 || minute % 5 == 4) && pace.seconds > 0)
            text += fmt::format("{:<16}{:>12.1f}{:>12.1f}{:>12}{:>12}\n", minute + 1,
                pace.orderSeconds / pace.seconds, pace.producerSeconds / pace.seconds, pace.boxes,
                pace.cobwebs);
    return text;
}

std::string PlayDiary::DayText() const
{
    std::string text = fmt::format(
        "{:<5}{:>9}{:>9}{:>13}{:>12}   {}\n", "day", "minutes", "served", "orders open", "few orders", "new");
    for (const auto& [number, day] : days) {
        if (number >= DaysTold || day.seconds == 0)
            continue;
        text += fmt::format("{:<5}{:>9.1f}{:>9}{:>13.1f}{:>11.0f}%  ", number + 1, day.seconds / 60,
            day.orders, day.orderSeconds / day.seconds, 100 * day.lullSeconds / day.seconds);
        // A mark at 2.7 days has the number 2 and stands in the line of day 3.
        for (const Mark& mark : marks)
            if (static_cast<int>(mark.days) == number)
                text += " " + mark.what + ",";
        // Replaces the last comma, or a blank when nothing was new.
        text.back() = '\n';
    }
    return text;
}

std::string PlayDiary::LullText() const
{
    // Sorted as a copy, so that the lulls themselves keep their order in time.
    std::vector<Lull> longest = lulls;
    std::ranges::sort(longest, std::greater(), &Lull::seconds);
    std::string text = fmt::format("Fewer than {} orders: {:.0f}% of the time. The longest times:\n",
        EnoughOrders, 100 * lullSeconds / std::max(playSeconds, 1.0));
    for (std::size_t i = 0; i < std::min<std::size_t>(longest.size(), LullsTold); ++i)
        text += fmt::format("{:.1f} minutes from minute {:.0f} at level {}: {}\n", longest[i].seconds / 60,
            longest[i].start / 60, longest[i].level, longest[i].orders);
    return text;
}

std::string PlayDiary::Text() const
{
    std::string text = PaceText()
        + fmt::format("{:<16}{:>9}{:>12}{:>8}{:>8}{:>12}{:>12}\n", "reached", "minutes", "few orders", "days",
            "orders", "no energy", "full board");
    Mark last {};
    const auto line = [&](const Mark& mark) {
        // The share since the mark before: from 600 seconds with 60 in lulls to 1200 with 240 it
        // is 180 of 600, or 30%. At least 1 second is taken, so two marks at the same time do not
        // divide by zero.
        const double few
            = (mark.lullSeconds - last.lullSeconds) / std::max(mark.playSeconds - last.playSeconds, 1.0);
        text += fmt::format("{:<16}{:>9.1f}{:>11.0f}%{:>8.2f}{:>8}{:>12}{:>12}\n", mark.what,
            mark.playSeconds / 60, 100 * few, mark.days, mark.orders, mark.energyEnds, mark.fullBoards);
        last = mark;
    };
    for (const Mark& mark : marks)
        line(mark);
    line(Now("end"));
    // If energy did not run out, the whole play time counts as the first sitting.
    text += fmt::format(
        "The first sitting lasted {:.1f} minutes. Waiting for producers took {:.1f} minutes.\n",
        (firstSitting > 0 ? firstSitting : playSeconds) / 60, producerSeconds / 60);
    text += DayText() + LullText();
    for (const auto& [what, count] : moves)
        text += fmt::format("{} x {}, ", count, what);
    return text + "\n";
}

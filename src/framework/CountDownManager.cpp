/*
 * Keeps a list of named count-downs, each bounded by an end on the wall clock and by the real time
 * it has left. Load fills the list from the preferences and must come before StartCountDown has an
 * effect. Update then measures every entry each frame, queues those that ran out, runs their
 * callbacks, erases what is leaving and saves if something changed. Questions answer from the last
 * measurement, and texts are cached with each entry.
 */
#include "framework/CountDownManager.h"

#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/files/Preferences.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/JsonTemplate.h"

#include <algorithm>
#include <cmath>

static constexpr std::string_view StoreKey = "CountDownString";
static constexpr float SaveInterval = 1;
static constexpr Ticks LongestDrift = 10 * TicksPerSecond; // between two frames
// Returned by reference, so it has to outlive the call.
static const std::string NoTime = "00:00:00";

CountDownManager::CountDownManager()
    : SingleInstance(RefuseSecond { "重复的单例：CountDownManager" })
{
}

void CountDownManager::Load()
{
    JsonTemplate<CountDownItem> stored;
    const std::string text = Preferences::GetString(StoreKey);
    // An unreadable text is logged and loading goes on, so that new count-downs can still be
    // started.
    if (!text.empty() && !ParseRecord(text, stored))
        Log::Error("The stored count-downs cannot be read: {}", text);

    for (const CountDownItem& item : stored.values) {
        // A removal asked for before the load had nothing to mark, so it takes effect here. Of two
        // entries with the same key and type, the first stays.
        const bool isRemoved = Contains(removedBeforeLoad, Id { item.key, item.type });
        if (isRemoved || Find(item.key, item.type))
            continue;
        Running& running = countDowns.emplace_back();
        running.item = item;
        Measure(running);
        // Where a clock was wrong when it began, it goes on from now.
        running.item.timeLeft = running.timeSpan;
        // The end is moved to match what is really left, and a save is wanted only if that changes
        // it. One that ran out while the game was closed gets a negative span and ends in a coming
        // Update.
        const Ticks end = Now(item.type) + running.timeSpan;
        wantsSave |= std::exchange(running.item.endTime, end) != end;
    }
    // Called for their side effects: they set the starting points for real time and clock, so the
    // first Update does not count the time before the load.
    HasClockJumped(TakeElapsedTime());
    removedBeforeLoad.clear();
    isLoaded = true;
}

bool CountDownManager::StartCountDown(std::string_view key, double intervalSecond, CountDownType type)
{
    if (key.find('_') != key.npos)
        throw std::invalid_argument("key can not use '_' !");
    if (!isLoaded)
        return false;

    Running* running = Find(key, type);
    // A restart reuses the entry and keeps its place in the list. Clearing isLeaving below also
    // cancels a pending removal.
    if (!running)
        running = &countDowns.emplace_back();
    // Rounds to whole milliseconds before turning them into ticks: 1.5 seconds become 1500.
    const Ticks length = std::llround(intervalSecond * 1000) * (TicksPerSecond / 1000);
    running->item = { std::string(key), Now(type) + length, type, length };
    running->timeSpan = length;
    running->isLeaving = false;
    running->text.clear();
    wantsSave = true;
    return true;
}

void CountDownManager::RemoveCountDown(std::string_view key, CountDownType type)
{
    // Only marks the entry; Update erases it, and HasCountDown finds it until then. The mark also
    // keeps Update from queuing its callback.
    if (Running* running = Find(key, type))
        running->isLeaving = true;
    else if (!isLoaded)
        removedBeforeLoad.emplace_back(key, type);
}

void CountDownManager::OnComplete(std::string_view key, CountDownType type, Action callback)
{
    // One callback for each key and type: a later one replaces the earlier.
    callbacks[{ std::string(key), type }] = std::move(callback);
}

void CountDownManager::Update()
{
    if (!isLoaded)
        return;

    const Ticks elapsed = TakeElapsedTime();
    // Taken off before the jump check, so that real time also counts in a frame that is skipped.
    for (Running& running : countDowns)
        running.item.timeLeft -= elapsed;
    if (HasClockJumped(elapsed))
        return; // it may be right again in the next frame

    for (Running& running : countDowns) {
        Measure(running);
        // Exactly 0 left has not ended yet. Setting the mark in the same step queues each end
        // once.
        if (running.timeSpan < 0 && !std::exchange(running.isLeaving, true))
            ended.emplace_back(running.item.key, running.item.type);
    }

    const bool haveSomeEnded = !ended.empty();
    // Each leaves the list first, so that none runs twice when one throws.
    while (!ended.empty()) {
        const Id id = std::move(ended.front());
        ended.pop_front();
        if (const auto found = callbacks.find(id); found != callbacks.end())
            found->second();
    }
    if (haveSomeEnded)
        onSomeCompleted();

    // Comes after the callbacks, so that a count-down restarted by one of them has lost its mark
    // and stays.
    if (std::erase_if(countDowns, [](const Running& running) { return running.isLeaving; }) > 0)
        wantsSave = true;
    // A change within the interval waits for a later frame. Passing time alone asks for no save:
    // the stored timeLeft may be too high, but the stored end still limits it on loading.
    if (wantsSave && Clock::GameTime() - saveTime > SaveInterval) {
        wantsSave = false;
        saveTime = Clock::GameTime();
        Save();
    }
}

// It ends when it was meant to. With a clock that was set back, the time that really passes counts.
void CountDownManager::Measure(Running& running) const
{
    // With 1 hour left and the clock set back by 2, the end lies 3 hours ahead, and the smaller
    // value, 1 hour, counts.
    running.timeSpan = std::min(running.item.endTime - Now(running.item.type), running.item.timeLeft);
}

Ticks CountDownManager::TakeElapsedTime()
{
    const double before = std::exchange(lastRealTime, Clock::RealTime());
    return std::llround((lastRealTime - before) * TicksPerSecond);
}

bool CountDownManager::HasClockJumped(Ticks elapsed)
{
    // Renewed on every call, so a single jump is reported once. A change of additionalMinutes by
    // one or more shows up here as a jump too.
    const Ticks before = std::exchange(lastNow, TimeNow());
    return std::abs(lastNow - before - elapsed) > LongestDrift;
}

void CountDownManager::Save()
{
    JsonTemplate<CountDownItem> stored;
    for (const Running& running : countDowns)
        stored.values.push_back(running.item);
    Preferences::SetString(StoreKey, RecordText(stored));
}

// --- Questions ---

const CountDownManager::Running* CountDownManager::Find(std::string_view key, CountDownType type) const
{
    const auto found = std::ranges::find_if(countDowns,
        [&](const Running& running) { return running.item.type == type && running.item.key == key; });
    // Points into the vector: adding or erasing count-downs can make it invalid, so it must not be
    // kept.
    return found == countDowns.end() ? nullptr : &*found;
}

CountDownManager::Running* CountDownManager::Find(std::string_view key, CountDownType type)
{
    return const_cast<Running*>(std::as_const(*this).Find(key, type));
}

bool CountDownManager::HasCountDown(std::string_view key, CountDownType type) const
{
    return Find(key, type);
}

Ticks CountDownManager::GetCountDownTimeSpan(std::string_view key, CountDownType type) const
{
    const Running* running = Find(key, type);
    return running ? running->timeSpan : 0;
}

const std::string& CountDownManager::GetCountDownStandardStr(std::string_view key, CountDownType type)
{
    Running* running = Find(key, type);
    if (!running)
        return NoTime;
    // At 3h 7m 30s the unit is a minute and the count 187, so the text holds until that changes.
    // Going from 1 hour to 59:59 changes it from 60 to 59 and brings in the finer unit.
    if (running->text.empty() || running->timeSpan / running->textUnit != running->textUnits
        || running->textLanguage != LocalizationManager::CurLanguage())
        RefreshText(*running);
    return running->text;
}

const std::string& CountDownManager::GetCountDownExtendStr(std::string_view key, CountDownType type)
{
    return GetCountDownStandardStr(key, type);
}

const std::string& CountDownManager::GetCountDownExtendStr(std::string_view key, Ticks length)
{
    // Before Load this starts nothing, and the answer is "00:00:00".
    if (!HasCountDown(key, CountDownType::Local))
        StartCountDown(key, static_cast<double>(length) / TicksPerSecond, CountDownType::Local);
    return GetCountDownStandardStr(key, CountDownType::Local);
}

void CountDownManager::RefreshText(Running& running)
{
    constexpr Ticks Hour = TicksPerDay / 24;
    running.text = AppExtensions::GetCountdownStr(running.timeSpan);
    // The smallest unit that GetCountdownStr shows for such a span: hours beside days, minutes
    // beside hours, else seconds.
    running.textUnit = running.timeSpan >= TicksPerDay ? Hour
        : running.timeSpan >= Hour                     ? Hour / 60
                                                       : TicksPerSecond;
    running.textUnits = running.timeSpan / running.textUnit;
    running.textLanguage = LocalizationManager::CurLanguage();
}

// --- Clocks ---

Ticks CountDownManager::TimeNow() const
{
    return Clock::LocalNow() + additionalMinutes * 60 * TicksPerSecond;
}
Ticks CountDownManager::TimeUtcNow() const
{
    return Clock::UtcNow() + additionalMinutes * 60 * TicksPerSecond;
}
Ticks CountDownManager::Now(CountDownType type) const
{
    return type == CountDownType::Local ? TimeNow() : TimeUtcNow();
}

int CountDownManager::TodayTimeRemainingSecond() const
{
    const DateTime now = DateTime::FromTicks(TimeNow());
    // Runs from 86400 at midnight down to 1 at 23:59:59 and is never 0. At 18:30:00 it gives 86400
    // - 64800 - 1800 = 19800.
    return 86'400 - 3600 * now.hour - 60 * now.minute - now.second;
}

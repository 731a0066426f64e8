#include "economy/PerDayLogicManager.h"

#include "framework/SavedRecord.h"
#include "framework/tools/SerializableDictionary.h"
#include "shell/GlobalVars.h"

namespace {
using PerDayItems = SerializableDictionary<std::string, int>; // the day of each flag

constexpr std::string_view Key = "PerDayItems";

PerDayItems Load()
{
    PerDayItems items;
    ReadSaved(Key, items);
    return items;
}

void Save(const PerDayItems& items)
{
    DB::SetString(Key, RecordText(items));
}
}

int PerDayLogicManager::GetToday()
{
    static const Ticks Start = DateTime { .year = 2000 }.ToTicks();
    return static_cast<int>((GlobalVars::TimeNow() - Start) / TicksPerDay);
}

// A clock that was set back changes nothing of what is done.
bool PerDayLogicManager::IsTodayExcuted(const std::string& flag)
{
    const PerDayItems items = Load();
    const int* day = items.Find(flag);
    return day && *day >= GetToday();
}

void PerDayLogicManager::SetTodayExcute(const std::string& flag)
{
    PerDayItems items = Load();
    items[flag] = GetToday();
    Save(items);
}

void PerDayLogicManager::ClearTodayExcute(const std::string& flag)
{
    if (PerDayItems items = Load(); items.Remove(flag))
        Save(items);
}

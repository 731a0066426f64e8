#include "shell/ActivityManager.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "framework/AppExtensions.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/QVProject.h"
#include "framework/tools/JsonTemplate.h"
#include "framework/tools/QVJson.h"
#include "shell/GlobalVars.h"

#include <optional>
#include <sstream>

namespace {
constexpr const char* TAG = "ActivityManager";
constexpr int Saturday = 6;

// Nothing for an event that is always open. A part that is no number counts as 0.
std::optional<Ticks> FirstOpening(const GenData::ActivityConfig& config)
{
    std::vector<std::string> parts;
    std::istringstream text(config.openDate);
    for (std::string part; std::getline(text, part, '.');)
        parts.push_back(part);
    if (parts.size() != 3)
        return std::nullopt;
    const DateTime date { .year = AppExtensions::ToInt(parts[0]),
        .month = AppExtensions::ToInt(parts[1]),
        .day = AppExtensions::ToInt(parts[2]),
        .hour = config.openTime };
    const DateTime real = DateTime::FromTicks(date.ToTicks());
    if (real.year != date.year || real.month != date.month || real.day != date.day || real.hour != date.hour)
        throw std::invalid_argument("There is no such day: " + config.openDate);
    return date.ToTicks();
}
}

// --- One event ---

ActivityManager::ConfigItem::ConfigItem(GenData::ActivityConfig record, int groupSize)
    : config(std::move(record))
    , turns(config.interval > 0 ? groupSize : 0)
    , first(FirstOpening(config))
{
    if (config.interval != 0 && config.duration > config.interval)
        GameDebug::LogError(TAG, "活动持续时长大于重复周期，请修正配置文件，活动ID：{}", config.id);
}

Ticks ActivityManager::ConfigItem::TimeNow() const
{
    return config.byServerDate ? GlobalVars::ServerTime() : GlobalVars::TimeNow();
}

ActivityManager::ConfigItem::Opening ActivityManager::ConfigItem::Look() const
{
    const Ticks now = TimeNow();
    if (!first)
        return { true, now, now };
    if (*first > now)
        return { false, now, now };

    const Ticks interval = config.interval * TicksPerDay;
    const Ticks repeats = interval == 0 ? 0 : (now - *first) / interval;
    const bool isItsTurn = turns == 0 || repeats % turns == config.group_order;
    const bool isEndless = interval == 0 ? config.duration == 0 : config.duration > config.interval;
    if (isEndless)
        return { isItsTurn, now, now };
    const Ticks start = *first + repeats * interval;
    const Ticks end
        = start + config.duration * TicksPerDay + (config.endTime - config.openTime) * TicksPerSecond * 3600;
    return { isItsTurn && end > now, start, end };
}

std::string ActivityManager::ConfigItem::GetCountdownStr() const
{
    return AppExtensions::GetCountdownStr(GetTimeSpan());
}

int ActivityManager::ConfigItem::GetOpenDayOfWeek() const
{
    return DateTime::FromTicks(GetStartDate()).dayOfWeek;
}

// --- The calendar ---

ActivityManager::ActivityManager(const QVProject& project, const Action& initActivity)
    : SingleInstance(RefuseSecond { "重复的单例：ActivityManager" })
{
    Init(project, initActivity);
}

void ActivityManager::Init(const QVProject& project, const Action& initActivity)
{
    LoadConfig(project);
    if (!initActivity)
        GameDebug::LogError(TAG, "请在ActivityManager的构造函数中创建各个活动模块的管理器实例");
    initActivity();
}

void ActivityManager::LoadConfig(const QVProject& project)
{
    configItems.clear();
    const TextAsset* text = GameBundleManager::GetTextAsset(fmt::format("ActivityConfig{}", project.code));
    if (!text)
        return;
    try {
        const auto table = QVJson::FromEngineJson<JsonTemplate<GenData::ActivityConfig>>(text->Text());
        if (!table)
            return;
        std::map<int, int> groupSizes;
        for (const GenData::ActivityConfig& record : table->values)
            ++groupSizes[record.group];
        groupSizes[0] = 0; // that is no group
        for (const GenData::ActivityConfig& record : table->values)
            if (!configItems.emplace(record.identifier, ConfigItem(record, groupSizes[record.group])).second)
                throw std::invalid_argument("Two events are called " + record.identifier);
    } catch (const std::exception& e) {
        Log::Error("ActivityConfig配置加载错误：{}", e.what());
    }
}

const ActivityManager::ConfigItem* ActivityManager::GetConfig(std::string_view identifier) const
{
    const auto found = configItems.find(identifier);
    return found == configItems.end() ? nullptr : &found->second;
}

bool ActivityManager::IsActive(std::string_view identifier) const
{
    const ConfigItem* item = GetConfig(identifier);
    return !item || item->IsActive();
}

Ticks ActivityManager::GetEndTicks(std::string_view identifier) const
{
    const ConfigItem* item = GetConfig(identifier);
    return item ? item->GetEndDate() : GlobalVars::TimeNow();
}

Ticks ActivityManager::GetTimeSpan(std::string_view identifier) const
{
    const ConfigItem* item = GetConfig(identifier);
    return item ? item->GetTimeSpan() : 0;
}

std::string ActivityManager::GetCountdownStr(std::string_view identifier) const
{
    const ConfigItem* item = GetConfig(identifier);
    return item ? item->GetCountdownStr() : "";
}

int ActivityManager::GetOpenDayOfWeek(std::string_view identifier) const
{
    const ConfigItem* item = GetConfig(identifier);
    return item ? item->GetOpenDayOfWeek() : Saturday;
}

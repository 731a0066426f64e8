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
std::optional<Ticks> FirstOpening(const ActivityConfig& config)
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

ActivityManager::ConfigItem::ConfigItem(ActivityConfig record)
    : config(std::move(record))
{
    DetectActive();
}

Ticks ActivityManager::ConfigItem::TimeNow() const
{
    return config.byServerDate ? GlobalVars::ServerTime() : GlobalVars::TimeNow();
}

void ActivityManager::ConfigItem::DetectActive()
{
    isActive = false;
    startDate = endDate = TimeNow();
    const std::optional<Ticks> first = FirstOpening(config);
    if (!first) {
        isActive = true;
        return;
    }
    if (*first > TimeNow())
        return;
    DetectOpening(*first);
    if (isActive)
        TakeTurns(*first);
}

// The opening that holds the present moment, or the last one before it.
void ActivityManager::ConfigItem::DetectOpening(Ticks first)
{
    const auto length
        = config.duration * TicksPerDay + (config.endTime - config.openTime) * TicksPerSecond * 3600;
    if (config.duration == 0 && config.interval == 0) {
        isActive = true;
        return;
    }
    if (config.interval != 0 && config.duration > config.interval) {
        GameDebug::LogError(TAG, "活动持续时长大于重复周期，请修正配置文件，活动ID：{}", config.id);
        isActive = true;
        return;
    }
    startDate = config.interval == 0 ? first : first + RepeatsSince(first) * config.interval * TicksPerDay;
    endDate = startDate + length;
    isActive = endDate > TimeNow();
}

int ActivityManager::ConfigItem::RepeatsSince(Ticks first) const
{
    return static_cast<int>((TimeNow() - first) / TicksPerDay / config.interval);
}

// Events of one group open one after the other.
void ActivityManager::ConfigItem::TakeTurns(Ticks first)
{
    if (config.group == 0 || config.interval < 1)
        return;
    const auto members = Instance()->groups.find(config.group);
    if (members != Instance()->groups.end())
        isActive = RepeatsSince(first) % members->second == config.group_order;
}

// One that was closed stays closed for this run.
void ActivityManager::ConfigItem::CheckDeactive()
{
    if (isActive && TimeNow() > endDate)
        DetectActive();
}

Ticks ActivityManager::ConfigItem::GetEndDate()
{
    CheckDeactive();
    return endDate;
}

Ticks ActivityManager::ConfigItem::GetTimeSpan() const
{
    return endDate - TimeNow();
}

std::string ActivityManager::ConfigItem::GetCountdownStr() const
{
    return AppExtensions::GetCountdownStr(GetTimeSpan());
}

int ActivityManager::ConfigItem::GetOpenDayOfWeek() const
{
    return DateTime::FromTicks(startDate).dayOfWeek;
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
    groups.clear();
    const TextAsset* text = GameBundleManager::GetTextAsset(fmt::format("ActivityConfig{}", project.code));
    if (!text)
        return;
    try {
        const auto table = QVJson::FromEngineJson<JsonTemplate<ActivityConfig>>(text->Text());
        if (!table)
            return;
        for (const ActivityConfig& record : table->values)
            if (record.group != 0)
                ++groups[record.group];
        for (const ActivityConfig& record : table->values)
            if (!configItems.emplace(record.identifier, ConfigItem(record)).second)
                throw std::invalid_argument("Two events are called " + record.identifier);
    } catch (const std::exception& e) {
        Log::Error("ActivityConfig配置加载错误：{}", e.what());
    }
}

const ActivityManager::ConfigItem* ActivityManager::Find(std::string_view identifier) const
{
    const auto found = configItems.find(identifier);
    return found == configItems.end() ? nullptr : &found->second;
}

ActivityManager::ConfigItem* ActivityManager::GetConfig(std::string_view identifier)
{
    return const_cast<ConfigItem*>(Find(identifier));
}

bool ActivityManager::IsActive(std::string_view identifier) const
{
    const ConfigItem* item = Find(identifier);
    return !item || item->IsActive();
}

Ticks ActivityManager::GetEndTicks(std::string_view identifier)
{
    ConfigItem* item = GetConfig(identifier);
    return item ? item->GetEndDate() : GlobalVars::TimeNow();
}

Ticks ActivityManager::GetTimeSpan(std::string_view identifier) const
{
    const ConfigItem* item = Find(identifier);
    return item ? item->GetTimeSpan() : 0;
}

std::string ActivityManager::GetCountdownStr(std::string_view identifier) const
{
    const ConfigItem* item = Find(identifier);
    return item ? item->GetCountdownStr() : "";
}

int ActivityManager::GetOpenDayOfWeek(std::string_view identifier) const
{
    const ConfigItem* item = Find(identifier);
    return item ? item->GetOpenDayOfWeek() : Saturday;
}

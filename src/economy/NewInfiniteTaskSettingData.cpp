#include "economy/NewInfiniteTaskSettingData.h"

#include "board/MergeLogic.h"
#include "engine/core/JsonRecords.h"
#include "framework/GameDebug.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <cmath>

void NewInfiniteTaskSettingData::Load()
{
    Instance = RuntimeLoad<NewInfiniteTaskSettingData>();
}

int NewInfiniteTaskSettingData::GetCurrentConfigItemIndex() const
{
    constexpr float LateShare = 1.3f;
    const int level = LocalUser::Current().mergeLevel;
    const int producerLevel = MergeLogic::Instance()->GetMinContainerLevel();
    const auto holds = [=](const ConfigItem& item) {
        const float lateLevel = std::ceil(static_cast<float>(item.maxLevel) * LateShare);
        return level < item.maxLevel
            || (producerLevel < item.minContainerLevel && static_cast<float>(level) < lateLevel);
    };
    const auto found = std::ranges::find_if(ConfigItems, holds);
    return found == ConfigItems.end() ? -1 : static_cast<int>(found - ConfigItems.begin());
}

const NewInfiniteTaskSettingData::ConfigItem& NewInfiniteTaskSettingData::GetCurrentConfigItem() const
{
    static const ConfigItem none;
    if (ConfigItems.empty())
        return none;
    const int index = GetCurrentConfigItemIndex();
    return index < 0 ? ConfigItems.back() : ConfigItems[index];
}

float NewInfiniteTaskSettingData::GetDifficultTime() const
{
    const float time = GetCurrentConfigItem().difficultTime;
    return time == 0 ? 1 : time;
}

NewInfiniteTaskSettingData::ValueBand NewInfiniteTaskSettingData::GetValueBand(int step, int orderCount) const
{
    if (taskValueConfig.empty())
        return {};
    const auto firstAbove
        = std::ranges::find_if(taskRiseConfig, [orderCount](int count) { return count >= orderCount; });
    const int rise = static_cast<int>(firstAbove - taskRiseConfig.begin());
    const int last = static_cast<int>(taskValueConfig.size()) - 1;
    const ValueBand band {
        .low = taskValueConfig.at(std::min(step + rise - 1, last)),
        .high = taskValueConfig.at(std::min(step + rise, last)),
    };
    GameDebug::Log("ExtraUpgradeDifficulty", "当前额外升段{}", rise);
    GameDebug::Log("ExtraUpgradeDifficulty", "当前最大值：{}", band.high);
    GameDebug::Log("ExtraUpgradeDifficulty", "当前最小值：{}", band.low);
    return band;
}

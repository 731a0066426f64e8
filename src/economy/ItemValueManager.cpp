#include "economy/ItemValueManager.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "engine/core/JsonRecords.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/tools/JsonTemplate.h"
#include "merging/ItemGroups.h"
#include "shell/ModuleSwitch.h"

#include <algorithm>
#include <cmath>

// The rows of the tables.
namespace GenData {
namespace {
struct DifficultyConfig {
    int groupId = 0;
    float starRate = 1;
    int rootGroup = 0;
    int lastGroup = 0; // not read
    float baseValue = 1;
    float value0 = 1, value1 = 1, value2 = 1, value3 = 1, value4 = 1, value5 = 1, value6 = 1, value7 = 1,
          value8 = 1, value9 = 1;
    JSON_FIELDS(DifficultyConfig, groupId, starRate, rootGroup, lastGroup, baseValue, value0, value1, value2,
        value3, value4, value5, value6, value7, value8, value9)
};
struct TransactionConfig {
    int itemId = 0;
    float value = 0;
    JSON_FIELDS(TransactionConfig, itemId, value)
};
struct CoverTaskConfig {
    int itemId = 0;
    int count = 0;
    JSON_FIELDS(CoverTaskConfig, itemId, count)
};
}
}

namespace {
constexpr float ValuePerStar = 30;

template <class Row> std::vector<Row> ReadTable(const char* name)
{
    const TextAsset* asset = GameBundleManager::GetTextAsset(name);
    JsonTemplate<Row> table;
    std::string error;
    if (!ParseRecord(asset ? asset->Text() : "", table, &error))
        GameDebug::LogError(ItemValueManager::TAG, "The table {} cannot be read: {}", name, error);
    return table.values;
}

int ValueAt(float valueOfLevel0, int mergeId)
{
    return static_cast<int>(std::ceil(std::ldexp(valueOfLevel0, ItemGroup::LevelOf(mergeId))));
}
}

ItemValueManager::ItemValueManager()
    : SingleInstance(RefuseSecond { "重复的单例：ItemValueManager" })
{
    if (!UseNewConfig())
        return;
    for (const GenData::DifficultyConfig& row : ReadTable<GenData::DifficultyConfig>("DifficultyConfig")) {
        if (row.baseValue <= 0 || row.starRate <= 0) {
            GameDebug::LogError(TAG, "DifficultyConfig has no values for group {}", row.groupId);
            continue;
        }
        difficultyValues[row.groupId] = { row.rootGroup, row.baseValue, row.starRate,
            { row.value0, row.value1, row.value2, row.value3, row.value4, row.value5, row.value6, row.value7,
                row.value8, row.value9 } };
    }
    for (const GenData::TransactionConfig& row : ReadTable<GenData::TransactionConfig>("TransactionConfig"))
        transactionValues[row.itemId] = row.value;
    for (const GenData::CoverTaskConfig& row : ReadTable<GenData::CoverTaskConfig>("CoverTaskConfig"))
        coverTaskConfigs[row.itemId] = row.count;
}

bool ItemValueManager::UseNewConfig()
{
    return ModuleSwitch::Instance->NewValueConfig.IsActive();
}

// Null while the tables are off, and for a group that they lack.
const ItemValueManager::DifficultyValue* ItemValueManager::FindDifficulty(int mergeId) const
{
    if (!UseNewConfig())
        return nullptr;
    const DifficultyValue* found = difficultyValues.Find(ItemGroup::Of(mergeId));
    if (!found)
        GameDebug::LogError(TAG, "难度系数配置中未找到该元素，id：{}", mergeId);
    return found;
}

float ItemValueManager::CurrentValue(const DifficultyValue& difficulty)
{
    const auto* board = MergeLogic::Instance();
    const int reached = board ? board->GetMaxInfoLevel(difficulty.rootGroup) : 0;
    return difficulty.values.at(std::min<std::size_t>(reached, difficulty.values.size() - 1));
}

int ItemValueManager::GetBaseDifficultyValue(int mergeId) const
{
    const DifficultyValue* difficulty = FindDifficulty(mergeId);
    return ValueAt(difficulty ? difficulty->baseValue : 1, mergeId);
}

int ItemValueManager::GetDifficultyValue(int mergeId) const
{
    const DifficultyValue* difficulty = FindDifficulty(mergeId);
    return ValueAt(difficulty ? CurrentValue(*difficulty) : 1, mergeId);
}

float ItemValueManager::GetDifficultyRatio(int mergeId) const
{
    const DifficultyValue* difficulty = FindDifficulty(mergeId);
    return difficulty ? CurrentValue(*difficulty) / difficulty->baseValue : 1;
}

int ItemValueManager::GetTransactionValue(int mergeId) const
{
    if (!UseNewConfig())
        return 1;
    const float* value = transactionValues.Find(mergeId);
    if (value)
        return static_cast<int>(std::ceil(*value * GetDifficultyRatio(mergeId)));
    GameDebug::LogError(TAG, "交易价值配置中未找到该元素，id：{}", mergeId);
    return GetDifficultyValue(mergeId);
}

bool ItemValueManager::NeedCreateCoverTask(int mergeId) const
{
    const int* tooMany = UseNewConfig() ? coverTaskConfigs.Find(mergeId) : nullptr;
    if (!tooMany || MergeLogic::Instance()->GetAreaItemCount(mergeId) < *tooMany)
        return false;
    const auto wantsIt = [mergeId](const TaskItemPtr& order) {
        return std::ranges::count(order->collects, mergeId, &MergeTask::CollectItem::mergeId) > 0;
    };
    return std::ranges::none_of(MergeTaskManager::Instance()->currentTasks, wantsIt);
}

int ItemValueManager::GetCoverTaskCollectCount(int mergeId) const
{
    const int* count = coverTaskConfigs.Find(mergeId);
    return count ? *count : 1;
}

int ItemValueManager::GetTaskStarValue(const std::vector<MergeTask::CollectItem>& collects) const
{
    int stars = 0;
    for (const MergeTask::CollectItem& wanted : collects) {
        const auto value = static_cast<float>(GetBaseDifficultyValue(wanted.mergeId) * wanted.count);
        stars += static_cast<int>(std::ceil(value / (GetStartRatio(wanted.mergeId) * ValuePerStar)));
    }
    return stars;
}

float ItemValueManager::GetStartRatio(int mergeId) const
{
    const DifficultyValue* difficulty = difficultyValues.Find(ItemGroup::Of(mergeId));
    return difficulty ? difficulty->starRate : 1;
}

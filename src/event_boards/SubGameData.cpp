#include "event_boards/SubGameData.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Strings.h"
#include "events/SubGameSettingData.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/tools/EnumName.h"
#include "merging/GameDataText.h"
#include "merging/ItemGroups.h"
#include "merging/KnownItems.h"
#include "sdk/QuillvanePlugin.h"

#include <algorithm>
#include <utility>

namespace {
struct SavedBoard {
    ItemGrid mergeItems { Position::ColumnCount, Position::RowCount };
    std::vector<UserMergeData::UnknownItem> unknownItems;
    JSON_FIELDS(SavedBoard, mergeItems, unknownItems)
};

bool IsEmpty(const BoardItemPtr& item)
{
    return !item || item->IsNothing();
}

std::string KeyOf(SubGameManager::SubGame game)
{
    return EnumName(game) + "UserData";
}

std::vector<int> WantedBy(const MergeTask::TaskItem& task)
{
    std::vector<int> wanted;
    for (const MergeTask::CollectItem& item : task.collects)
        wanted.push_back(item.mergeId);
    return wanted;
}
}

std::unique_ptr<SubGameData> SubGameData::Make(SubGame game)
{
    if (game == SubGame::JewelMiner)
        return std::make_unique<JewelMinerGameData>();
    return std::make_unique<MasterBuilderGameData>();
}

const std::vector<MergeTask::TaskItem>& JewelMinerGameData::GetTasks() const
{
    return SubGameSettingData::Instance->JewelMinerTask;
}
const std::vector<MergeTask::TaskItem>& MasterBuilderGameData::GetTasks() const
{
    return SubGameSettingData::Instance->MasterBuilderTask;
}

std::string SubGameData::GetName() const
{
    return EnumName(CurrentSubGame());
}

// --- In the save ---

void SubGameData::LoadUserData()
{
    const std::string text = DB::GetString(KeyOf(CurrentSubGame()));
    if (Strings::IsBlank(text))
        return LoadAreaData();
    SavedBoard saved;
    if (std::string error; !ParseRecord(text, saved, &error)) {
        GameDebug::LogError("SubGameData", error);
        return LoadAreaData();
    }
    mergeItems = std::move(saved.mergeItems);
    unknownItems = std::move(saved.unknownItems);
    CheckItems();
}

// Items whose content has gone would lie there unseen. They wait beside the board until it is back.
void SubGameData::CheckItems()
{
    for (UnknownItem& waiting : std::exchange(unknownItems, {})) {
        const bool isFree = mergeItems.Contains(waiting.cell) && IsEmpty(mergeItems[waiting.cell]);
        const Position cell = isFree ? waiting.cell : mergeItems.FindFirst(IsEmpty);
        if (waiting.item && KnownItems::Fit(*waiting.item) && cell.IsAvailable())
            mergeItems[cell] = waiting.item;
        else
            unknownItems.push_back(std::move(waiting));
    }
    for (const Position cell : mergeItems.Cells()) {
        BoardItemPtr& item = mergeItems[cell];
        if (IsEmpty(item) || item->IsHole())
            continue;
        if (!KnownItems::Fit(*item)) {
            unknownItems.push_back({ .cell = cell, .item = std::exchange(item, nullptr) });
            continue;
        }
        KnownItems::DropOthersIn(*item);
        item->TopUpCharge();
    }
}

void SubGameData::LoadAreaData()
{
    const std::string text
        = GameDataText(GetName() + "AreaData", "加载游戏区数据失败，请检查游戏区数据配置文件");
    mergeItems = RecordFrom<SavedBoard>(text).mergeItems;
    for (const BoardItemPtr& item : mergeItems.Values())
        if (item && item->groupId >= 0)
            item->SetUp();
}

void SubGameData::SaveUserData() const
{
    DB::SetString(KeyOf(CurrentSubGame()), RecordText(SavedBoard { mergeItems, unknownItems }));
}

void SubGameData::ClearUserData() const
{
    DB::DeleteKey(KeyOf(CurrentSubGame()));
}

bool SubGameData::HasUserData(SubGame game)
{
    return DB::HasKey(KeyOf(game));
}

// --- What has been reached ---

std::vector<int> SubGameData::Goal() const
{
    return GetTasks().empty() ? std::vector<int> {} : WantedBy(GetTasks().back());
}

bool SubGameData::NeedPopTip() const
{
    const int producer
        = CurrentSubGame() == SubGame::JewelMiner ? ItemGroup::JewelMiner : ItemGroup::MasterBuilder;
    return std::ranges::any_of(mergeItems.Values(), [producer](const BoardItemPtr& item) {
        return item && item->groupId == producer && item->HasCharge();
    });
}

bool SubGameData::Fulfils(const MergeTask::TaskItem& task) const
{
    const std::vector<int> wanted = WantedBy(task);
    return std::ranges::all_of(wanted, [&](int mergeId) {
        const int held = mergeItems.CountIf(
            [mergeId](const BoardItemPtr& item) { return item && item->IsFree() && item->Id() == mergeId; });
        return held >= std::ranges::count(wanted, mergeId);
    });
}

void SubGameData::Settlement() const
{
    auto reached = static_cast<int>(GetTasks().size());
    while (reached > 0 && !Fulfils(GetTasks()[reached - 1]))
        --reached;
    if (reached > 0)
        for (const MergeReward& reward : GetTasks()[reached - 1].rewards)
            SubGameManager::AddReward(CurrentSubGame(), reward);
    const std::string result = GetName() + std::to_string(reached);
    QuillvanePlugin::GA.LogEvent("SubGameSettlement:" + result);
    QuillvanePlugin::Firebase.LogEvent("SubGameSettlement_" + result);
    ClearUserData();
}

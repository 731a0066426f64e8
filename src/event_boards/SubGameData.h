#pragma once

#include "board/MergeTask.h"
#include "board/UserMergeData.h"
#include "events/SubGameManager.h"

// The board of a sub game as it lies in the save, from the moment in which the player begins until he has won or
// the day is over.
class SubGameData {
public:
    using SubGame = SubGameManager::SubGame;

    static std::unique_ptr<SubGameData> Make(SubGame game); // without a board
    virtual ~SubGameData() = default;

    virtual SubGame CurrentSubGame() const = 0;
    // From the lowest to the one that wins the game. An item wanted twice stands there twice.
    virtual const std::vector<MergeTask::TaskItem>& GetTasks() const = 0;
    std::string GetName() const;

    ItemGrid mergeItems { Position::ColumnCount, Position::RowCount };

    void LoadUserData(); // what was saved, or else the start board
    void LoadAreaData(); // that; throws when there is none
    void SaveUserData() const;
    void ClearUserData() const;
    static bool HasUserData(SubGame game);

    std::vector<int> Goal() const; // item ids
    bool NeedPopTip() const; // the producer has something to give
    void Settlement() const; // the highest task that the board fulfils is rewarded, and the game over

private:
    using UnknownItem = UserMergeData::UnknownItem;

    void CheckItems();
    bool Fulfils(const MergeTask::TaskItem& task) const;

    std::vector<UnknownItem> unknownItems;
};

// Dig for the crown that the cat wants.
class JewelMinerGameData final : public SubGameData {
public:
    SubGame CurrentSubGame() const override { return SubGame::JewelMiner; }
    const std::vector<MergeTask::TaskItem>& GetTasks() const override;
};

// Build him a house.
class MasterBuilderGameData final : public SubGameData {
public:
    SubGame CurrentSubGame() const override { return SubGame::MasterBuilder; }
    const std::vector<MergeTask::TaskItem>& GetTasks() const override;
};

#pragma once

#include "event_boards/EventBoard.h"
#include "event_boards/SubGameData.h"
#include "event_boards/SubGameScreen.h"
#include "framework/SingleInstance.h"

// The controller of a sub game's board: it adds to what any board does the one goal that wins the game, and the
// way from there, or from the end of the day, to the rewards and back home.
class SubGameLogic final : public SingleInstance<SubGameLogic>, public EventBoard {
public:
    using SubGame = SubGameManager::SubGame;
    enum class GameFlow : int {
        Playing,
        WaittingAction, // of a window or a flight
        FinishTask,
        Win,
        TimeUp,
        GetReward,
        WaittingUnload
    };

    // Goes on with the saved board. Throws while there is another one.
    SubGameLogic(SubGame game, std::unique_ptr<MergeView> view, std::unique_ptr<SubGameScreen> screen);

    SubGame CurrentSubGame() const { return userMergeData->CurrentSubGame(); }
    GameFlow CurrentFlow() const { return flow; }
    void SetFlow(GameFlow newFlow) { flow = newFlow; } // takes effect in the next frame

    void Update() override;
    void SaveUserData(); // nothing once the game is over or has been left
    void UnloadGame(); // back to the home screen
    void EndDay(); // midnight: what has been reached is rewarded

    ItemGrid& AreaItems() const override { return userMergeData->mergeItems; }
    std::string GetLockIcon(int lockLevel) const override;
    bool CanUnlockGrid(int) const override { return false; } // no marks for it
    bool ContainerProduce(Position cell) override;
    void OnItemCountChange() override;
    Cells GetSameMergeItemPos(Position cell) const override;

private:
    std::vector<std::vector<int>> Orders() const override { return { userMergeData->Goal() }; }
    void OnNewItem(Position cell, const Item& item) override;
    void OnMerged(Position cell, const Item& item) override;
    void OnLockChange(Position cell, const Item& item, int oldLevel) override;
    std::vector<int> MergedGift(
        const Item& merged, const Item& source, const MergeData::GiftItem& config) override;
    void OnUsedUp(const Item& item) override;
    void Credit(const MergeData::CollectItem& resource, const Item& item, Position cell) override;
    bool Pay(int diamonds, Payment payment) override;
    void OnAreaTouchMove(const Touch& touch) override;
    void OnAreaTouchEnd(const Touch& touch) override;

    void FinishTask();
    void TakeGoalItems();

    const std::unique_ptr<SubGameData> userMergeData; // the saved board
    const std::unique_ptr<MergeView> mergeView;
    const std::unique_ptr<SubGameScreen> mergeScreen;
    GameFlow flow = GameFlow::Playing;
    float finishTime = 0; // when the goal is taken, so that the player sees what he has made
    bool isOver = false; // won, or its day has ended: it is saved no more
};

#pragma once

#include "event_boards/EventBoard.h"
#include "event_boards/FeverManager.h"
#include "event_boards/TimeMergeData.h"
#include "event_boards/TimeMergeScreen.h"
#include "framework/SingleInstance.h"

// The controller of the timed game: one large producer, a task whose items are taken as soon as they are there,
// fever, and the way from the start window through pauses and extra time to the rewards.
class TimeMergeLogic final : public SingleInstance<TimeMergeLogic>, public EventBoard {
public:
    enum class GameFlow : int {
        WaittingStart,
        Playing,
        Pause,
        WaittingAction, // of a window
        Win,
        Fail,
        GetReward,
        WaittingUnload
    };

    // The producer lies on four cells, of which this is the first.
    static constexpr Position ContainerPos { 2, 3 };

    // `cost` is what the player has paid in diamonds. Throws while there is another one.
    TimeMergeLogic(
        bool isChallenge, int cost, std::unique_ptr<MergeView> view, std::unique_ptr<TimeMergeScreen> screen);

    const bool challengeMode;
    const std::unique_ptr<TimeMergeData> userMergeData;

    // --- The way of a game (TimeMergeLogic.cpp) ---
    void Update() override;
    GameFlow CurrentFlow() const { return flow; }
    void ChangeFlow(GameFlow newFlow); // takes effect in the next frame
    void StartGame();
    void PauseGame();
    void ResumeGame();
    bool CanAddTime() const { return flow == GameFlow::WaittingAction && !isRewarded; }
    void OnAddTime(float seconds, int cost); // the player has got more time
    void OnAddTimeResume(float seconds); // and is ready
    float RemainTime() const; // in seconds; it stands still while the game does
    bool IsNewRecord() const;

    // --- The board (time_merge_logic/Board.cpp) ---
    ItemGrid& AreaItems() const override { return userMergeData->mergeItems; }
    bool ContainerProduce(Position cell) override; // one item
    void MergeItem(Position from, Position to, bool needReduceCount) override;
    bool TryCollectItem(Position cell); // when the task wants it
    void EndTouch() override;
    Cells GetSameMergeItemPos(Position cell) const override;
    // The cell, and all of the level that are connected with it, in the order in which a search finds them.
    Cells FindConnectedPoints(Position cell, int level) const;
    int ProduceIndex() const { return produceIndex; } // how many quick taps came before

    const FeverManager& Fever() const { return feverManager; }

private:
    void Play();
    void OnGameFail();
    void AcceptReward();
    void KeepEarned() const;
    void Keep(const std::vector<MergeReward>& rewards) const;
    void UnloadGame();
    void AnalyticsStart();
    void AnalyticsFinish() const;

    void OnAreaTouchBegin(const Touch& touch) override;
    void OnAreaTouchMove(const Touch& touch) override;
    void OnAreaTouchEnd(const Touch& touch) override;
    bool IsOnContainer(const Touch& touch) const;
    void TapContainer();
    void ExtraMerge(Position cell, int level);
    void OnCollectFlyEnd();

    const std::unique_ptr<MergeView> mergeView;
    const std::unique_ptr<TimeMergeScreen> mergeScreen;
    FeverManager feverManager;
    GameFlow flow = GameFlow::WaittingStart;

    double endTime = 0; // of the clock
    float remainTime = 0; // while the game stands still
    int keptStars = 0; // whose rewards outlive the game
    bool isRewarded = false;

    int produceIndex = 0;
    double containerTime = 0; // then the next tap counts as the first one
    bool beganOnContainer = false; // the touch
    Position dragUpPos = Position::UnAvailablePos; // under the finger
    bool isInChain = false; // merges follow from another one
    bool hasLanded = false; // something flew to the task

    int challengeCost; // diamonds spent on this game
    int collected = 0;
    Ticks startTicks = 0;
};

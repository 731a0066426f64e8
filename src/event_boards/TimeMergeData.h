#pragma once

#include "merging/BoardItem.h"

#include <array>

struct MergeRewards;

// One timed game: its board, what the producer gives next, the task and the points. It is never saved.
class TimeMergeData {
public:
    static constexpr int TaskSlots = 4;

    explicit TimeMergeData(bool isChallenge);

    ItemGrid mergeItems { 6, 8 };
    int addTimeTime = 0; // how often the player has bought time

    int ContainerProduce(); // id of the next product

    // --- The task: the items of its slots, of which there can be fewer than four ---
    bool HasCollectItem(int slot) const;
    bool IsFinishedCollect(int slot) const; // or there is no such slot
    int GetCollectItemId(int slot) const; // 0 when there is no such slot
    int GetIndex(int mergeId) const; // the slot that still waits for the item; -1 for none
    void OnCollectItem(int mergeId); // there is one; it brings its points
    void TryEnterNextTask(); // when this one is done. A challenge begins anew after the last one

    // --- Points ---
    int Score() const { return score; }
    int GetLevel() const; // how many rewards they are worth
    void CheckFinish(); // the last one has been reached
    bool IsFinished() const { return finished; }
    const MergeRewards* EarnedReward() const; // null when there is none, as in a challenge
    void GetReward() const; // gives it to the player

private:
    void RefreshContainer();
    bool HasTask() const;

    const bool isChallenge;
    std::vector<int> containerProduce; // levels, the next one at the end
    std::size_t taskIndex = 0;
    std::array<bool, TaskSlots> finishedSlots {};
    int score = 0;
    bool finished = false;
};

#pragma once

#include "engine/core/Clock.h"
#include "merging/MergeReward.h"

#include <vector>

// One season of the battle pass, as it is saved. Its levels are counted from 0 here, and from 1 for players:
// one is reached when it is below `level`.
struct BattlePassData {
    static constexpr int Levels = 20;

    // What was taken of a level's two rewards.
    enum class RewardFlow : int { GetNone, GetFree, GetPaid, GetAll };

    Ticks finishTicks = 0; // its end; local
    bool paid = false; // with the ticket that is bought
    int exp = 0; // within the level
    int level = 1;
    std::vector<RewardFlow> getRewards = std::vector(Levels, RewardFlow::GetNone);

    JSON_FIELDS(BattlePassData, finishTicks, paid, exp, level, getRewards)

    void Mend(); // after loading: what no season can have

    bool IsFinished() const { return level >= Levels; }
    static int GetNextLevelExp(int lv); // to leave it; at least 1
    bool CanLevelUp() const;
    void LevelUp();

    bool IsCollectedReward(int lv, bool freeReward) const;
    // `exceptPaid`: as if the ticket were bought.
    bool IsCanCollectReward(int lv, bool freeReward, bool exceptPaid = false) const;
    void SetCollectData(int lv, bool freeReward);
    int WaittingCollectRewardCount() const;
    void GetVip(); // the ticket is bought; the first paid reward came with it

    // What was reached and not taken. Taking it is up to the caller.
    std::vector<MergeReward> Settlement() const { return Left(true); }
    std::vector<MergeReward> SettlementVip() const { return Left(false); }

private:
    std::vector<MergeReward> Left(bool freeReward) const;
};

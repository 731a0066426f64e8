#pragma once

#include "merging/MergeReward.h"

#include <string>
#include <vector>

// The days of the two sub games. A game is played from its opening until midnight; then what the player has
// reached is rewarded, and the rewards wait in the save until he takes them.
class SubGameManager {
public:
    SubGameManager() = delete;

    enum class SubGame : int { JewelMiner, MasterBuilder, Max };
    static constexpr std::string_view JewelMinerBundle = "ui/ui_jewelminer";
    static constexpr std::string_view MasterBuilderBundle = "ui/ui_masterbuilder";

    // --- Whether it is open ---
    static int OpenLevel(SubGame game); // the player's level that it takes
    static bool IsLevelEnough(SubGame game);
    static bool InDay(SubGame game); // its days have come
    static bool IsActive(SubGame game) { return IsLevelEnough(game) && InDay(game); }

    // --- Today's game ---
    static void InitCountDown(); // begins it, or goes on with it; of both games
    static std::string GetTimeStr(SubGame game); // until its end; empty when there is none
    static bool JoinedGame(SubGame game); // the player has begun
    static bool IsFinished(SubGame game); // and won
    static void SetFinished(SubGame game, bool isFinished);
    static bool NeedPopTips(SubGame game); // there is something to do in it

    // --- The end of the day ---
    static void OnEnterGame(); // for games that ended while nobody looked
    static void Settlement(SubGame game);
    static void AddReward(SubGame game, const MergeReward& reward);
    static std::vector<MergeReward> GetRewards(SubGame game); // those that wait; mostly none
    static bool HasReward(SubGame game);
    static void AcceptReward(SubGame game);

    // --- Its invitation, once a day ---
    static bool PopedToday(SubGame game);
    static void SetPopedToday(SubGame game, bool isShown);
    static void PreDayLogic();

    // --- Analytics ---
    static void TryAnalyticsStart();
    static void Analytics_Cost(int diamonds);

private:
    static void CheckDay(SubGame game); // ends a game of an earlier day, and begins today's
    static void CountToMidnight(SubGame game);
    static void AddMapPopEvent(SubGame game);
    static void AnalyticsFinish(bool isWon);
};

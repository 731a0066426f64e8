#pragma once

#include "merging/MergeReward.h"

#include <string>
#include <vector>

// The hat lottery. Each round hides prizes under four hats, and the player picks one. He keeps what he has won
// until he stops; who picks an empty hat pays for another pick, or stops with half.
class HatLotteryManager {
public:
    static constexpr std::string_view Bundle = "ui/ui_hatlottery";
    HatLotteryManager() = delete;
    static constexpr const char* TAG = "HatLotteryManager";
    static constexpr const char* ADS_KEY = "HatLottery";

    // --- The day ---
    static bool IsOpenAble();
    static bool IsActive();
    static void Init(); // with the home
    static void CheckDay(); // begins a new one, and counts down to the next
    static bool PopedToday();
    static void SetPopedToday(bool isPoped);
    static int GetPlayCount();
    static int GetPrice(); // of the next play, in diamonds; the first one may be free
    static bool IsBUser(); // one of those who may only play a few times a day
    static int GetPlayLimit();
    static const std::string& GetCountDown(); // until the next free play
    static void LogPlay(int cost); // the player has paid it

    // --- A play ---
    static void StartPlay(); // gives what an unfinished one had kept
    static int CurrentRound() { return m_currentRound; } // the one about to be played, from 1
    static bool IsFinish();
    static bool IsLuckyRound();

    // Whether the hat that he picks has a prize.
    static bool OnLottery();
    // What lies under the hats of that round, with the place of what he has won; -1 after a loss.
    static std::vector<MergeReward> OnGetReward(bool success, int& index);
    static const std::vector<MergeReward>& KeepRewards() { return keepRewards; }
    static const MergeReward& LastReward() { return lastReward; }
    static bool IsLastRewardNew(); // he had none of its kind

    // --- After a loss ---
    static int GetCost(); // of another pick, in diamonds
    static bool CanWatchAds();
    static void OnCostDiamond(int cost);
    static void OnWatchedAds();
    static void OnGetRetryReward(const MergeReward& reward); // this pick always wins
    static void ProcessHalfRewards();
    static const std::vector<MergeReward>& HalfRewards() { return halfRewards; } // lost by who gives up
    static bool KeepsSome() { return !halfGetRewards.empty(); } // a single thing has no half

    // He gets what he has won, or half of it.
    static void OnFinsh(bool success);
    static void LogQuitWin();
    static void LogQuitFail();

private:
    static bool IsWon();
    static void AddReward(const MergeReward& reward);

    static inline int m_currentRound = 1;
    static inline int m_costCount = 0, m_adsCount = 0; // further picks, paid with diamonds and adverts
    static inline int continuousTime = 0; // rolls won in a row
    static inline bool FirstTimePlay = false;
    static inline int startUseDiamonds = 0;
    static inline MergeReward lastReward;
    static inline std::vector<MergeReward> keepRewards, halfRewards, halfGetRewards;
};

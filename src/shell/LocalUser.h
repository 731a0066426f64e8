#pragma once

#include <string>
#include <string_view>
#include <vector>

struct MergeReward;

// The player: profile, level and experience, purse, and how far the home is built. Each change is stored at
// once; SaveUserData writes the file.
class LocalUser {
public:
    enum class ResourceType { Coin = 1, Diamond, Star };

    static LocalUser& Current();

    std::string headUrl, headFrame, nickName;
    int mergeLevel = 1;
    int mergeExp = 0; // within the level
    std::string currentTasks; // the open orders, as their feeds stored them
    int coins = 0;
    int diamond = 0;
    int star = 0;
    int availableRoomIndex = 0; // the newest room that is open
    int currentViewRoomIndex = 0; // the room to be seen
    bool closeFTUE = false; // no tutorial for this player
    int timeMergeScore = 0; // best score of the timed merge game
    std::string lastPurchaseTime; // in ticks; empty for none
    int loginReward = 0; // state of the reward for signing in
    int purchaseCount = 0;
    std::string inviteData;
    bool waittingShowLevelUp = false; // a level-up is still to be shown

    void LoadUserDatas();
    // Has everything that keeps state store it and writes the save. Refused, with false, during a tutorial.
    bool SaveUserData();
    void Update(); // every frame: saves once a minute

    // --- Purse. Counts below 1 are ignored. `source` names the occasion for analytics ---
    void AddCoin(int count, std::string_view source, bool refresh);
    void AddMoney(int count, std::string_view source); // diamonds
    void AddStar(int count, std::string_view source, bool refresh);
    // False, with nothing spent, when the player has too few.
    bool UseCoin(int count, std::string_view source);
    bool UseDiamond(int count, std::string_view source);
    bool UseStar(int count, std::string_view source);

    // These tell the resource bar to show the present amount.
    void RefreshAddCoin(int count) const;
    void RefreshUseCoin(int count) const;
    void RefreshAddDiamond(int count) const;
    void RefreshUseDiamond(int count) const;
    void RefreshAddStar(int count) const;
    void RefreshUseStar(int count) const;

    // --- Level ---
    // Levels the player up as often as the experience allows, then pays the levels' rewards.
    void AddMergeExp(int exp, std::string_view source, bool refresh);
    int GetCurrentLevelTotalExp() const; // since level 1

    // --- Rooms ---
    void SetAvailableRoomIndex(int roomIndex); // which is then seen, too
    void SetCurrentViewRoomIndex(int roomIndex) { currentViewRoomIndex = roomIndex; }
    // The room to be seen at the next start; -1 for none.
    int FixedViewRoomIndex() const { return fixedViewRoomIndex; }
    void SetFixedViewRoomIndex(int roomIndex);
    bool FinishAllRoom() const { return finishAllRoom; }
    void SetFinishAllRoom(bool isDone);
    void LogCompleteRoom(int roomIndex) const;
    void CompleteAllRoom() const;

    // --- Profile and marks ---
    void SetNickName(std::string_view name);
    void SetHeadUrl(std::string_view url);
    void SetHeadFrame(std::string_view frame);
    void SetLoginReward(int state);
    void SetTimeMergeScore(int score);
    void StoreTimeMergeScore(int score); // at once, while windows still compare with the best one before
    int FreeCDChance() const { return freeCDChance; } // free producer skips left
    void SetFreeCDChance(int chances);
    bool UsedInfiniteHeart() const { return usedInfiniteHeart; }
    void SetUsedInfiniteHeart(bool isUsed);
    bool FinishMainChapter() const; // the main orders are over, or wait for newer content
    void SetFinishMainChapter(bool isDone);

    static const std::string& MapMusic() { return mapMusic; } // of the home
    static void SetMapMusic(std::string_view music); // blank for the usual one
    static int PerDayUseDiamond() { return perDayUseDiamond; }
    static void SetPerDayUseDiamond(int count);

private:
    struct Currency;
    static const Currency Coins, Diamonds, Stars;
    static constexpr std::string_view UsualMapMusic = "sound_inmap";

    void LoadPurse();
    void LoadRooms();
    void LoadPurchases();
    void TakeUpgrade();
    void Change(const Currency& currency, int difference);
    void Report(const Currency& currency, bool isGain, int count, std::string_view source) const;
    bool CanSpend(const Currency& currency, int count) const;
    void LevelUp();
    void OnLevelUp();
    void LogLevelUp();
    void TryLogLevelEvent(int levelExp);
    void SetLastLogExpStep(int step);

    int fixedViewRoomIndex = -1;
    int freeCDChance = 0;
    bool usedInfiniteHeart = false;
    bool finishAllRoom = false;
    bool finishMainChapter = false;
    int lastLogExpStep = 0; // tenths of the level's experience that were reported
    float saveTime = 0; // seconds since the last save

    static inline std::string mapMusic { UsualMapMusic };
    static inline int perDayUseDiamond = 0;
};

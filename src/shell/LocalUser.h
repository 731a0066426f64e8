#pragma once

#include <string_view>
#include <vector>

struct MergeReward;

// The player: level, experience and purse.
class LocalUser {
public:
    static LocalUser& Current();

    int mergeLevel = 1;
    int mergeExp = 0;
    int coins = 0;
    int diamond = 0;
    int star = 0;
    bool usedInfiniteHeart = false;
    bool finishMainChapter = false;
    bool waittingShowLevelUp = false; // a level-up is still to be shown

    // Counts below 1 are ignored. `source` names the occasion for analytics.
    void AddCoin(int count, std::string_view source, bool refresh);
    void AddMoney(int count, std::string_view source); // diamonds
    void AddStar(int count, std::string_view source, bool refresh);
    // False, with nothing spent, when the player has too few.
    bool UseCoin(int count, std::string_view source);
    bool UseDiamond(int count, std::string_view source);
    // Levels the player up as often as the experience allows, then pays the levels' rewards.
    void AddMergeExp(int exp, std::string_view source, bool refresh);

    // These tell the resource bar to show the present amount.
    void RefreshUseCoin(int count) const;
    void RefreshUseDiamond(int count) const;
    void RefreshAddCoin(int count) const;
    void RefreshAddDiamond(int count) const;
    void RefreshAddStar(int count) const;

    int FreeCDChance() const { return freeCDChance; } // free producer skips left
    void SetFreeCDChance(int chances);

private:
    void LevelUp(const std::vector<MergeReward>& rewards);

    int freeCDChance = 0;
};

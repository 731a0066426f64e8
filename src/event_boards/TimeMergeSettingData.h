#pragma once

#include "board/MergeRewards.h"
#include "framework/QVSetting.h"

// The timed merge game: its products and tasks, its scores and prices.
struct TimeMergeSettingData : QVSetting {
    static inline LoadedSetting<TimeMergeSettingData> Instance;
    static void Load();

    bool IsActive() const; // the player's level is enough
    const MergeRewards& GetFinalRewards() const;
    int GetFinalScore() const { return starScore.empty() ? 0 : starScore.back(); }
    int GetItemScore(int level) const;
    int GetProductCount(int tap) const; // items for a quick tap, counted from 0

    // Diamonds for more time, by how often the player has bought some in this game. -1 when there is no more.
    int GetNormalAddTimePrice(int time) const;
    int GetChallengeAddTimePrice(int time) const;
    // What a play of the challenge costs, by how often it has been played: coins first, diamonds later.
    bool IsMoneyRound(int time) const;
    int GetChallengePlayCost(int time) const;

    struct TimeTask {
        std::vector<int> level; // of the wanted items; at most four
        JSON_FIELDS(TimeTask, level)
    };

    int openLevel = 0; // player level that opens it
    int groupId = 4; // group of the wanted items
    std::vector<int> productItems; // weight of each level among the products
    int productItemCount = 0; // products in one bag
    float duration = 0; // seconds of one game
    std::vector<int> starScore; // score for each star
    std::vector<MergeRewards> starRewards; // for one star, two, three …
    std::vector<int> itemScore; // score of an item, by its level
    std::vector<TimeTask> taskItems; // in order

    float addTimeDuration = 0; // extra seconds for an advert
    float addTimeDiamondDuration = 0; // and for diamonds

    float feverMergeInterval = 0; // merges at most so many seconds apart lead to fever
    float feverMergeDuration = 0; // seconds that it lasts
    float feverReduceInterval = 0; // seconds without a merge until its points fall
    float onceTimeFeverPoint = 0; // points for each such merge
    float reduceFeverPoint = 0; // points lost at each step of the fall
    float reduceInterval = 0; // seconds between the steps

    std::vector<int> productTimeCount; // items for the first, second, … quick tap on the producer
    int productInterval = 0; // seconds without a tap after which it starts over

    float freeNormalInterval = 0; // minutes between free plays
    std::vector<int> normalCost; // diamonds for the first, second, … extra time
    float freeChallengeInterval = 0; // the same in the challenge
    std::vector<int> challengeCost;
    std::vector<int> challengePlayCoinCost; // coins for the first plays of the challenge
    std::vector<int> challengePlayMoneyCost; // diamonds for those after them

    JSON_FIELDS_DERIVED(TimeMergeSettingData, QVSetting, openLevel, groupId, productItems, productItemCount,
        duration, starScore, starRewards, itemScore, taskItems, addTimeDuration, addTimeDiamondDuration,
        feverMergeInterval, feverMergeDuration, feverReduceInterval, onceTimeFeverPoint, reduceFeverPoint,
        reduceInterval, productTimeCount, productInterval, freeNormalInterval, normalCost,
        freeChallengeInterval, challengeCost, challengePlayCoinCost, challengePlayMoneyCost)
};

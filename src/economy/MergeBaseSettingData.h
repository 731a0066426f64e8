#pragma once

#include "framework/QVSetting.h"

#include <vector>

// The base numbers of the game's economy.
struct MergeBaseSettingData : QVSetting {
    static inline LoadedSetting<MergeBaseSettingData> Instance;
    static void Load();
    void OnRuntimeLoadComplete() override;

    int RefillCharges(int level) const; // that a refill item adds
    int HighestCopy(int level) const; // level of an item that a copy camera copies; -1 for none

    int DefaultMoney = 1000; // diamonds, coins and stars of a new player
    int DefaultCoin = 1000;
    int DefaultStar = 1;
    int StarToExp = 5; // experience for each star spent on furniture
    int SkipConfig = 50; // seconds of waiting that one diamond skips
    int maxRoomCount = 0; // rooms of the home
    int bubbleExistTime = 0; // not read: NewBubbleSettingData has its own
    // Chance in per cent of a bubble for a merged level 4, while the tables of NewBubbleSettingData are off.
    int bubbleInitialProbability = 0;
    int bubbleProbabilityStep = 0; // what each further level adds to it
    int canWatchBubbleCost = 0; // not read
    int OpenRateUsLevel = 0; // not read
    int OpenDailyRewardLevel = 0; // player level that opens the daily reward
    std::vector<int> refillItemConfig; // charges that a refill item adds, by its level
    std::vector<int> copyCamConfig; // highest level that a copy camera copies, by its own level
    int infiniteEnergyDuration = 0; // seconds of free energy for one item
    int magicHatDuration = 0; // seconds that a magic hat works
    int AdsReduceCD = 20; // minutes that an advert takes off a wait
    float bubbleTime = 1; // a bubble's price is its item's sell value times this
    float bubbleTimeSubGame = 0.25f; // the same in the sub games
    float canWatchBubbleCostSubGame = 128; // in the sub games, bubbles up to this price open for an advert
    float purchaseDely = 0; // not read
    std::string requestContent; // not read
    std::vector<int> ftueRoomGoldConfig; // stars for each piece of furniture of the first room
    std::vector<std::string> remoteBundle; // bundles that the home map loads in addition
    int FreeCdChance = 3; // free producer skips of a new player
    int secondConfirmValue = 100; // items worth more are sold only after a question

    JSON_FIELDS_DERIVED(MergeBaseSettingData, QVSetting, DefaultMoney, DefaultCoin, DefaultStar, StarToExp,
        SkipConfig, maxRoomCount, bubbleExistTime, bubbleInitialProbability, bubbleProbabilityStep,
        canWatchBubbleCost, OpenRateUsLevel, OpenDailyRewardLevel, refillItemConfig, copyCamConfig,
        infiniteEnergyDuration, magicHatDuration, AdsReduceCD, bubbleTime, bubbleTimeSubGame,
        canWatchBubbleCostSubGame, purchaseDely, requestContent, ftueRoomGoldConfig, remoteBundle,
        FreeCdChance, secondConfirmValue)
};

#pragma once

#include "framework/QVSetting.h"

// Whether a merge drops a bubble, and what it holds.
struct NewBubbleSettingData : QVSetting {
    static inline LoadedSetting<NewBubbleSettingData> Instance;
    static void Load();

    enum class BubbleType : int {
        MergeObject, // a copy of the merged item
        Enengy,
        Add40Item, // refill item
        CameraItem,
        InfiniteHeart
    };

    // The chance of a bubble for items up to a value.
    struct GenProbability {
        int maxValue = 0;
        int probability = 0; // per cent

        bool NeedGenBubble() const;

        JSON_FIELDS(GenProbability, maxValue, probability)
    };

    // What bubbles hold, for items up to a value.
    struct TypeProbability {
        // Weights of the kinds.
        struct ProbabilityItem {
            int itemProbability = 0;
            int add40Probability = 0;
            int heartProbability = 0;
            int cameraProbability = 0;
            int infiniteHeartProbability = 0;

            BubbleType GetBubbleType() const;

            JSON_FIELDS(ProbabilityItem, itemProbability, add40Probability, heartProbability,
                cameraProbability, infiniteHeartProbability)
        };

        int maxValue = 0;
        ProbabilityItem probability;

        JSON_FIELDS(TypeProbability, maxValue, probability)
    };

    // The tables for players up to a level.
    struct BubbleConfig {
        int levelRange = 0; // highest player level
        std::vector<GenProbability> genProbability; // by rising value; the last one covers the rest
        std::vector<TypeProbability> typeProbability;

        bool NeedGenBubble(int itemValue) const;
        BubbleType GetBubbleType(int itemValue) const;

        JSON_FIELDS(BubbleConfig, levelRange, genProbability, typeProbability)
    };

    struct BubbleConfigGroup {
        std::vector<BubbleConfig> configs; // by rising level; the last one covers the rest

        // The one for the player's level; null without any.
        const BubbleConfig* GetConfig() const;
        bool NeedGenBubble(int itemValue) const;
        BubbleType GetBubbleType(int itemValue) const;

        JSON_FIELDS(BubbleConfigGroup, configs)
    };

    struct CanGenBubbleGroup {
        std::vector<int> groups;

        bool CanGen(int group) const;

        JSON_FIELDS(CanGenBubbleGroup, groups)
    };

    int generateValueLine = 0; // lowest sell value that drops bubbles
    int openLevel = 0; // lowest player level that gets them
    int bubbleExistTime = 0; // seconds until one bursts
    int canWatchBubbleCost = 0; // bubbles of up to so many diamonds open for an advert
    BubbleConfigGroup normalUser; // players who never bought anything
    BubbleConfigGroup latePurchaseUser;
    BubbleConfigGroup earlyPurchaseUser; // bought soon after they came
    CanGenBubbleGroup canGenBubbleGroup; // chains whose merges drop bubbles

    // Both draw anew at each call. `test` is for the developer's statistics.
    bool NeedGenBubble(int itemValue, int level, bool test) const;
    BubbleType GetBubbleType(int itemValue, bool test) const;

    JSON_FIELDS_DERIVED(NewBubbleSettingData, QVSetting, generateValueLine, openLevel, bubbleExistTime,
        canWatchBubbleCost, normalUser, latePurchaseUser, earlyPurchaseUser, canGenBubbleGroup)

private:
    const BubbleConfigGroup& PlayerTables() const;
    void LogDropRate(int itemValue, int level) const;
    void LogTypeRates(int itemValue) const;
};

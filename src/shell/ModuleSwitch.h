#pragma once

#include "framework/QVSetting.h"

// Which features are on.
struct ModuleSwitch : QVSetting {
    static inline LoadedSetting<ModuleSwitch> Instance;
    static void Load();

    // One switch. Its first answer holds for the whole run.
    struct SwitchItem {
        // The remote flag "CloudSwitch" + this decides. Without a key the feature is off.
        std::string cloudKey;
        bool state = false; // when there is no such flag

        bool IsActive() const;

        JSON_FIELDS(SwitchItem, cloudKey, state)

    private:
        mutable int active = -1; // -1 while undecided
    };

    SwitchItem Ads; // not read
    SwitchItem Subscription; // not read
    SwitchItem RateUs;
    SwitchItem GoldRate;
    SwitchItem FBLogin; // not read
    SwitchItem IDFATips; // not read
    SwitchItem DailyReward;
    SwitchItem HotAirBalloon;
    SwitchItem InfiniteReward;
    SwitchItem HatLottery;
    SwitchItem BattlePass;
    SwitchItem EnergyBoost; // the board's booster mode
    SwitchItem SpContainerTask; // special container event
    SwitchItem LoopSpContainer; // not read
    SwitchItem WeeklyGift;
    SwitchItem ExtraStar;
    SwitchItem MergeRace;
    SwitchItem WeekChallenge;
    SwitchItem ThinkingAnalytics;
    SwitchItem ThinkingAnalyticsOptimize;
    SwitchItem NewBubbleGenerate; // bubbles by the tables of NewBubbleSettingData
    SwitchItem TaxCoin; // star tax
    SwitchItem Mail;
    SwitchItem Dialog; // story dialogues
    SwitchItem ManualReward; // rewards of the item collection book
    SwitchItem ContainerStore;
    SwitchItem NewValueConfig; // item values from their own tables

    JSON_FIELDS_DERIVED(ModuleSwitch, QVSetting, Ads, Subscription, RateUs, GoldRate, FBLogin, IDFATips,
        DailyReward, HotAirBalloon, InfiniteReward, HatLottery, BattlePass, EnergyBoost, SpContainerTask,
        LoopSpContainer, WeeklyGift, ExtraStar, MergeRace, WeekChallenge, ThinkingAnalytics,
        ThinkingAnalyticsOptimize, NewBubbleGenerate, TaxCoin, Mail, Dialog, ManualReward, ContainerStore,
        NewValueConfig)
};

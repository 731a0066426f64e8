/*
 * Fills the shared Instance of the listed setting types in a single call. LoadSettingData names
 * the types, LoadAll expands that list, and Load reads one type and stores the result where the
 * rest of the game finds it. The first failure ends the whole call: settings earlier in the list
 * are already replaced by then, while later ones keep what they had.
 */
#include "shell/settings/GameSettingLoader.h"

#include "board/NewBubbleSettingData.h"
#include "economy/NewInfiniteTaskSettingData.h"
#include "economy/SpContainerSettingData.h"
#include "economy/SubTaskSettingData.h"
#include "engine/core/JsonRecords.h"
#include "event_boards/TimeMergeSettingData.h"
#include "events/BattlePassSettingData.h"
#include "events/HatLotterySettingData.h"
#include "events/WeekChallengeSettingData.h"
#include "home/BuildProgressRewardSetting.h"
#include "home/RoomProjectSettingData.h"
#include "shell/settings/ABTestSettingData.h"
#include "shell/settings/ChainSettingData.h"
#include "shell/settings/DialogSettingData.h"
#include "shell/settings/DiscountSettingData.h"
#include "shell/settings/HeartConfig.h"
#include "shell/settings/HotAirBloonSettingData.h"
#include "shell/settings/InfiniteRewardSettingData.h"
#include "shell/settings/MergeBaseSettingData.h"
#include "shell/settings/MergeItemSortSettingData.h"
#include "shell/settings/MergeRaceSettingData.h"
#include "shell/settings/ModuleSwitch.h"
#include "shell/settings/ShopSettingData.h"
#include "shell/settings/SubGameSettingData.h"
#include "shell/settings/SubscriptionConfig.h"
#include "shell/settings/ThinkingAnalyticsSettingData.h"
#include "shop/EnergyGiftSettingData.h"
#include "shop/FlashSalesSettingData.h"
#include "shop/PiggyBankSettingData.h"
#include "shop/StartGiftSettingData.h"
#include "shop/WeeklyGiftSettingData.h"

namespace {
// Instance is assigned only after RuntimeLoad has returned, so a setting that fails to load keeps
// its former value.
template <class Setting> void Load()
{
    try {
        Setting::Instance = QVSetting::RuntimeLoad<Setting>();
    } catch (const Json::exception& e) {
        // The JSON error alone does not say which setting it came from, so the type's name is put
        // in front. Exceptions of other kinds pass through unchanged.
        throw std::runtime_error("The setting " + TypeName<Setting>() + ".json is broken: " + e.what());
    }
}

// The comma fold runs Load from left to right, so the order of the type list is the order of
// loading.
template <class... Settings> void LoadAll()
{
    (Load<Settings>(), ...);
}
}

void GameSettingLoader::LoadSettingData()
{
    // A setting type missing from this list is not loaded by this call, and its Instance stays as
    // it was.
    LoadAll<BattlePassSettingData, EnergyGiftSettingData, FlashSalesSettingData, HatLotterySettingData,
        NewInfiniteTaskSettingData, PiggyBankSettingData, SpContainerSettingData, StartGiftSettingData,
        SubTaskSettingData, WeekChallengeSettingData, WeeklyGiftSettingData, TimeMergeSettingData,
        BuildProgressRewardSetting, DialogSettingData, DiscountSettingData, HeartConfig,
        HotAirBloonSettingData, InfiniteRewardSettingData, MergeBaseSettingData, MergeItemSortSettingData,
        MergeRaceSettingData, ModuleSwitch, NewBubbleSettingData, RoomProjectSettingData, ShopSettingData,
        SubGameSettingData, SubscriptionConfig, ThinkingAnalyticsSettingData, ABTestSettingData,
        ChainSettingData>();
}

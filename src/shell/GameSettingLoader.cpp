#include "shell/GameSettingLoader.h"

#include "board/NewBubbleSettingData.h"
#include "economy/ChainSettingData.h"
#include "economy/HeartConfig.h"
#include "economy/InfiniteRewardSettingData.h"
#include "economy/MergeBaseSettingData.h"
#include "economy/MergeItemSortSettingData.h"
#include "economy/NewInfiniteTaskSettingData.h"
#include "economy/SpContainerSettingData.h"
#include "economy/SubTaskSettingData.h"
#include "engine/core/JsonRecords.h"
#include "event_boards/TimeMergeSettingData.h"
#include "events/BattlePassSettingData.h"
#include "events/HatLotterySettingData.h"
#include "events/HotAirBloonSettingData.h"
#include "events/MergeRaceSettingData.h"
#include "events/SubGameSettingData.h"
#include "events/WeekChallengeSettingData.h"
#include "home/BuildProgressRewardSetting.h"
#include "home/RoomProjectSettingData.h"
#include "sdk/ABTestSettingData.h"
#include "sdk/ThinkingAnalyticsSettingData.h"
#include "shell/DialogSettingData.h"
#include "shell/ModuleSwitch.h"
#include "shop/DiscountSettingData.h"
#include "shop/EnergyGiftSettingData.h"
#include "shop/FlashSalesSettingData.h"
#include "shop/PiggyBankSettingData.h"
#include "shop/ShopSettingData.h"
#include "shop/StartGiftSettingData.h"
#include "shop/SubscriptionConfig.h"
#include "shop/WeeklyGiftSettingData.h"

namespace {
template <class Setting> void Load()
{
    try {
        Setting::Instance = QVSetting::RuntimeLoad<Setting>();
    } catch (const Json::exception& e) {
        throw std::runtime_error("The setting " + TypeName<Setting>() + ".json is broken: " + e.what());
    }
}

template <class... Settings> void LoadAll()
{
    (Load<Settings>(), ...);
}
}

void GameSettingLoader::LoadSettingData()
{
    LoadAll<BattlePassSettingData, EnergyGiftSettingData, FlashSalesSettingData, HatLotterySettingData,
        NewInfiniteTaskSettingData, PiggyBankSettingData, SpContainerSettingData, StartGiftSettingData,
        SubTaskSettingData, WeekChallengeSettingData, WeeklyGiftSettingData, TimeMergeSettingData,
        BuildProgressRewardSetting, DialogSettingData, DiscountSettingData, HeartConfig,
        HotAirBloonSettingData, InfiniteRewardSettingData, MergeBaseSettingData, MergeItemSortSettingData,
        MergeRaceSettingData, ModuleSwitch, NewBubbleSettingData, RoomProjectSettingData, ShopSettingData,
        SubGameSettingData, SubscriptionConfig, ThinkingAnalyticsSettingData, ABTestSettingData,
        ChainSettingData>();
}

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
#include "event_boards/TimeMergeSettingData.h"
#include "events/SubGameSettingData.h"
#include "events/balloon/HotAirBloonSettingData.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "events/hat_lottery/HatLotterySettingData.h"
#include "events/merge_race/MergeRaceSettingData.h"
#include "events/week_challenge/WeekChallengeSettingData.h"
#include "home/BuildProgressRewardSetting.h"
#include "home/RoomProjectSettingData.h"
#include "sdk/ABTestSettingData.h"
#include "sdk/ThinkingAnalyticsSettingData.h"
#include "shell/DialogSettingData.h"
#include "shell/ModuleSwitch.h"
#include "shop/DiscountSettingData.h"
#include "shop/FlashSalesSettingData.h"
#include "shop/ShopSettingData.h"
#include "shop/gifts/EnergyGiftSettingData.h"
#include "shop/gifts/StartGiftSettingData.h"
#include "shop/gifts/WeeklyGiftSettingData.h"
#include "shop/piggy_bank/PiggyBankSettingData.h"
#include "shop/purchases/SubscriptionConfig.h"

void GameSettingLoader::LoadSettingData()
{
    BattlePassSettingData::Load();
    EnergyGiftSettingData::Load();
    FlashSalesSettingData::Load();
    HatLotterySettingData::Load();
    NewInfiniteTaskSettingData::Load();
    PiggyBankSettingData::Load();
    SpContainerSettingData::Load();
    StartGiftSettingData::Load();
    SubTaskSettingData::Load();
    WeekChallengeSettingData::Load();
    WeeklyGiftSettingData::Load();
    TimeMergeSettingData::Load();
    BuildProgressRewardSetting::Load();
    DialogSettingData::Load();
    DiscountSettingData::Load();
    HeartConfig::Load();
    HotAirBloonSettingData::Load();
    InfiniteRewardSettingData::Load();
    MergeBaseSettingData::Load();
    MergeItemSortSettingData::Load();
    MergeRaceSettingData::Load();
    ModuleSwitch::Load();
    NewBubbleSettingData::Load();
    RoomProjectSettingData::Load();
    ShopSettingData::Load();
    SubGameSettingData::Load();
    SubscriptionConfig::Load();
    ThinkingAnalyticsSettingData::Load();
    ABTestSettingData::Load();
    ChainSettingData::Load();
}

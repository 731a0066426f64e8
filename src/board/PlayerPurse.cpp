/*
 * Handles diamonds going out and resources coming in for the boards, and reports to analytics when
 * an item is used up. Payment either succeeds at once or turns into an offer in the shop, and
 * waiting time is priced by its remaining length. Resources go straight to the player's account or
 * the battle pass, and the answer tells the caller which flight to show.
 */
#include "board/PlayerPurse.h"

#include "economy/HeartManager.h"
#include "economy/MergeBaseSettingData.h"
#include "events/battle_pass/BattlePassManager.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/EnumName.h"
#include "merging/MergeDataManager.h"
#include "merging/MergeScreen.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/ShopPopManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"

#include <fmt/format.h>

using CollectType = MergeData::CollectType;
using RewardType = MergeReward::RewardType;

bool PlayerPurse::Pay(
    int diamonds, const std::string& source, const char* purchaseSource, MergeScreen& screen)
{
    if (LocalUser::Current().UseDiamond(diamonds, source)) {
        LocalUser::Current().RefreshUseDiamond(diamonds);
        return true;
    }
    // Set before the shop window may open, so that a purchase made there already finds its
    // occasion. The text tip appears only when no window came up.
    GlobalVars::PurchaseSource = purchaseSource;
    if (!ShopPopManager::PopWindow(true, false))
        screen.ShowTextTips(LocalizationManager::GetLocalizationStr("UIShopView_NoDiamondTip"));
    PiggyBankManager::ResetPopFull();
    return false;
}

int PlayerPurse::TimePrice(Ticks end)
{
    // At least one second per diamond, which keeps the division below from dividing by zero.
    const Ticks perDiamond = std::max(MergeBaseSettingData::Instance->SkipConfig, 1) * TicksPerSecond;
    const Ticks remaining = std::max<Ticks>(end - Clock::UtcNow(), 0);
    // Rounds up: at 60 seconds per diamond, 60 seconds left cost 1 and 61 cost 2. A time already
    // past costs 0.
    return static_cast<int>((remaining + perDiamond - 1) / perDiamond);
}

std::optional<RewardType> PlayerPurse::Credit(const MergeData::CollectItem& resource, int itemLevel)
{
    QuillvanePlugin::GA.LogEvent(fmt::format("ResourceItem:Use:{}:{}", EnumName(resource.type), itemLevel));
    LocalUser& user = LocalUser::Current();
    switch (resource.type) {
    case CollectType::Coin:
        user.AddCoin(resource.count, "CollectItem", false);
        return RewardType::Coin;
    case CollectType::Diamond:
        user.AddMoney(resource.count, "CollectItem");
        return RewardType::Diamond;
    case CollectType::Exp:
        user.AddMergeExp(resource.count, "CollectItem", false);
        return RewardType::Exp;
    case CollectType::Energy:
        HeartManager::AddHeart(resource.count, "EnergyItem", false);
        return RewardType::Heart;
    case CollectType::Star:
        user.AddStar(resource.count, "CollectItem", false);
        return RewardType::Star;
    // Leaves the switch for the battle pass code below. A new CollectType needs its own case, or
    // it would be credited there as pass experience.
    case CollectType::BP:
        break;
    }
    auto* pass = BattlePassManager::Instance();
    if (!pass || pass->FinishPass())
        return std::nullopt;
    pass->OnGetExp(resource.count);
    // Asked again because the experience just added may have finished the pass. An empty answer
    // therefore does not prove that nothing was credited.
    return pass->FinishPass() ? std::nullopt : std::optional(RewardType::BP);
}

void PlayerPurse::ReportUsedUp(const BoardItem& item)
{
    const auto& items = *MergeDataManager::Instance();
    // Producers are tested first, so an item with a container config is never reported as a gift.
    // Firebase event names allow no colon, hence the underscore in the second name.
    if (items.GetContainerConfig(item.groupId, item.mergeLevel)) {
        const std::string name = items.GetItemNickName(item.groupId);
        QuillvanePlugin::GA.LogEvent("ContainerCD:" + name);
        QuillvanePlugin::Firebase.LogEvent("ContainerCD_" + name);
    } else if (items.GetGroupMaxLevel(item.groupId) > 0)
        QuillvanePlugin::GA.LogEvent("ExplodeGiftID:" + std::to_string(item.Id()));
}

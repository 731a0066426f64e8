// What belongs to each product, whoever has bought it and when.

#include "common_ui/MapPopManager.h"
#include "economy/GameRewardManager.h"
#include "economy/InfiniteRewardManager.h"
#include "engine/core/Guard.h"
#include "events/battle_pass/BattlePassManager.h"
#include "framework/MessageCenter.h"
#include "home/HudManager.h"
#include "shell/MessageName.h"
#include "shop/ShopManager.h"
#include "shop/gifts/EnergyGiftManager.h"
#include "shop/gifts/EnergyGiftSettingData.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/StartGiftSettingData.h"
#include "shop/gifts/WeeklyGiftManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/piggy_bank/PiggyBankSettingData.h"
#include "shop/purchases/PurchaseSetting.h"
#include "shop/purchases/SubscribeManager.h"
#include "ui/StateUI.h"

#include <optional>

namespace {
using Gives = std::vector<MergeReward>;
using enum MergeReward::RewardType;

struct Goods {
    Gives gives; // none for what is more than rewards: then onSold gives it
    std::function<void(const PurchaseOrder&)> onSold = [](const PurchaseOrder&) {}; // counts the sale
    Ticks offerEnd = 0; // of the season or piggy bank that it is sold for now
};
using MaybeGoods = std::optional<Goods>; // nothing for other products

MergeReward Amount(MergeReward::RewardType type, int count)
{
    return { .type = type, .count = count };
}

Goods OfPackage(const ShopSettingData::PackageItem& package)
{
    return { package.contents.mergeRewards, [&package](const PurchaseOrder&) { package.CountPurchase(); } };
}

MaybeGoods OfShop(int code)
{
    const ShopSettingData& shop = *ShopSettingData::Instance;
    for (const auto& row : shop.DiamondItems)
        if (row.purchaseCode == code)
            return Goods { { Amount(Diamond, row.diamondCount) } };
    for (const auto& package : shop.PackageItems)
        if (package.purchaseCode == code)
            return OfPackage(package);
    return shop.noviceGiftItem.purchaseCode == code ? OfPackage(shop.noviceGiftItem) : MaybeGoods {};
}

MaybeGoods OfPiggyBank(int code)
{
    PiggyBankManager* bank = PiggyBankManager::Instance();
    if (!bank || PiggyBankSettingData::Instance->LevelOf(code) < 0)
        return {};
    return Goods { { Amount(Diamond, bank->DiamondsOf(code)) },
        [bank, code](const PurchaseOrder& order) { bank->OnSold(code, order); }, bank->EndOf(code) };
}

MaybeGoods OfGifts(int code)
{
    const StartGiftSettingData& starter = *StartGiftSettingData::Instance;
    if (starter.purchaseId == code)
        return Goods { starter.rewards.mergeRewards,
            [](const PurchaseOrder&) { StartGiftManager::OnSold(); } };
    if (EnergyGiftSettingData::Instance->purchaseId == code)
        return Goods { EnergyGiftManager::Goods(),
            [](const PurchaseOrder&) { EnergyGiftManager::OnSold(); } };
    for (const auto& gift : WeeklyGiftSettingData::Instance->configs)
        if (gift.purchaseId == code)
            return Goods { gift.rewards.mergeRewards,
                [code](const PurchaseOrder&) { WeeklyGiftManager::Instance()->OnSold(code); } };
    return {};
}

MaybeGoods OfBattlePass(int code)
{
    if (code != BattlePassManager::PurchaseCode || !BattlePassManager::Instance())
        return {};
    return Goods { BattlePassManager::TicketGoods(),
        [](const PurchaseOrder& order) { BattlePassManager::Instance()->OnSold(order); },
        BattlePassManager::SeasonEnd() };
}

MaybeGoods OfInfiniteReward(int code)
{
    const Gives gives = InfiniteRewardManager::GoodsOf(code);
    if (gives.empty())
        return {};
    return Goods { gives, [code](const PurchaseOrder&) {
                      if (auto* ladder = InfiniteRewardManager::Instance())
                          ladder->OnSold(code);
                  } };
}

MaybeGoods OfSubscription(int code)
{
    if (code != SubscribeManager::SubscribePayIndex)
        return {};
    return Goods { {}, [](const PurchaseOrder&) { SubscribeManager::OnSold(); } };
}

// Nothing for a product that the game does not know, or no more. One that is only gone from the list is known
// by its order.
MaybeGoods FindGoods(const PurchaseOrder& order)
{
    constexpr int Codes = 100; // the cheaper variants have theirs above
    const auto* product = PurchaseSetting::Instance->GetPurchaseItem(order.purchaseId);
    const int code = product ? product->code : order.purchaseCode;
    if (code == 0)
        return {};
    for (const auto find : { OfShop, OfPiggyBank, OfGifts, OfBattlePass, OfInfiniteReward, OfSubscription })
        if (MaybeGoods found = find(code % Codes))
            return found;
    return {};
}

// He may need them before he is free to be shown them.
void TellOfLateGoods()
{
    HudManager::RefreshStaticData();
    MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH);
    if (!MapPopManager::IsFree())
        GameRewardManager::RefreshCounters();
}
}

void ShopManager::OnRefillOrder(PurchaseOrder& order)
{
    const MaybeGoods goods = FindGoods(order);
    if (!goods)
        return;
    order.gives = goods->gives;
    if (order.offerEnd == 0) // the store doesn't know it, but the player's other saves will ask
        order.offerEnd = goods->offerEnd;
}

// One reward that fails takes none of the others with it.
bool ShopManager::Give(const PurchaseOrder& order)
{
    const MaybeGoods goods = FindGoods(order);
    if (order.gives.empty() && !goods)
        return false;
    const std::string& source = order.isSupplement ? order.purchaseSource : order.rewardSource;
    for (const MergeReward& reward : order.gives)
        Guarded("A reward of " + order.purchaseId, [&] { reward.Accept(source); });
    if (goods)
        Guarded("The sale of " + order.purchaseId, [&] { goods->onSold(order); });
    if (order.isSupplement)
        Guarded("What shows late goods", TellOfLateGoods);
    return true;
}

// Another purchase may have shown it with its own goods, or ended the batch without showing any.
void ShopManager::OnSupplement()
{
    auto& rewards = *GameRewardManager::Instance();
    if (!rewards.HasReward())
        GameRewardManager::RefreshCounters();
    else if (rewards.Flow() != GameRewardManager::RewardFlow::PlayAnimation)
        rewards.Show(WindowMode::Pop);
}

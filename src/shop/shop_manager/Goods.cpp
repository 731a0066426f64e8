// What belongs to each product, whoever has bought it and when.

#include "economy/GameRewardManager.h"
#include "engine/core/Guard.h"
#include "events/battle_pass/BattlePassManager.h"
#include "framework/DB.h"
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
#include "ui/UIWindow.h"

#include <algorithm>

namespace {
using Gives = std::vector<MergeReward>;
using enum MergeReward::RewardType;

struct Goods {
    Gives gives;
    std::function<void(const PurchaseOrder&)> onSold = [](const PurchaseOrder&) {}; // counts the sale
};

MergeReward Amount(MergeReward::RewardType type, int count)
{
    return { .type = type, .count = count };
}

int DiamondsIn(const Gives& gives)
{
    int diamonds = 0;
    for (const MergeReward& reward : gives)
        diamonds += reward.type == Diamond ? reward.count : 0;
    return diamonds;
}

Goods OfPackage(const ShopSettingData::PackageItem& package)
{
    return { package.contents.mergeRewards, [&package](const PurchaseOrder&) {
                DB::SetInt("BuyCount" + package.localizationKey, package.GetBuyCount() + 1);
            } };
}

Goods OfShop(int code)
{
    const ShopSettingData& shop = *ShopSettingData::Instance;
    for (const auto& row : shop.DiamondItems)
        if (row.purchaseCode == code)
            return { { Amount(Diamond, row.diamondCount) } };
    for (const auto& package : shop.PackageItems)
        if (package.purchaseCode == code)
            return OfPackage(package);
    return shop.noviceGiftItem.purchaseCode == code ? OfPackage(shop.noviceGiftItem) : Goods {};
}

Goods OfPiggyBank(int code)
{
    PiggyBankManager* bank = PiggyBankManager::Instance();
    const auto& levels = PiggyBankSettingData::Instance->levelConfig;
    if (!bank || !std::ranges::count(levels, code, &PiggyBankSettingData::PiggyBankLevel::purchaseCode))
        return {};
    return { { Amount(Diamond, bank->DiamondsOf(code)) },
        [bank, code](const PurchaseOrder& order) { bank->OnSold(code, DiamondsIn(order.gives)); } };
}

Goods OfGifts(int code)
{
    const StartGiftSettingData& starter = *StartGiftSettingData::Instance;
    if (starter.purchaseId == code)
        return { starter.rewards.mergeRewards, [](const PurchaseOrder&) { StartGiftManager::OnSold(); } };
    if (EnergyGiftSettingData::Instance->purchaseId == code)
        return { EnergyGiftManager::Goods(), [](const PurchaseOrder&) { EnergyGiftManager::OnSold(); } };
    for (const auto& gift : WeeklyGiftSettingData::Instance->configs)
        if (gift.purchaseId == code)
            return { gift.rewards.mergeRewards,
                [code](const PurchaseOrder&) { WeeklyGiftManager::Instance()->OnSold(code); } };
    return {};
}

Goods OfBattlePass(int code)
{
    if (code != BattlePassManager::PurchaseCode || !BattlePassManager::Instance())
        return {};
    return { BattlePassManager::TicketGoods(),
        [](const PurchaseOrder&) { BattlePassManager::Instance()->OnSold(); } };
}

// Empty for a product that the game does not know, or no more.
Goods FindGoods(const std::string& purchaseId)
{
    constexpr int Codes = 100; // the cheaper variants have theirs above
    const auto* product = PurchaseSetting::Instance->GetPurchaseItem(purchaseId);
    if (!product)
        return {};
    for (const auto find : { OfShop, OfPiggyBank, OfGifts, OfBattlePass })
        if (Goods found = find(product->code % Codes); !found.gives.empty())
            return found;
    return {};
}
}

void ShopManager::OnRefillOrder(PurchaseOrder& order)
{
    order.gives = FindGoods(order.purchaseId).gives;
}

// One reward that fails takes none of the others with it.
bool ShopManager::Give(const PurchaseOrder& order)
{
    if (order.gives.empty())
        return false;
    const std::string& source = order.isSupplement ? order.purchaseSource : order.rewardSource;
    for (const MergeReward& reward : order.gives)
        Guarded("A reward of " + order.purchaseId, [&] { reward.Accept(source); });
    Guarded("The sale of " + order.purchaseId, [&] { FindGoods(order.purchaseId).onSold(order); });
    return true;
}

void ShopManager::OnSupplement(const PurchaseOrder&)
{
    HudManager::RefreshStaticData();
    MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH);
    if (GameRewardManager::Instance()->HasReward())
        GameRewardManager::Instance()->Show(WindowMode::Pop);
}

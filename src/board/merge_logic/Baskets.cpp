/*
 * Looks after baskets, which are board items that hold several producers of one chain and show one
 * of them at a time. A basket's contents live in userMergeData->containerBag, found through the
 * item's containerBagGroupId, and curSelectIndex says which producer is shown. Producers are
 * gathered from board and bag into a basket, merged there, chosen or put back on the board, and
 * they recharge while inside. The rest hands out baskets and removes or replaces items of whole
 * groups.
 */
#include "board/MergeLogic.h"
#include "economy/GameRewardManager.h"
#include "economy/ItemChains.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"

#include <algorithm>

MergeLogic::ItemPtr MergeLogic::ProducerOf(const ItemPtr& item) const
{
    // Items other than baskets, and null, are returned as they are, so callers can treat a
    // producer and a basket alike. A basket without stored contents gives null.
    if (!item || item->GetMergeItemType() != UserMergeData::MergeItemType::ContainerBag)
        return item;
    auto* basket = userMergeData->GetContainerBag(item->containerBagGroupId);
    return basket ? basket->GetItem() : nullptr;
}

bool MergeLogic::HasBasketPartner(const Item& item) const
{
    // A basket looks for items of its chain, and any other item looks for a basket of its own
    // chain. Only the board is searched, and locked items of the chain count too.
    if (item.GetMergeItemType() == UserMergeData::MergeItemType::ContainerBag)
        return !GetItemPosByGroup(item.containerBagGroupId, false).empty();
    return std::ranges::any_of(userMergeData->mergeItems.Values(),
        [&item](const ItemPtr& other) { return other && other->containerBagGroupId == item.groupId; });
}

int MergeLogic::GoesInto(const Item& basket) const
{
    // Uses the highest level of the chain that the player has merged. If levels up to 4 are merged
    // and 5 has only been seen, the result is the id of level 4.
    return MergeDataManager::GetMergeId(
        basket.containerBagGroupId, GetMaxInfoLevel(basket.containerBagGroupId));
}

bool MergeLogic::IsRetired(int group) const
{
    const auto* chains = ItemChains::InForce();
    // Without chains in force, no group counts as retired.
    return chains && chains->IsDisusedItem(group);
}

void MergeLogic::SelectBasketItem(int group, int index)
{
    auto* basket = userMergeData->GetContainerBag(group);
    // Choosing the producer already shown is ignored, so the change animation doesn't play for
    // nothing.
    if (!basket || index == basket->curSelectIndex || index < 0
        || index >= static_cast<int>(basket->mergeItemList.size()))
        return;
    const Item& producer = *basket->mergeItemList[index];
    // A producer without a container entry for its level can't be shown.
    if (!MergeDataManager::Instance()->GetContainerConfig(producer.groupId, producer.mergeLevel))
        return;
    basket->curSelectIndex = index;
    // Plays at the selected cell, so this relies on the basket being selected when its producer is
    // changed.
    mergeView->PlayChangeContainerBagItem(SelectPos());
}

void MergeLogic::PopOutBasketItem(int group, int index)
{
    auto* basket = userMergeData->GetContainerBag(group);
    if (!basket || index < 0 || index >= static_cast<int>(basket->mergeItemList.size()))
        return;
    const Position basketCell = userMergeData->mergeItems.FindFirst(
        [group](const ItemPtr& item) { return item && item->containerBagGroupId == group; });
    const Position free = GetNearestEmptyPos(basketCell);
    // The free cell is found before the list is touched; with a full board the producer simply
    // stays in the basket.
    if (!free.IsAvailable())
        return;

    const ItemPtr producer = basket->mergeItemList[index];
    // Erasing shifts later producers down by one. If number 2 is shown and number 0 is taken out,
    // the shown one becomes number 1 and curSelectIndex has to follow.
    basket->mergeItemList.erase(basket->mergeItemList.begin() + index);
    // The basket goes on showing the same producer.
    if (index < basket->curSelectIndex)
        --basket->curSelectIndex;
    SetMergeItem(free, producer, false);

    mergeView->RefreshItem(SelectPos());
    mergeView->RefreshItem(free);
    mergeScreen->RefreshBasketBoard();
    QuillvanePlugin::GA.LogEvent("ContainerBasket:ThrowOut");
}

void MergeLogic::OneClickMergeAllBagItem(Position cell)
{
    const ItemPtr item = GetAreaItem(cell);
    auto* basket = item ? userMergeData->GetContainerBag(item->containerBagGroupId) : nullptr;
    if (!basket)
        return;
    const std::vector<HandedIn> gathered = FindProducers(basket->bagGroupId);
    if (gathered.empty())
        return;
    std::vector<int> icons;
    // Icons and contents are read now, because TakeItems empties the cells and the flights further
    // down still need the icons.
    for (const HandedIn& producer : gathered) {
        const ItemPtr taken = GetMergeItem(producer.cell, producer.fromBag);
        icons.push_back(taken->Id());
        basket->AddMergeItem(*taken);
    }
    TakeItems(gathered);
    ShowTaken(gathered);
    // FindProducers lists the board before the bag, so the last entry shows whether anything came
    // from the bag at all.
    if (gathered.back().fromBag)
        mergeScreen->OnPushToBag();
    const bool hasMerged = basket->AutoMerge();

    // The board's producers come first; the basket answers when the last of them has landed.
    const auto fromBoard = std::ranges::count(gathered, false, &HandedIn::fromBag);
    // With 2 producers from the board and 3 from the bag, last is 1, the second one from the
    // board. With none from the board and 3 from the bag, it is 2.
    const std::size_t last = (fromBoard > 0 ? fromBoard : gathered.size()) - 1;
    for (std::size_t i = 0; i < gathered.size(); ++i) {
        Action onLanded;
        if (i == last)
            onLanded = [this, cell, hasMerged] {
                // The basket was merged above but is redrawn only now, so that its look changes
                // when the producers arrive.
                mergeView->RefreshItem(cell);
                if (hasMerged)
                    mergeView->PlayBlockEffect(cell, "Effect_Container_Merge", true, false, nullptr);
                mergeView->PlayBlockAnimation(cell, "Ani_ContainerClick");
            };
        mergeScreen->FlyToBasket(icons[i], gathered[i].cell, gathered[i].fromBag, cell, onLanded);
    }
}

// Locked ones stay where they are.
std::vector<MergeLogic::HandedIn> MergeLogic::FindProducers(int group) const
{
    std::vector<HandedIn> found;
    // Board first, then bag: OneClickMergeAllBagItem counts on this order.
    for (const bool fromBag : { false, true })
        for (const Position cell : GetItemPosByGroup(group, fromBag))
            if (GetMergeItem(cell, fromBag)->IsFree())
                found.push_back({ 0, cell, fromBag });
    return found;
}

void MergeLogic::SendContainerBasket()
{
    constexpr int StarterBaskets = 6;
    GlobalVars::SetGotBasketUser();
    MergeReward::Item(MergeDataManager::GetMergeId(ItemGroup::Basket, 0), StarterBaskets)
        .Accept("ContainerBasket");
    GameRewardManager::Instance()->Finished();
    if (IsPlaying())
        mergeScreen->RefreshGiftBtn();
}

void MergeLogic::ResetContainerBasket()
{
    // The flag is set before the work, so further calls do nothing while it stays set.
    if (GlobalVars::ResetContainerBagPerDay())
        return;
    GlobalVars::SetResetContainerBagPerDay(true);
    for (UserMergeData::ContainerBag& basket : userMergeData->containerBag) {
        const auto charged = std::ranges::find_if(
            basket.mergeItemList, [](const ItemPtr& producer) { return producer->HasCharge(); });
        // With charges in producers 1 and 3 and number 3 shown, the basket switches to 1. A basket
        // that shows its first producer is left alone, and so is one in which nothing is charged.
        if (basket.curSelectIndex != 0 && charged != basket.mergeItemList.end())
            basket.curSelectIndex = static_cast<int>(charged - basket.mergeItemList.begin());
    }
    mergeView->RefreshArea();
}

void MergeLogic::RemoveGroupItem(int group)
{
    // Replacements keep their level up to the highest one that the consolation group has: with a
    // maximum of 5, level 3 stays 3 and level 7 becomes 5.
    const int maxLevel = MergeDataManager::Instance()->GetGroupMaxLevel(ItemGroup::Consolation);
    for (const Position cell : BoardCells)
        for (const bool inBag : { true, false })
            if (const ItemPtr item = GetMergeItem(cell, inBag); item && item->groupId == group)
                SetMergeItem(cell, ItemGroup::Consolation, std::min(item->mergeLevel, maxLevel), inBag);
    // Rewards still waiting are converted by the same rule; otherwise the removed group would come
    // back when they are claimed.
    for (UserMergeData::RewardItem& reward : userMergeData->rewardItems)
        if (const auto [rewardGroup, level] = MergeDataManager::ParseMergeId(reward.mergeId);
            rewardGroup == group)
            reward = { MergeDataManager::GetMergeId(ItemGroup::Consolation, std::min(level, maxLevel)), {} };
    mergeView->RefreshArea();
    mergeView->RefreshBag();
}

void MergeLogic::ClearBattlePassItem()
{
    for (const Position cell : BoardCells)
        for (const bool inBag : { false, true }) {
            const ItemPtr item = GetMergeItem(cell, inBag);
            if (!item || item->groupId != ItemGroup::BattlePass)
                continue;
            SetMergeItem(cell, nullptr, inBag);
            if (inBag)
                mergeView->RefreshBag(cell);
            else
                mergeView->RefreshItem(cell);
        }
    // Waiting rewards go too, so that none of these items reaches the board later.
    std::erase_if(userMergeData->rewardItems, [](const UserMergeData::RewardItem& reward) {
        return ItemGroup::Of(reward.mergeId) == ItemGroup::BattlePass;
    });
    if (IsPlaying())
        mergeView->RefreshRewardItems();
}

// All producers in a basket recharge; the basket shows the time of the one that it shows.
void MergeLogic::TickBasket(Position cell, const Item& item)
{
    auto* basket = userMergeData->GetContainerBag(item.containerBagGroupId);
    if (!basket)
        return;
    for (int i = 0; i < static_cast<int>(basket->mergeItemList.size()); ++i) {
        // A reference, so the recharge changes the stored producer itself and not a copy.
        Item& producer = *basket->mergeItemList[i];
        if (!MergeDataManager::Instance()->GetContainerConfig(producer.groupId, producer.mergeLevel))
            continue;
        LimitTimers(producer);
        const Ticks remaining = RefillParts(cell, producer);
        if (i == basket->curSelectIndex)
            mergeView->UpdateBlockCd(cell, remaining, 0);
    }
}

/*
 * Applies the special items that are dropped on a target or tapped twice. ProcessSpecialItem hands
 * the call to the one handler for the kind; a handler checks its target first and returns false
 * before it changes anything, then uses up the special item and alters the board. UseItem reaches
 * the same path by a double tap, without a separate target. MarkForBooster asks CanCopy just as
 * the copying does, so the marks shown during a drag agree with what a drop will do.
 */
#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "economy/MergeBaseSettingData.h"
#include "economy/NewChainManager.h"
#include "framework/GameAudioManager.h"
#include "framework/tools/EnumName.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/Edition.h"

#include <algorithm>
#include <cmath>

using Kind = MergeData::SpecialGameItem;
using ItemType = UserMergeData::MergeItemType;

namespace {
bool CanCopyGroup(int group)
{
    // Two rules: normally GameUtils decides which groups can be copied. With the edition switch on
    // and a chain manager present, a group can be copied unless it is among the user's chains.
    const auto* chains = NewChainManager::Instance();
    if (!Edition::CopiesAllButOwnChains() || !chains)
        return GameUtils::CanCopyCamItem(group);
    return std::ranges::find(chains->userData.userChains, group, &NewChainManager::UserChain::groupId)
        == chains->userData.userChains.end();
}

// Whether a copy camera of a level copies the item.
bool CanCopy(const UserMergeData::MergeItem& item, int cameraLevel)
{
    // Gifts, collectables and special items are left out whatever their level. For the rest, the
    // camera's level sets the highest item level it copies, that level included.
    const auto& items = *MergeDataManager::Instance();
    return CanCopyGroup(item.groupId) && !items.GetGiftConfig(item.groupId, item.mergeLevel)
        && !items.GetCollectConfig(item.groupId, item.mergeLevel)
        && !items.GetSpecialConfig(item.groupId, item.mergeLevel)
        && item.mergeLevel <= MergeBaseSettingData::Instance->HighestCopy(cameraLevel);
}
}

bool MergeLogic::ProcessSpecialItem(Position item, Position target, Kind kind, int level)
{
    // The kinds exclude each other, so at most one handler runs. A kind without a handler here, or
    // a refusal, gives false, and nothing is logged.
    const bool isUsed = (kind == Kind::Refill && ProcessRefill(item, target, level))
        || (kind == Kind::Scissor && ProcessScissor(item, target))
        || (kind == Kind::CopyCam && ProcessCopyCam(item, target, level))
        || (kind == Kind::InfiniteHeart && ProcessInfiniteHeart(item));
    // The logged value is two to the power of the level: a level 3 item counts as 8.
    if (isUsed)
        QuillvanePlugin::GA.LogEvent("SpecialItem:Use:" + EnumName(kind), std::ldexp(1, level));
    return isUsed;
}

bool MergeLogic::ProcessRefill(Position item, Position target, int level)
{
    const ItemPtr producer = ProducerAt(target);
    // A setting below 1 refuses the use, so the item isn't spent for nothing.
    const int charges = MergeBaseSettingData::Instance->RefillCharges(level);
    if (!producer || !producer->IsRefillable() || charges < 1)
        return false;
    // These charges go to refillProducts, apart from the normal charge, so they aren't held to the
    // producer's usual limit and are handed out first.
    producer->FillContainerByItem(charges);
    RemoveAreaItem(item);
    mergeView->RefreshItem(item);
    // The target is redrawn by the callback handed to the effect, not right here.
    mergeView->PlayBlockEffect(
        target, "Effect_AddMergeAfter", true, false, [this, target] { mergeView->RefreshItem(target); });
    GameAudioManager::PlaySound("sound_useadd");
    return true;
}

bool MergeLogic::ProcessScissor(Position item, Position target)
{
    const ItemPtr cut = GetMergeItem(target);
    if (!cut || !cut->IsDivisible())
        return false;
    // Removed before a free cell is looked for: its own cell is then empty, so a full board still
    // has room for the second half.
    RemoveMergeItem(item);
    mergeView->RefreshItem(item);
    // Found while the target is still occupied, so the two halves can't be given the same cell.
    const Position free = GetNearestEmptyPos(target);
    RemoveMergeItem(target);
    // A level 4 item becomes two of level 3. The pointer in cut keeps the old item readable after
    // it has left its cell.
    AddMergeItem(free, cut->groupId, cut->mergeLevel - 1);
    AddMergeItem(target, cut->groupId, cut->mergeLevel - 1);
    // Just the half on the target goes through AddExtras; the other keeps what AddMergeItem gave
    // it.
    if (cut->groupId == ItemGroup::LevelGift)
        AddExtras(*cut, cut->mergeLevel, GetMergeItem(target)->products);
    mergeView->RefreshItem(target);
    mergeView->RefreshProduce(target, free, nullptr);
    GameAudioManager::PlaySound("sound_usekscissors");
    return true;
}

bool MergeLogic::ProcessCopyCam(Position item, Position target, int level)
{
    const ItemPtr copied = GetMergeItem(target);
    // A basket is refused before CanCopy is asked.
    if (!copied || copied->GetMergeItemType() == ItemType::ContainerBag || !CanCopy(*copied, level))
        return false;
    // As with the scissors, this frees the camera's own cell for the copy.
    RemoveMergeItem(item);
    mergeView->RefreshItem(item);
    const Position free = GetNearestEmptyPos(target);
    // The copy is made from group and level alone; the charge, cooldowns and locks of the copied
    // item aren't passed on.
    AddMergeItem(free, copied->groupId, copied->mergeLevel);
    mergeView->RefreshItem(target);
    mergeView->RefreshProduce(target, free, nullptr);
    mergeView->PlayBlockEffect(target, "Effect_CopyCamera_Collect", true, false, nullptr);
    GameAudioManager::PlaySound("sound_useduplicate");
    return true;
}

bool MergeLogic::ProcessInfiniteHeart(Position item)
{
    // Without this check, energy could start though no item was used up.
    if (!GetMergeItem(item))
        return false;
    RemoveMergeItem(item);
    mergeView->RefreshItem(item);
    mergeView->PlayEffect("Effect_infinity_energy_3", item, OneVec, 0);
    HeartManager::StartInfiniteEnergy();
    return true;
}

// Free energy takes a quick second tap.
bool MergeLogic::UseItem(Position cell, const Item& item)
{
    // The base class goes first, and what it has handled isn't used a second time here.
    if (MergeBoard::UseItem(cell, item))
        return true;
    const auto* special = MergeDataManager::Instance()->GetSpecialConfig(item.groupId, item.mergeLevel);
    // The level must have reached unlockLevel. The cell is passed as item and target alike, since
    // the handler for this kind takes no target.
    if (!IsDoubleClick() || !special || special->item != Kind::InfiniteHeart
        || item.mergeLevel < special->unlockLevel
        || !ProcessSpecialItem(cell, cell, Kind::InfiniteHeart, item.mergeLevel))
        return false;
    // The item has just left this cell, so the selection frame must go as well.
    SetSelectPos(Position::UnAvailablePos);
    return true;
}

void MergeLogic::MarkForBooster(Position cell, const Item& item, Kind kind, const Item& dragged)
{
    MergeBoard::MarkForBooster(cell, item, kind, dragged);
    const bool isBasket = item.GetMergeItemType() == ItemType::ContainerBag;
    // Adds the copy camera's marks to those of the base class. Baskets, running bubbles and items
    // with the id of the dragged one are left as the base class marked them.
    if (kind == Kind::CopyCam && item.Id() != dragged.Id() && !isBasket && !item.IsRunningBubble())
        MarkOrDim(cell, CanCopy(item, dragged.mergeLevel), "Effect_CopyCamera", false);
}

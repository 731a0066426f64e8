#include "board/GameUtils.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "economy/MergeBaseSettingData.h"
#include "economy/NewChainManager.h"
#include "framework/GameAudioManager.h"
#include "framework/tools/EnumName.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/Edition.h"

#include <algorithm>
#include <cmath>

using Kind = MergeData::SpecialGameItem;
using ItemType = UserMergeData::MergeItemType;

namespace {
bool CanCopyGroup(int group)
{
    const auto* chains = NewChainManager::Instance();
    if (!Edition::CopiesAllButOwnChains() || !chains)
        return GameUtils::CanCopyCamItem(group);
    return std::ranges::find(chains->userData.userChains, group, &NewChainManager::UserChain::groupId)
        == chains->userData.userChains.end();
}

// Whether a copy camera of a level copies the item.
bool CanCopy(const UserMergeData::MergeItem& item, int cameraLevel)
{
    const auto& items = *MergeDataManager::Instance();
    return CanCopyGroup(item.groupId) && !items.GetGiftConfig(item.groupId, item.mergeLevel)
        && !items.GetCollectConfig(item.groupId, item.mergeLevel)
        && !items.GetSpecialConfig(item.groupId, item.mergeLevel)
        && item.mergeLevel <= MergeBaseSettingData::Instance->HighestCopy(cameraLevel);
}

bool IsRefillable(const UserMergeData::MergeItem& item)
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel);
    return config && config->times > 0 && config->overType == MergeData::ContainerItem::OverType::CD;
}
}

bool MergeLogic::ProcessSpecialItem(Position item, Position target, Kind kind, int level)
{
    const bool isUsed = (kind == Kind::Refill && ProcessRefill(item, target, level))
        || (kind == Kind::Scissor && ProcessScissor(item, target))
        || (kind == Kind::CopyCam && ProcessCopyCam(item, target, level))
        || (kind == Kind::InfiniteHeart && ProcessInfiniteHeart(item));
    if (isUsed)
        QuillvanePlugin::GA.LogEvent("SpecialItem:Use:" + EnumName(kind), std::ldexp(1, level));
    return isUsed;
}

// The producer that a refill item charges: in a basket, the one that it shows.
MergeLogic::ItemPtr MergeLogic::RefillTarget(const ItemPtr& target) const
{
    if (target->GetMergeItemType() != ItemType::ContainerBag)
        return target;
    auto* basket = userMergeData->GetContainerBag(target->containerBagGroupId);
    const ItemPtr producer = basket ? basket->GetItem() : nullptr;
    return producer ? producer : target;
}

bool MergeLogic::ProcessRefill(Position item, Position target, int level)
{
    const ItemPtr targetItem = GetMergeItem(target);
    const ItemPtr producer = targetItem ? RefillTarget(targetItem) : nullptr;
    const int charges = MergeBaseSettingData::Instance->RefillCharges(level);
    if (!producer || !IsRefillable(*producer) || charges < 1)
        return false;
    producer->FillContainerByItem(charges);
    RemoveAreaItem(item);
    mergeView->RefreshItem(item);
    mergeView->PlayBlockEffect(
        target, "Effect_AddMergeAfter", true, false, [this, target] { mergeView->RefreshItem(target); });
    GameAudioManager::PlaySound("sound_useadd");
    return true;
}

bool MergeLogic::ProcessScissor(Position item, Position target)
{
    const ItemPtr cut = GetMergeItem(target);
    if (!cut || cut->mergeLevel < 1)
        return false;
    RemoveMergeItem(item);
    mergeView->RefreshItem(item);
    const Position free = GetNearestEmptyPos(target);
    RemoveMergeItem(target);
    AddMergeItem(free, cut->groupId, cut->mergeLevel - 1);
    AddMergeItem(target, cut->groupId, cut->mergeLevel - 1);
    mergeView->RefreshItem(target);
    mergeView->RefreshProduce(target, free, nullptr);
    GameAudioManager::PlaySound("sound_usekscissors");
    return true;
}

bool MergeLogic::ProcessCopyCam(Position item, Position target, int level)
{
    const ItemPtr copied = GetMergeItem(target);
    if (!copied || copied->GetMergeItemType() == ItemType::ContainerBag || !CanCopy(*copied, level))
        return false;
    RemoveMergeItem(item);
    mergeView->RefreshItem(item);
    const Position free = GetNearestEmptyPos(target);
    AddMergeItem(free, copied->groupId, copied->mergeLevel);
    mergeView->RefreshItem(target);
    mergeView->RefreshProduce(target, free, nullptr);
    mergeView->PlayBlockEffect(target, "Effect_CopyCamera_Collect", true, false, nullptr);
    GameAudioManager::PlaySound("sound_useduplicate");
    return true;
}

bool MergeLogic::ProcessInfiniteHeart(Position item)
{
    if (!GetMergeItem(item))
        return false;
    RemoveMergeItem(item);
    mergeView->RefreshItem(item);
    mergeView->PlayEffect("Effect_infinity_energy_3", item, OneVec, 0);
    HeartManager::StartInfiniteEnergy();
    return true;
}

void MergeLogic::OnDragBoosterStart(Kind kind)
{
    if (isBagOpen || playingBoosterEffect)
        return;
    playingBoosterEffect = true;
    const ItemPtr dragged = GetAreaItem(touchBeginPos);
    if (!dragged || (kind != Kind::Refill && kind != Kind::Scissor && kind != Kind::CopyCam))
        return;
    if (kind != Kind::Refill)
        GameAudioManager::PlaySound("sound_pickscissors");
    for (const Position cell : BoardCells) {
        const ItemPtr item = GetAreaItem(cell);
        if (item && item->IsFree() && cell != touchBeginPos)
            MarkForBooster(cell, item, kind, *dragged);
    }
}

// Marks what the dragged item can be used on, dims what it cannot, and passes over what is out of question.
void MergeLogic::MarkForBooster(Position cell, const ItemPtr& item, Kind kind, const Item& dragged)
{
    const bool isBasket = item->GetMergeItemType() == ItemType::ContainerBag;
    const bool isTwin = item->Id() == dragged.Id();
    if (kind == Kind::Scissor)
        MarkOrDim(cell, item->mergeLevel >= 1, "Effect_ScissorStart", true);
    else if (kind == Kind::Refill && !isTwin)
        MarkOrDim(cell, IsRefillable(*RefillTarget(item)), "Effect_AddStart", false);
    else if (kind == Kind::CopyCam && !isTwin && !isBasket && !item->IsRunningBubble())
        MarkOrDim(cell, CanCopy(*item, dragged.mergeLevel), "Effect_CopyCamera", false);
}

void MergeLogic::MarkOrDim(Position cell, bool isUseful, const char* effect, bool isAnimation)
{
    if (isUseful) {
        mergeView->PlayBlockEffect(cell, effect, true, isAnimation, nullptr);
        boosterEffectPos.push_back(cell);
    } else {
        mergeView->SetMergeItemAlpha(cell, 0.5f);
        halfAlphaPos.push_back(cell);
    }
}

void MergeLogic::OnDragBoosterEnd()
{
    playingBoosterEffect = false;
    GameAudioManager::StopSound("sound_pickscissors");
    for (const Position cell : std::exchange(halfAlphaPos, {}))
        mergeView->SetMergeItemAlpha(cell, 1);
    for (const Position cell : std::exchange(boosterEffectPos, {}))
        mergeView->HideBlockEffect(cell);
}

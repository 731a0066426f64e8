#include "engine/draw/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "framework/AppExtensions.h"
#include "framework/State.h"
#include "merging/ItemGroups.h"
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"
#include "merging/view/BlockView.h"
#include "ui/GreyGroups.h"

#include <fmt/format.h>

namespace {
const MergeData::ContainerItem* Producer(const BoardItem& item)
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel);
    return config && config->times > 0 ? config : nullptr;
}

void Show(SpriteRenderer& renderer, std::string_view sprite)
{
    AppExtensions::SetSprite(&renderer, sprite);
    renderer.GetNode().SetActive(true);
}

std::string ItemIcon(const BoardItem& item)
{
    return MergeDataManager::Instance()->GetItemIcon(item.Id());
}

// An animated picture in place of the icon; empty for items without one.
std::string AnimatedPicture(int group, int level)
{
    if (group == ItemGroup::InfiniteHeart && level == 3)
        return "InfiniteEnergyPrefab";
    return group == ItemGroup::Scissors ? "ScissorsPrefab" : "";
}

double ToSeconds(Ticks span)
{
    return static_cast<double>(span) / TicksPerSecond;
}

// "1m30s"; for waits of less than an hour.
std::string ShortTime(Ticks span)
{
    const auto seconds = std::max<Ticks>(span / TicksPerSecond, 0) % 3600;
    std::string text = seconds >= 60 ? fmt::format("{}m", seconds / 60) : "";
    return seconds % 60 > 0 ? text + fmt::format("{}s", seconds % 60) : text;
}
}

void BlockView::RefreshItem(bool beforeBooster)
{
    if (!mergeItem)
        return;
    const auto lock = mergeItem->GetLockType();
    ShowIcon(mergeItem->mergeLevel - (beforeBooster ? 1 : 0));
    HideBadges();
    if (mergeItem->IsFree())
        DrawFreeItem();
    else {
        iconColors->ChangeToWhite();
        fg->SetAlpha(1);
        // An item that can be freed now glows instead, until it can't any more.
        AppExtensions::SetSprite(fg, board.GetLockIcon(mergeItem->lockLevel));
        fg->GetNode().SetActive(!weakLockEffect);
    }
    icon->GetNode().SetActive(lock != BoardItem::LockType::Lock);

    const auto& items = *MergeDataManager::Instance();
    maxIcon->SetActive(mergeItem->mergeLevel == items.GetGroupMaxLevel(mergeItem->groupId)
        && items.GetCollectConfig(mergeItem->groupId, mergeItem->mergeLevel));
}

void BlockView::ShowIcon(int level)
{
    const bool isBubble = mergeItem->rewardFromId >= 1;
    const int mergeId
        = isBubble ? mergeItem->rewardFromId : MergeDataManager::GetMergeId(mergeItem->groupId, level);
    bubble->GetNode().SetActive(isBubble);

    const std::string special = isBubble ? std::string() : AnimatedPicture(mergeItem->groupId, level);
    if (special.empty())
        ReturnSpecialIcon();
    else if (!specialIcon)
        specialIcon = CurrentPool().CreatePrefab(special, &icon->GetNode());
    AppExtensions::SetSprite(icon, MergeDataManager::Instance()->GetItemIcon(mergeId));
    icon->SetEnabled(true);
    if (specialIcon)
        specialIcon->SetActive(false);
}

void BlockView::HideBadges()
{
    for (const SpriteRenderer* badge : { fg, energy, cd.bg, autoCd.bg, progress, basketFront })
        badge->GetNode().SetActive(false);
    for (Node* badge : { lockIcon, &countdown->GetNode(), progressBg, hatProgress, hatTimeBg })
        badge->SetActive(false);
}

void BlockView::DrawFreeItem()
{
    const BoardItem& item = *mergeItem;
    iconColors->ChangeToWhite();
    if (item.rewardFromId >= 1)
        countdown->GetNode().SetActive(true);
    else if (const auto* config = Producer(item)) {
        DrawCharge(item, *iconColors);
        if (config->overType == MergeData::ContainerItem::OverType::BecomeNew
            || config->overType == MergeData::ContainerItem::OverType::Destory)
            SetProgress(static_cast<float>(item.products.size()) / static_cast<float>(config->times));
    } else if (item.autoContainerTimes >= 1 || item.autoContainerCd > 0)
        autoCd.bg->GetNode().SetActive(item.autoContainerTimes == 0);
    else if (!item.products.empty())
        DrawGift();
    else if (item.rewardCd > 0)
        DrawWaitingReward();
    else if (item.boosterItemTime > 0)
        DrawHat();
    else if (item.GetMergeItemType() == BoardItem::MergeItemType::ContainerBag)
        DrawBasket();
}

// A producer with nothing left to give is grey and shows how long it rests.
void BlockView::DrawCharge(const BoardItem& producer, GreySpriteGroup& picture)
{
    const bool hasCharge = producer.HasCharge();
    if (hasCharge)
        Show(*energy,
            board.IsBoosted(producer)             ? "icon_energy_chargedpurple"
                : producer.refillProducts.empty() ? "icon_energy_charged"
                                                  : "icon_energy_chargedgreen");
    cd.bg->GetNode().SetActive(!hasCharge);
    if (hasCharge)
        picture.ChangeToWhite();
    else
        picture.ChangeToGrey();
}

void BlockView::SetProgress(float share)
{
    progressBg->SetActive(true);
    progress->GetNode().SetActive(true);
    progress->SetSize({ progressSize.x * share, progressSize.y });
}

void BlockView::DrawHat()
{
    hatProgress->SetActive(true);
    hatTimeBg->SetActive(true);
    for (std::size_t i = 0; i < hatProgressItems.size(); ++i)
        hatProgressItems[i]->SetActive(static_cast<int>(i) < mergeItem->boosterProgress);
}

void BlockView::DrawWaitingReward()
{
    AppExtensions::SetSprite(icon, MergeDataManager::Instance()->GetItemIcon(mergeItem->rewardFromId));
    Show(*fg, "fg_reward_wait");
    fg->SetAlpha(0.5f);
    countdown->GetNode().SetActive(true);
}

void BlockView::DrawGift()
{
    const BoardItem& gift = *mergeItem;
    cd.bg->GetNode().SetActive(gift.giftCd > 0);
    if (gift.giftLock) {
        lockIcon->SetActive(true);
        idleAnimName = "Ani_PromptUnlock";
        return PlayIdleAnimation();
    }
    const auto* config = MergeDataManager::Instance()->GetGiftConfig(gift.groupId, gift.mergeLevel);
    if (gift.giftCd == 0 && config && config->lockTime > 0)
        AppExtensions::SetSprite(icon, ItemIcon(gift) + "_open");
}

// --- Baskets ---

void BlockView::DrawBasket()
{
    basketFront->GetNode().SetActive(true);
    const ItemPtr shown = board.ProducerOf(mergeItem);
    for (const SpriteRenderer* part : { basketArrow, basketInsideSmall, basketInsideAlpha })
        part->GetNode().SetActive(!shown);
    basketInside->GetNode().SetActive(shown != nullptr);
    basketIcon->GetNode().SetActive(shown != nullptr);
    if (!shown) {
        const std::string wanted = MergeDataManager::Instance()->GetItemIcon(board.GoesInto(*mergeItem));
        AppExtensions::SetSprite(basketInsideAlpha, wanted);
        basketInsideAlpha->SetAlpha(0.5f);
        AppExtensions::SetSprite(basketInsideSmall, wanted);
        return;
    }
    AppExtensions::SetSprite(basketInside, ItemIcon(*shown));
    AppExtensions::SetSprite(basketIcon, board.IsRetired(shown->groupId) ? "basket_max" : "basket_tag");
    basketInsideColors->ChangeToWhite();
    if (Producer(*shown))
        DrawCharge(*shown, *basketInsideColors);
}

// --- Waiting ---

// The picture is mirrored, so that the rest of the time shrinks like that of a kitchen timer.
void BlockView::Dial::Turn(double share) const
{
    const auto degrees = static_cast<float>(share * 360);
    icon->SetPieAngle(degrees);
    arrow->SetRotation(degrees);
}

void BlockView::Update(Ticks remaining, Ticks autoRemaining)
{
    if (!mergeItem)
        return;
    const BoardItem& item = *mergeItem;
    const auto& items = *MergeDataManager::Instance();
    if (!item.containerCdPart.empty() && !item.HasCharge()) {
        if (const auto* config = Producer(item))
            cd.Turn(ToSeconds(remaining) / config->OnePartCD());
    } else if (item.GetMergeItemType() == BoardItem::MergeItemType::ContainerBag) {
        const ItemPtr shown = board.ProducerOf(mergeItem);
        if (const auto* config = shown ? Producer(*shown) : nullptr)
            cd.Turn(ToSeconds(remaining) / config->OnePartCD());
    } else if (item.autoContainerCd > 0) {
        const auto* config = items.GetContainerConfig(item.groupId, item.mergeLevel);
        if (config && config->autoCd > 0 && autoCd.bg->GetNode().IsActive())
            autoCd.Turn(std::fmod(ToSeconds(autoRemaining), config->autoCd) / config->autoCd);
    } else if (item.giftCd > 0) {
        if (const auto* config = items.GetGiftConfig(item.groupId, item.mergeLevel);
            config && config->lockTime > 0)
            cd.Turn(ToSeconds(remaining) / config->lockTime);
    } else if (item.rewardCd > 0)
        countdown->SetValue(ShortTime(remaining));
    else if (item.boosterItemTime > 0)
        hatCountDown->SetValue(ShortTime(remaining));
}

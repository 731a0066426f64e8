// What the bubble at the selected cell offers, and the refill item among it.

#include "board/ItemGroups.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board_panels/UIMergeMenu.h"
#include "board_panels/merge_item_bar/BlockTipBoard.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/State.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

namespace {
constexpr int RefillItem = 3202; // the only one that is offered
constexpr int RefillLevel = 2;
constexpr float FlightTimeScale = 0.5f;
}

void UIMergeItemBar::BindBlockTip()
{
    blockTip = std::make_unique<BlockTipBoard>(Find<Node>("BlockTipBoard"));
    const std::pair<const char*, void (UIMergeItemBar::*)()> buttons[] {
        { "ContainerFreeBtn", &UIMergeItemBar::SkipCd },
        { "ContainerItemBtn", &UIMergeItemBar::OnClickUseItem },
        { "ContainerDiamondBtn", &UIMergeItemBar::SkipCd },
        { "BubbleDiamondBtn", &UIMergeItemBar::OnClickCell },
        { "BubbleDiamondBtnSmall", &UIMergeItemBar::OnClickCell },
        { "BubbleAdsBtn", &UIMergeItemBar::OnClickWatchAd },
        { "ResourceAdsBtn", &UIMergeItemBar::OnCollectReward },
        { "InfiniteHeartBtn", &UIMergeItemBar::OnUseInfiniteHeart },
        { "TreasureUnlockBtn", &UIMergeItemBar::UnlockGift },
        { "TreasureFreeBtn", &UIMergeItemBar::OpenGiftNow },
        { "TreasureDiamondBtn", &UIMergeItemBar::OpenGiftNow },
    };
    for (const auto& [name, onClick] : buttons)
        AddClickEvent(name, [this, handler = onClick] { (this->*handler)(); });
}

void UIMergeItemBar::ShowBlockTipBoard(BtnType type)
{
    const MergeLogic& board = *MergeLogic::Instance();
    const bool hasCell = selectPos.IsAvailable() && !board.IsBagOpen();
    const TipOffer offer = hasCell ? ChooseTip(type) : TipOffer {};
    if (offer.panel.empty())
        HideBlockTipBoard();
    else
        blockTip->Show(offer, price, selectPos, ToUIWorld(board.GetGridPos(selectPos)));
}

void UIMergeItemBar::HideBlockTipBoard()
{
    blockTip->Hide();
}

// The UI has a world of its own.
Vec3 UIMergeItemBar::ToUIWorld(Vec3 onBoard)
{
    return GlobalVars::cameraUI->ScreenToWorld(GlobalVars::cameraGame->WorldToScreen(onBoard));
}

UIMergeItemBar::TipOffer UIMergeItemBar::ChooseTip(BtnType type) const
{
    switch (type) {
    case BtnType::SkipCd:
    case BtnType::SellAndSkipCd:
    case BtnType::SkipCdAndWatchAd:
        return ContainerTip();
    case BtnType::OpenNow:
    case BtnType::OpenNowAndWatchAd:
        return { "TreasureItem", price > 0 ? "TreasureDiamondBtn" : "TreasureFreeBtn" };
    case BtnType::Unlock:
        return { "LockedTreasureItem", "TreasureUnlockBtn" };
    case BtnType::Cell:
        return { "BubbleItem", "BubbleDiamondBtn" };
    case BtnType::CellAndWatchAD:
        return { "BubbleItem", "BubbleAdsAndDiamond", true };
    case BtnType::Tutorial:
        return TopLevelTip();
    default:
        return {};
    }
}

// A refill item that the player has is offered before diamonds.
UIMergeItemBar::TipOffer UIMergeItemBar::ContainerTip() const
{
    if (price <= 0)
        return { "ContainerItem", "ContainerFreeBtn" };
    const bool canRefill
        = MergeLogic::Instance()->HasMergeItem(RefillItem) && GetRefillTarget(selectPos) != nullptr;
    return { "ContainerItem", canRefill ? "ContainerItemBtn" : "ContainerDiamondBtn" };
}

// Resources and free energy are worth taking once they are at the top of their chain.
UIMergeItemBar::TipOffer UIMergeItemBar::TopLevelTip() const
{
    const auto& items = *MergeDataManager::Instance();
    if (!item || item->mergeLevel != items.GetGroupMaxLevel(item->groupId))
        return {};
    if (items.GetCollectConfig(item->groupId, item->mergeLevel))
        return { "ResourceItem", "ResourceAdsBtn" };
    const auto* special = items.GetSpecialConfig(item->groupId, item->mergeLevel);
    if (special && special->item == MergeData::SpecialGameItem::InfiniteHeart)
        return { "InfiniteHeartItem", "InfiniteHeartBtn" };
    return {};
}

// In a basket, the one that it shows.
UserMergeData::MergeItemPtr UIMergeItemBar::GetRefillTarget(Position cell)
{
    const MergeLogic& board = *MergeLogic::Instance();
    auto producer = board.GetMergeItem(cell);
    if (producer && producer->GetMergeItemType() == UserMergeData::MergeItemType::ContainerBag) {
        auto* basket = board.userMergeData->GetContainerBag(producer->containerBagGroupId);
        producer = basket ? basket->GetItem() : nullptr;
    }
    const auto* config = producer
        ? MergeDataManager::Instance()->GetContainerConfig(producer->groupId, producer->mergeLevel)
        : nullptr;
    const bool canRefill
        = config && config->times > 0 && config->overType == MergeData::ContainerItem::OverType::CD;
    return canRefill ? producer : nullptr;
}

void UIMergeItemBar::OnClickUseItem()
{
    QuillvanePlugin::GA.LogEvent("ClickUseItem");
    QuillvanePlugin::Firebase.LogEvent("ClickUseItem");
    const MergeLogic& board = *MergeLogic::Instance();
    for (const bool fromBag : { false, true }) {
        const auto cells = board.GetMergeItemPos(RefillItem, fromBag);
        if (cells.empty())
            continue;
        ProcessRefill(cells.front(), selectPos, RefillLevel, fromBag);
        return Reselect();
    }
}

void UIMergeItemBar::ProcessRefill(Position itemPos, Position targetPos, int level, bool itemFromBag)
{
    MergeLogic& board = *MergeLogic::Instance();
    const auto target = GetRefillTarget(targetPos);
    const auto& refills = MergeBaseSettingData::Instance->refillItemConfig;
    if (!target || level >= static_cast<int>(refills.size()))
        return;
    target->FillContainerByItem(refills[level]);

    auto& menu = CurrentUI().Get<UIMergeMenu>();
    const Vec3 from = itemFromBag ? menu.GetBagBtnPos() : board.GetGridPos(itemPos);
    if (itemFromBag) {
        board.RemoveBagItem(itemPos);
        board.RefreshBag();
        menu.OnPushToBag(true);
    } else {
        board.RemoveAreaItem(itemPos);
        board.mergeView->RefreshItem(itemPos);
    }
    Node* flying = App::Instance()->CurentState()->Pool().CreatePrefab("Effect_CollectFly");
    AppExtensions::SetSprite(AppExtensions::FindComponent<SpriteRenderer>(flying, "Ani/GameElem"),
        MergeDataManager::Instance()->GetItemIcon(RefillItem));
    AgileManager::Mode1("CollectElement")
        .Object(flying)
        .MoveFromTo(from, board.GetGridPos(targetPos))
        .SetTimeScale(FlightTimeScale)
        .OnAllComplete([targetPos] {
            if (const auto* playing = MergeLogic::Instance())
                playing->mergeView->PlayBlockEffect(targetPos, "Effect_AddMergeAfter", true, false,
                    [targetPos] { MergeLogic::Instance()->mergeView->RefreshItem(targetPos); });
        })
        .Play();
}

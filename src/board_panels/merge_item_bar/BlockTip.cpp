// What the bubble at the selected cell offers, and the refill item among it.

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "board_panels/UIMergeMenu.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/draw/SpriteRenderer.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/State.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

namespace {
constexpr int RefillItem = 3202; // the only one that is offered
constexpr int RefillLevel = 2;
constexpr float FlightTimeScale = 0.5f;
}

void UIMergeItemBar::BindOwnTips()
{
    AddPaidEvent("ContainerItemBtn", [this] { OnClickUseItem(); });
    AddPaidEvent("InfiniteHeartBtn", [this] { OnUseInfiniteHeart(); });
    AddPaidEvent("ContainerDiamondBtn", [this] { SkipCd(); });
    AddPaidEvent("TreasureDiamondBtn", [this] { OpenGiftNow(); });
}

UIMergeItemBar::TipOffer UIMergeItemBar::ChooseTip(BtnType type) const
{
    if (MergeLogic::Instance()->IsBagOpen())
        return {};
    switch (type) {
    case BtnType::SkipCd:
    case BtnType::SellAndSkipCd:
    case BtnType::SkipCdAndWatchAd:
        return ContainerTip();
    case BtnType::OpenNow:
    case BtnType::OpenNowAndWatchAd:
        return { "TreasureItem", price > 0 ? "TreasureDiamondBtn" : "TreasureFreeBtn" };
    case BtnType::Cell:
        return { "BubbleItem", "BubbleDiamondBtn" };
    case BtnType::CellAndWatchAD:
        return { "BubbleItem", "BubbleAdsAndDiamond", true };
    case BtnType::Tutorial:
        return IsBestInfiniteHeart() ? TipOffer { "InfiniteHeartItem", "InfiniteHeartBtn" }
                                     : UIItemBar::ChooseTip(type);
    default:
        return UIItemBar::ChooseTip(type);
    }
}

// A refill item that the player has is offered before diamonds.
UIMergeItemBar::TipOffer UIMergeItemBar::ContainerTip() const
{
    if (price <= 0)
        return { "ContainerItem", "ContainerFreeBtn" };
    const MergeLogic& board = *MergeLogic::Instance();
    const auto producer = board.ProducerAt(selectPos);
    const bool canRefill = board.HasMergeItem(RefillItem) && producer && producer->IsRefillable();
    return { "ContainerItem", canRefill ? "ContainerItemBtn" : "ContainerDiamondBtn" };
}

bool UIMergeItemBar::IsBestInfiniteHeart() const
{
    const auto& items = *MergeDataManager::Instance();
    const auto* special = item ? items.GetSpecialConfig(item->groupId, item->mergeLevel) : nullptr;
    return special && special->item == MergeData::SpecialGameItem::InfiniteHeart
        && item->mergeLevel == items.GetGroupMaxLevel(item->groupId);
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
    const auto target = board.ProducerAt(targetPos);
    const int charges = MergeBaseSettingData::Instance->RefillCharges(level);
    if (!target || !target->IsRefillable() || charges < 1)
        return;
    target->FillContainerByItem(charges);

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

/*
 * Covers what surrounds a producer's giving: whether it can, what the player is told if not,
 * placing the product, and what becomes of the producer afterwards. ChargedProducer answers null
 * for anything that cannot give now, Give puts one product into a free cell, and Rest deals with
 * the charge that was spent. Gifts share Give, RefuseForSpace and PlayBreak.
 */
#include "framework/GameAudioManager.h"
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"

using OverType = MergeData::ContainerItem::OverType;

MergeBoard::ItemPtr MergeBoard::ChargedProducer(Position cell)
{
    const ItemPtr item = GetMergeItem(cell);
    if (!item || !item->IsFree() || item->IsRunningBubble())
        return nullptr;
    // Lock and bubble are checked on the item in the cell itself, configuration and charge on
    // whatever ProducerAt answers for it.
    const ItemPtr producer = ProducerAt(cell);
    if (!producer
        || !MergeDataManager::Instance()->GetContainerConfig(producer->groupId, producer->mergeLevel))
        return nullptr;
    if (producer->HasCharge())
        return producer;
    // The tip appears only while a recharge is under way; a producer without one is refused
    // silently.
    if (!producer->containerCdPart.empty())
        view.ShowBlockTips("tip_outofcharge", cell, "ContainerNotGenerate", "sound_genfail");
    return nullptr;
}

void MergeBoard::RefuseForEnergy()
{
    SetSelectPos(Position::UnAvailablePos, true);
    // A finger that is still down must not go on dragging from this cell under the popup.
    touchBeginPos.MakeItUnAvailable();
    screen.PopGetMoreHeart();
}

void MergeBoard::RefuseForSpace(Position cell)
{
    view.ShowBlockTips("tip_boardisfull", cell, "ContainerNotGenerate", "sound_genfail");
    view.OnAreaFull();
}

void MergeBoard::Give(Position producer, Position to, int mergeId)
{
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    AddMergeItem(to, group, level);
    // The cell is captured by value, as the view may call back after Give has returned.
    view.RefreshProduce(producer, to, [this, producer] { PassTapToFtue(producer); });
}

// A lesson may have waited for what came out of this cell.
void MergeBoard::PassTapToFtue(Position cell)
{
    if (screen.GetFtueStep() == MergeScreen::FtueStep::WaitingDoubleClickItem && screen.CanFtueTouch(cell))
        screen.OnFtueStepDone();
}

void MergeBoard::Rest(Position cell, Item& producer, const MergeData::ContainerItem& config)
{
    // A cool-down is queued for each use, even while charge is left. What follows the next check
    // happens only once the last charge is gone.
    if (config.overType == OverType::CD)
        producer.QueueCoolDowns(config);
    if (producer.HasCharge())
        return;
    if (config.overType == OverType::BecomeNew || config.overType == OverType::Destory) {
        if (config.overType == OverType::BecomeNew)
            SetMergeItem(
                cell, ItemGroup::Of(config.overItem.mergeId), ItemGroup::LevelOf(config.overItem.mergeId));
        else
            RemoveMergeItem(cell);
        // The cell already holds its new content or nothing, and PlayBreak refreshes it to show
        // that. Effect and sound still come from the old producer, so the caller has to keep it
        // alive beyond its removal from the grid.
        PlayBreak(cell, producer);
        return;
    }
    if (IsSelectPos(cell))
        screen.ShowInItemBar(cell);
    OnUsedUp(producer);
    view.PlayContainerCdStart(cell);
}

void MergeBoard::PlayBreak(Position cell, const Item& broken)
{
    const auto& items = *MergeDataManager::Instance();
    view.PlayEffect("Effect_" + items.GetItemIcon(broken.Id()), cell, OneVec, 0);
    RefreshCell(cell);
    const auto* chain = items.GetMergeGroup(broken.groupId);
    if (chain && !chain->breakSound.empty())
        GameAudioManager::PlaySound(chain->breakSound);
}

#include "board/MergeLogic.h"
#include "board_view/BagGridView.h"
#include "board_view/BlockView.h"
#include "board_view/GridView.h"
#include "board_view/MergeViewNormal.h"
#include "engine/animation/Clip.h"

using ItemPtr = UserMergeData::MergeItemPtr;

// --- Blocks come from a store of free ones and go back there ---

MergeViewNormal::BlockPtr MergeViewNormal::TakeBlock()
{
    if (freeBlocks.empty())
        return std::make_unique<BlockView>(board.blockPanel);
    BlockPtr block = std::move(freeBlocks.back());
    freeBlocks.pop_back();
    return block;
}

BlockView* MergeViewNormal::PlaceBlock(Area& area, Position cell, const ItemPtr& item)
{
    if (!cell.IsAvailable())
        return nullptr;
    BlockPtr& block = area.blocks[cell];
    if (!item) {
        MakeBlockFree(area, cell);
        return nullptr;
    }
    if (!block) {
        block = TakeBlock();
        block->Enable(area.blockPanel);
        block->SetPosition(MergeLogic::GetPos(cell));
    }
    block->SetItem(item);
    return block.get();
}

void MergeViewNormal::MakeBlockFree(Area& area, Position cell)
{
    if (!cell.IsAvailable() || !area.blocks[cell])
        return;
    area.blocks[cell]->Disable();
    freeBlocks.push_back(std::move(area.blocks[cell]));
}

void MergeViewNormal::RefreshBlock(Area& area, Position cell, const ItemPtr& item)
{
    if (BlockView* block = PlaceBlock(area, cell, item))
        block->Refresh();
}

// Whatever was under way before, each item is in its place.
void MergeViewNormal::RefreshAll(Area& area)
{
    for (const Position cell : BoardCells)
        if (BlockView* block = PlaceBlock(area, cell, SavedItem(area, cell))) {
            block->SetPosition(MergeLogic::GetPos(cell));
            block->Refresh();
        }
}

// Items that came or went unseen.
void MergeViewNormal::CatchUp(Area& area)
{
    for (const Position cell : BoardCells) {
        const BlockView* block = area.blocks[cell].get();
        const ItemPtr item = SavedItem(area, cell);
        if ((block ? block->Item() : nullptr) != item)
            RefreshBlock(area, cell, item);
    }
}

ItemPtr MergeViewNormal::SavedItem(const Area& area, Position cell) const
{
    return MergeLogic::Instance()->GetMergeItem(cell, &area == &bag);
}

void MergeViewNormal::RefreshItem(Position cell)
{
    RefreshBlock(board, cell, SavedItem(board, cell));
}

void MergeViewNormal::RefreshArea()
{
    for (const Position cell : BoardCells)
        RefreshItem(cell);
}

void MergeViewNormal::RefreshBag(Position cell)
{
    RefreshBlock(bag, cell, SavedItem(bag, cell));
    if (BagGridView* floor = GetBagGridView(cell))
        floor->Refresh();
}

void MergeViewNormal::RefreshBag()
{
    for (const Position cell : BoardCells)
        RefreshBag(cell);
}

void MergeViewNormal::RefreshBg()
{
    for (const BlockPtr& block : board.blocks.Values())
        if (block)
            block->RefreshBg();
}

void MergeViewNormal::UnlockGrid(Position cell)
{
    RefreshItem(cell);
}

void MergeViewNormal::CollectItem(const MergeData::CollectItem&, Position cell)
{
    MakeBlockFree(board, cell);
}

void MergeViewNormal::UpdateBlockCd(Position cell, Ticks remaining, Ticks autoRemaining)
{
    if (BlockView* block = GetBoardBlock(cell))
        block->Update(remaining, autoRemaining);
}

void MergeViewNormal::UpdateBagBlockCd(Position cell, Ticks remaining)
{
    if (BlockView* block = BlockIn(bag, cell))
        block->Update(remaining, 0);
}

void MergeViewNormal::SetMergeItemAlpha(Position cell, float alpha)
{
    if (BlockView* block = GetBoardBlock(cell))
        block->SetAlpha(alpha);
}

void MergeViewNormal::RefreshSelectFrame(Position cell, bool hideFrame)
{
    MergeLogic::Instance()->mergeScreen->SetSelectPos(cell, hideFrame);
    // Switched off and on again, it shows itself anew.
    selectFrame->SetActive(false);
    if (hideFrame || !cell.IsAvailable())
        return;
    selectFrame->SetParentKeepingLocal(OpenArea().blockPanel);
    selectFrame->SetAsLastSibling(); // above the coloured floor, below the items
    selectFrame->SetLocalPosition(MergeLogic::GetPos(cell));
    selectFrame->SetActive(true);
}

// --- The open grid ---

const MergeViewNormal::Area& MergeViewNormal::OpenArea() const
{
    return MergeLogic::Instance()->IsBagOpen() ? bag : board;
}

BlockView* MergeViewNormal::BlockIn(const Area& area, Position cell)
{
    return cell.IsAvailable() ? area.blocks[cell].get() : nullptr;
}

BlockView* MergeViewNormal::OpenBlock(Position cell) const
{
    return BlockIn(OpenArea(), cell);
}

Node* MergeViewNormal::OpenFloor(Position cell) const
{
    if (!cell.IsAvailable())
        return nullptr;
    return MergeLogic::Instance()->IsBagOpen() ? bagFloors[cell]->GetTrans() : floors[cell]->GetTrans();
}

BlockView* MergeViewNormal::GetBoardBlock(Position cell) const
{
    return BlockIn(board, cell);
}

// What has no cell comes from the middle of the board.
Vec3 MergeViewNormal::GetFloorPos(Position cell) const
{
    return cell.IsAvailable() ? floors[cell]->GetPos() : board.gridPanel->Position();
}

BlockView* MergeViewNormal::GetMergeTransform(Position cell)
{
    return OpenBlock(cell);
}

Vec3 MergeViewNormal::GetGridPos(Position cell)
{
    const Node* floor = OpenFloor(cell);
    return (floor ? floor : OpenArea().gridPanel.Get())->Position();
}

BagGridView* MergeViewNormal::GetBagGridView(Position cell)
{
    return cell.IsAvailable() ? bagFloors[cell].get() : nullptr;
}

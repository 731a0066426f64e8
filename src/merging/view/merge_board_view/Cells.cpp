/*
 * Keeps the block views of the cells in step with the saved items. PlaceBlock is the centre: given
 * an item it takes a block from the free list or makes one, given none it hands the cell's block
 * back to that list. RefreshAll goes over the whole face and also sets positions, while CatchUp
 * touches just the cells whose item differs. BlockIn gives null both for a cell outside the grid
 * and for one without a block, so callers test its result.
 */
#include "merging/MergeBoard.h"
#include "merging/view/BlockView.h"
#include "merging/view/GridView.h"
#include "merging/view/MergeBoardView.h"

// --- Blocks are made when they are first needed, and used again ---

MergeBoardView::BlockPtr MergeBoardView::TakeBlock()
{
    if (freeBlocks.empty())
        return std::make_unique<BlockView>(Board(), board.blockPanel);
    // MakeBlockFree has disabled this block, so the caller must enable it and give it a position
    // and an item again.
    BlockPtr block = std::move(freeBlocks.back());
    freeBlocks.pop_back();
    return block;
}

BlockView* MergeBoardView::PlaceBlock(Face& face, Position cell, const BoardItemPtr& item)
{
    if (!face.blocks.Contains(cell))
        return nullptr;
    BlockPtr& block = face.blocks[cell];
    if (!item) {
        MakeBlockFree(face, cell);
        return nullptr;
    }
    // A block new to the cell is enabled and set in position. One already there is not moved, as
    // it may be in the midst of a slide or flight to this cell.
    if (!block) {
        block = TakeBlock();
        block->Enable(face.blockPanel);
        block->SetPosition(Board().GetPos(cell));
    }
    block->SetItem(item);
    return block.get();
}

void MergeBoardView::MakeBlockFree(Face& face, Position cell)
{
    if (!BlockIn(face, cell))
        return;
    face.blocks[cell]->Disable();
    // Moving the pointer out leaves null in the slot, which marks the cell as empty. A second call
    // for the same cell then returns above.
    freeBlocks.push_back(std::move(face.blocks[cell]));
}

void MergeBoardView::RefreshBlock(Face& face, Position cell, const BoardItemPtr& item)
{
    if (BlockView* block = PlaceBlock(face, cell, item))
        block->Refresh();
}

// Whatever was under way before, each item is in its place.
void MergeBoardView::RefreshAll(Face& face)
{
    for (const Position cell : face.blocks.Cells())
        if (BlockView* block = PlaceBlock(face, cell, SavedItem(face, cell))) {
            // PlaceBlock sets the position of new blocks only, so one that was already there is
            // put on its cell here.
            block->SetPosition(Board().GetPos(cell));
            block->Refresh();
        }
}

// Items that came or went unseen.
void MergeBoardView::CatchUp(Face& face)
{
    for (const Position cell : face.blocks.Cells()) {
        const BlockView* block = face.blocks[cell].get();
        const BoardItemPtr item = SavedItem(face, cell);
        // A missing block counts as a null item. An empty cell without a block is thus left alone,
        // while a block whose item has gone is handed back.
        if ((block ? block->Item() : nullptr) != item)
            RefreshBlock(face, cell, item);
    }
}

BoardItemPtr MergeBoardView::SavedItem(const Face&, Position cell) const
{
    return Board().GetAreaItem(cell);
}

void MergeBoardView::RefreshItem(Position cell)
{
    RefreshBlock(board, cell, SavedItem(board, cell));
}

void MergeBoardView::RefreshArea()
{
    for (const Position cell : board.blocks.Cells())
        RefreshItem(cell);
}

void MergeBoardView::RefreshBg()
{
    for (const BlockPtr& block : board.blocks.Values())
        if (block)
            block->RefreshBg();
}

void MergeBoardView::UnlockGrid(Position cell)
{
    RefreshItem(cell);
}

void MergeBoardView::CollectItem(const MergeData::CollectItem&, Position cell)
{
    MakeBlockFree(board, cell);
    selectFrame->SetActive(false); // stamps leave the selection on their cell, which is empty now
}

void MergeBoardView::UpdateBlockCd(Position cell, Ticks remaining, Ticks autoRemaining)
{
    if (BlockView* block = GetBoardBlock(cell))
        block->Update(remaining, autoRemaining);
}

void MergeBoardView::SetMergeItemAlpha(Position cell, float alpha)
{
    if (BlockView* block = GetBoardBlock(cell))
        block->SetAlpha(alpha);
}

void MergeBoardView::RefreshSelectFrame(Position cell, bool hideFrame)
{
    // The screen hears of the selection in each case, also when the frame then stays hidden.
    Board().Screen().SetSelectPos(cell, hideFrame);
    // Switched off and on again, it shows itself anew.
    selectFrame->SetActive(false);
    if (hideFrame || !cell.IsAvailable())
        return;
    // The frame got its scale once, in OnInit, so a change of panel must keep its local values.
    selectFrame->SetParentKeepingLocal(OpenFace().blockPanel);
    selectFrame->SetAsLastSibling(); // above the coloured floor, below the items
    selectFrame->SetLocalPosition(Board().GetPos(cell));
    selectFrame->SetActive(true);
}

// --- The open grid ---

BlockView* MergeBoardView::BlockIn(const Face& face, Position cell)
{
    return face.blocks.Contains(cell) ? face.blocks[cell].get() : nullptr;
}

Node* MergeBoardView::OpenFloor(Position cell) const
{
    return floors.Contains(cell) && floors[cell] ? floors[cell]->GetTrans() : nullptr;
}

BlockView* MergeBoardView::GetBoardBlock(Position cell) const
{
    return BlockIn(board, cell);
}

// What has no cell comes from the middle of the board.
Vec3 MergeBoardView::GetFloorPos(Position cell) const
{
    return floors.Contains(cell) && floors[cell] ? floors[cell]->GetPos() : board.gridPanel->Position();
}

BlockView* MergeBoardView::GetMergeTransform(Position cell)
{
    return OpenBlock(cell);
}

Vec3 MergeBoardView::GetGridPos(Position cell)
{
    const Node* floor = OpenFloor(cell);
    // Without a floor this falls back to the grid panel of the open face, while GetFloorPos falls
    // back to that of board.
    return (floor ? floor : OpenFace().gridPanel.Get())->Position();
}

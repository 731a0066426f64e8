/*
 * Moves blocks by finger and by slide. While a touch drags a block, the grid stays as it is. After
 * that ResetSelectBlock slides the block home, or Exchange swaps two slots and slides both blocks
 * to their new cells. Both set the sorting order to Normal when a slide ends.
 */
#include "framework/GameAudioManager.h"
#include "merging/MergeBoard.h"
#include "merging/view/BlockView.h"
#include "merging/view/MergeBoardView.h"

void MergeBoardView::MoveByTouch(Face& face, Position cell, Vec2 touch)
{
    BlockView* block = BlockIn(face, cell);
    if (!block)
        return;
    const Vec2 world = Board().Screen().ScreenToWorld(touch);
    block->MoveByTouch({ face.blockPanel->WorldToLocal(world).XY() });
}

void MergeBoardView::MoveSelectBlock(Position cell, Vec2 touch)
{
    MoveByTouch(board, cell, touch);
}

void MergeBoardView::ResetSelectBlock(Position cell, bool refresh)
{
    BlockView* block = GetBoardBlock(cell);
    if (!block)
        return;
    block->MoveTo(Board().GetPos(cell), [block, refresh] {
        refresh ? block->Refresh() : block->RefreshBg();
        block->SetSortingOrder(BlockView::BlockOrder::Normal);
    });
}

bool MergeBoardView::Exchange(Face& face, Position from, Position to)
{
    if (!face.blocks.Contains(from) || !face.blocks.Contains(to))
        return false;
    std::swap(face.blocks[from], face.blocks[to]);
    // The items are read after the slots were swapped, so the saved items must have changed places
    // before this call. Otherwise each block would take on the other's item.
    for (const Position cell : { from, to }) {
        // An item that is still on its way from elsewhere has no block yet.
        RefreshBlock(face, cell, SavedItem(face, cell));
        BlockView* block = face.blocks[cell].get();
        if (!block)
            continue;
        block->SetSortingOrder(BlockView::BlockOrder::High);
        block->MoveTo(
            Board().GetPos(cell), [block] { block->SetSortingOrder(BlockView::BlockOrder::Normal); });
    }
    // False also when one of the cells is left empty, though the swap and the slide of the other
    // block have taken place.
    return face.blocks[from] && face.blocks[to];
}

void MergeBoardView::ExchangeBlock(Position from, Position to)
{
    Exchange(board, from, to);
    GameAudioManager::PlaySound("sound_itemmove");
}

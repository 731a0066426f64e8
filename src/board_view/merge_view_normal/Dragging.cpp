#include "board/MergeLogic.h"
#include "board_view/BlockView.h"
#include "board_view/MergeViewNormal.h"
#include "engine/draw/Camera.h"
#include "framework/GameAudioManager.h"
#include "shell/GlobalVars.h"

#include <cmath>

static constexpr float BagButtonReach = 200; // pixels of the screen

void MergeViewNormal::MoveByTouch(Area& area, Position cell, Vec2 touch)
{
    BlockView* block = BlockIn(area, cell);
    if (!block)
        return;
    const Vec2 world = MergeLogic::Instance()->mergeScreen->ScreenToWorld(touch);
    block->MoveByTouch({ area.blockPanel->WorldToLocal(world).XY() });
}

void MergeViewNormal::MoveSelectBlock(Position cell, Vec2 touch)
{
    MoveByTouch(board, cell, touch);
}

void MergeViewNormal::MoveBagBlock(Position cell, Vec2 touch)
{
    MoveByTouch(bag, cell, touch);
}

void MergeViewNormal::ResetSelectBlock(Position cell, bool refresh)
{
    BlockView* block = GetBoardBlock(cell);
    if (!block)
        return;
    block->MoveTo(MergeLogic::GetPos(cell), [block, refresh] {
        refresh ? block->Refresh() : block->RefreshBg();
        block->SetSortingOrder(BlockView::BlockOrder::Normal);
    });
}

void MergeViewNormal::ResetSelectBagBlock(Position cell)
{
    BlockView* block = BlockIn(bag, cell);
    if (!block)
        return;
    block->MoveTo(MergeLogic::GetPos(cell), [block] {
        block->Refresh();
        block->SetSortingOrder(BlockView::BlockOrder::Low);
    });
}

bool MergeViewNormal::Exchange(Area& area, Position from, Position to)
{
    if (!from.IsAvailable() || !to.IsAvailable())
        return false;
    std::swap(area.blocks[from], area.blocks[to]);
    for (const Position cell : { from, to }) {
        // An item that is still on its way from elsewhere has no block yet.
        RefreshBlock(area, cell, SavedItem(area, cell));
        BlockView* block = area.blocks[cell].get();
        if (!block)
            continue;
        block->SetSortingOrder(BlockView::BlockOrder::High);
        block->MoveTo(
            MergeLogic::GetPos(cell), [block] { block->SetSortingOrder(BlockView::BlockOrder::Normal); });
    }
    return area.blocks[from] && area.blocks[to];
}

void MergeViewNormal::ExchangeBlock(Position from, Position to)
{
    Exchange(board, from, to);
    GameAudioManager::PlaySound("sound_itemmove");
}

void MergeViewNormal::ExchangeBagBlock(Position from, Position to)
{
    if (Exchange(bag, from, to))
        GameAudioManager::PlaySound("sound_itemmove");
}

bool MergeViewNormal::IsInBagBtnArea(Vec3 touch)
{
    const Node* button = MergeLogic::Instance()->mergeScreen->BagButton();
    if (!button || !GlobalVars::cameraUI)
        return false;
    const Vec3 distance = GlobalVars::cameraUI->WorldToScreen(button->Position()) - touch;
    return std::abs(distance.x) < BagButtonReach && std::abs(distance.y) < BagButtonReach;
}

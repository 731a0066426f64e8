#include "board/MergeLogic.h"
#include "board_view/BagGridView.h"
#include "board_view/GridView.h"
#include "board_view/MergeViewNormal.h"
#include "framework/AppExtensions.h"
#include "framework/State.h"
#include "shell/GlobalVars.h"

#include <stdexcept>

static constexpr int SpareBlocks = 10;

using AppExtensions::FindTransform;

MergeViewNormal::MergeViewNormal() = default;

// What still runs ends with the blocks, and must not reach the rules any more.
MergeViewNormal::~MergeViewNormal()
{
    EndLife();
    OnClearView();
    freeBlocks.clear();
    for (Node* node : { selectFrame.Get(), gameArea.Get() })
        if (node)
            CurrentPool().BackToPool(node);
}

void MergeViewNormal::OnInit()
{
    gameArea = CurrentPool().CreatePrefab("MergeArea", GlobalVars::mergeRoot);
    if (!gameArea)
        throw std::runtime_error("A board needs the template MergeArea");
    gameArea->SetName("MergeArea");
    gameArea->SetLocalPosition(MergeLogic::AREA_OFFSET);
    fadingPart = FindTransform(gameArea, "Fading");
    FindArea(board, "PlayArea");
    FindArea(bag, "BagArea");
    bag.node->SetActive(false);

    selectFrame = CurrentPool().CreatePrefab("SelectFrame", board.blockPanel);
    selectFrame->SetLocalScale(MergeLogic::BLOCK_SCALE);
    selectFrame->SetActive(false);
    underMask = FindTransform(GlobalVars::mergeRoot, "MergeUnderMask");
    InitMergeMask();

    for (int i = 0; i < Position::ColumnCount * Position::RowCount + SpareBlocks; ++i) {
        freeBlocks.push_back(std::make_unique<BlockView>(board.blockPanel));
        freeBlocks.back()->Disable();
    }
}

void MergeViewNormal::FindArea(Area& area, std::string_view name) const
{
    area.node = FindTransform(gameArea, name);
    area.blockPanel = FindTransform(area.node, "BlockPanel");
    area.gridPanel = FindTransform(area.node, "GridPanel");
    if (!area.blockPanel || !area.gridPanel)
        throw std::runtime_error("The template MergeArea lacks a part of " + std::string(name));
}

void MergeViewNormal::OnInitGame()
{
    for (const Position cell : BoardCells) {
        auto& floor = floors[cell];
        floor
            = std::make_unique<GridView>(board.gridPanel, MergeLogic::GetPos(cell), MergeLogic::BLOCK_SCALE);
        const bool isDark = (cell.x + cell.y) % 2 != 0;
        floor->SetActive(isDark);
        if (isDark)
            floor->SetSprite("grid_floor");
        bagFloors[cell] = std::make_unique<BagGridView>(cell, bag.gridPanel);
    }
    const MergeLogic& rules = *MergeLogic::Instance();
    for (const Position cell : BoardCells) {
        PlaceBlock(board, cell, rules.GetAreaItem(cell));
        PlaceBlock(bag, cell, rules.GetBagItem(cell));
    }
    gameArea->SetActive(false);
}

void MergeViewNormal::OnClearView()
{
    for (const Position cell : BoardCells) {
        MakeBlockFree(board, cell);
        MakeBlockFree(bag, cell);
        floors[cell] = nullptr;
        bagFloors[cell] = nullptr;
    }
}

Action MergeViewNormal::WhileAlive(Action callback)
{
    return [self = Ref<MergeViewNormal>(this), callback = std::move(callback)] {
        if (self)
            callback();
    };
}

Action MergeViewNormal::UnlessLeft(Action callback)
{
    return [self = Ref<MergeViewNormal>(this), callback = std::move(callback), number = switchNumber] {
        if (self && self->switchNumber == number)
            callback();
    };
}

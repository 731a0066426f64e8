/*
 * Builds the board view from its template, fills it with floors and blocks, and takes it apart
 * again. OnInit must come first, as it finds the panels and sizes the grids that OnInitGame fills.
 * OnClearView empties the cells but keeps the grids, so they can be filled anew. Callbacks that
 * may come after the view's end, or after a later switch, are wrapped by WhileAlive or UnlessLeft.
 */
#include "framework/AppExtensions.h"
#include "framework/State.h"
#include "merging/MergeBoard.h"
#include "merging/view/BlockView.h"
#include "merging/view/GridView.h"
#include "merging/view/MergeBoardView.h"

#include <stdexcept>

using AppExtensions::FindTransform;

MergeBoardView::MergeBoardView(std::string itsTemplate)
    : areaTemplate(std::move(itsTemplate))
{
}

// What still runs ends with the blocks, and must not reach the rules any more.
MergeBoardView::~MergeBoardView()
{
    EndLife();
    // Named with its class, since the part of a derived class is already gone when this destructor
    // runs.
    MergeBoardView::OnClearView();
    // OnClearView has just put the blocks on this list, so it is emptied after that call and
    // before the area goes back to the pool.
    freeBlocks.clear();
    // The frame goes first, as it may hang inside the area. Either is null if OnInit did not get
    // that far.
    for (Node* node : { selectFrame.Get(), gameArea.Get() })
        if (node)
            CurrentPool().BackToPool(node);
}

void MergeBoardView::OnInit()
{
    Node* root = Board().Screen().BoardRoot();
    gameArea = CurrentPool().CreatePrefab(areaTemplate, root);
    if (!gameArea)
        throw std::runtime_error("A board needs the template " + areaTemplate);
    gameArea->SetName(areaTemplate);
    gameArea->SetLocalPosition(Board().AREA_OFFSET);
    fadingPart = FindTransform(gameArea, "Fading");
    FindFace(board, "PlayArea");
    mergeMask = FindTransform(gameArea, "MergeMask");
    if (!fadingPart || !mergeMask)
        throw std::runtime_error("The template " + areaTemplate + " lacks Fading or MergeMask");
    mergeMask->SetActive(false);

    selectFrame = CurrentPool().CreatePrefab("SelectFrame", board.blockPanel);
    selectFrame->SetLocalScale(MergeBoard::BLOCK_SCALE);
    selectFrame->SetActive(false);
    // This mask belongs to the screen and not to the template. It may be missing, so
    // SetGameAreaActive tests for it.
    underMask = FindTransform(root, "MergeUnderMask");

    const ItemGrid& items = Board().AreaItems();
    floors = Grid<std::unique_ptr<GridView>>(items.Row(), items.Col());
}

void MergeBoardView::FindFace(Face& face, std::string_view name) const
{
    face.node = FindTransform(gameArea, name);
    face.blockPanel = FindTransform(face.node, "BlockPanel");
    face.gridPanel = FindTransform(face.node, "GridPanel");
    if (!face.blockPanel || !face.gridPanel)
        throw std::runtime_error("The template " + areaTemplate + " lacks a part of " + std::string(name));
    face.blocks = Grid<BlockPtr>(Board().AreaItems().Row(), Board().AreaItems().Col());
}

void MergeBoardView::OnInitGame()
{
    for (const Position cell : floors.Cells()) {
        if (!Board().HasGridDatas(cell))
            continue;
        auto& floor = floors[cell];
        floor = std::make_unique<GridView>(board.gridPanel, Board().GetPos(cell), MergeBoard::BLOCK_SCALE);
        const std::string sprite = FloorSprite(cell);
        // A floor without a sprite is kept but hidden, because GetFloorPos still needs its
        // position.
        floor->SetActive(!sprite.empty());
        if (!sprite.empty())
            floor->SetSprite(sprite);
        PlaceBlock(board, cell, Board().GetAreaItem(cell));
    }
    gameArea->SetActive(false);
}

void MergeBoardView::OnClearView()
{
    for (const Position cell : floors.Cells()) {
        MakeBlockFree(board, cell);
        floors[cell] = nullptr;
    }
}

Action MergeBoardView::WhileAlive(Action callback)
{
    return [self = Ref<MergeBoardView>(this), callback = std::move(callback)] {
        if (self)
            callback();
    };
}

Action MergeBoardView::UnlessLeft(Action callback)
{
    // ShowView, HideView and Turn raise switchNumber. A callback wrapped at number 4 does nothing
    // once the number is 5, so a switch must raise it before it wraps its own callbacks.
    return [self = Ref<MergeBoardView>(this), callback = std::move(callback), number = switchNumber] {
        if (self && self->switchNumber == number)
            callback();
    };
}

/*
 * Raises board items, bag cells and scene objects above a lesson's mask and restores them later.
 * Cells get a higher sorting order, and the old one is stored. Objects move to the panel, and a
 * placeholder holds their place. Lifting starts by putting back what the same kind of call lifted
 * before, so nothing is stored in its lifted state.
 */
#include "tutorial/FtueHighlights.h"

#include "board/MergeLogic.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/ScrollView.h"

#include <algorithm>

void FtueHighlights::LiftCells(const std::vector<Position>& cells)
{
    PutCellsBack();
    // The bag is asked just when the board has no item there, and the error comes when both fail.
    for (const Position cell : cells)
        if (!LiftBlock(cell) && !LiftBagCell(cell))
            Log::Error("Lesson: there is no item at {} to show", cell.ToString());
}

bool FtueHighlights::LiftBlock(Position cell)
{
    BlockView* view = MergeLogic::Instance()->GetMergeBlockView(cell);
    if (!view)
        return false;
    blocks.push_back({ view, view->GetSortingOrder() });
    view->SetSortingOrder(BlockView::BlockOrder::FTUE);
    view->SetEffectOrder(BlockView::BlockOrder::FTUE);
    return true;
}

bool FtueHighlights::LiftBagCell(Position cell)
{
    const MergeLogic& board = *MergeLogic::Instance();
    BagGridView* view = board.IsBagOpen() ? board.GetBagGridView(cell) : nullptr;
    if (!view)
        return false;
    bagCells.push_back({ view, view->GetSortingOrder() });
    view->SetSortingOrder(BagGridView::BagGridOrder::FTUE);
    return true;
}

void FtueHighlights::PutCellsBack()
{
    // The list is emptied before the loop, so a second call finds nothing to do. A view may have
    // been destroyed meanwhile, hence the test.
    for (const auto& [view, order] : std::exchange(blocks, {}))
        if (view) {
            view->SetSortingOrder(order, true);
            view->SetEffectOrder(order, true);
        }
    for (const auto& [view, order] : std::exchange(bagCells, {}))
        if (view)
            view->SetSortingOrder(order, true);
}

void FtueHighlights::LiftObjects(const std::vector<std::string>& paths)
{
    PutObjectsBack();
    for (const std::string& path : paths) {
        Node* object = Scene::Find(path);
        if (!object) {
            Log::Error("Lesson: there is no {} to show", path);
            continue;
        }
        // Scrolled first, while the object is still inside its list: afterwards it keeps its place
        // on the screen.
        if (const auto list = object->GetInParents<ScrollView>())
            list->MoveIntoSight(*object);
        Node* placeholder = Node::CreateRect("Placeholder", object->Parent(), object->GetRectLayout());
        placeholder->SetSiblingIndex(object->SiblingIndex());
        // A layout group sizes its children by this, so the gap stays as large as the object was.
        placeholder->Add<LayoutElement>()->SetPreferredSize(object->LocalRect().Size());
        const Vec2 size = object->LocalRect().Size();
        object->SetParentKeepingWorld(panel);
        object->SetSize(size); // one that filled its place would fill the screen
        objects.push_back({ path, object, placeholder });
    }
}

void FtueHighlights::PutObjectsBack()
{
    for (const auto& [path, object, placeholder] : std::exchange(objects, {})) {
        // The layout comes last, since changing the parent while keeping the world position
        // rewrites it. If the object is gone, the placeholder is still removed below.
        if (object && placeholder) {
            object->SetParentKeepingWorld(placeholder->Parent());
            object->SetSiblingIndex(placeholder->SiblingIndex());
            object->SetRectLayout(placeholder->GetRectLayout());
        }
        if (placeholder)
            placeholder->Destroy();
    }
}

Node* FtueHighlights::Find(const std::string& path) const
{
    // A lifted object hangs under the panel and no longer under its old path, so the list is
    // searched before the scene.
    const auto lifted = std::ranges::find(objects, path, &Lifted::path);
    return lifted != objects.end() && lifted->object ? lifted->object : Scene::Find(path);
}

#include "merging/view/GridView.h"

#include "engine/draw/SpriteRenderer.h"
#include "framework/AppExtensions.h"
#include "framework/State.h"

GridView::GridView(Node* parent, Vec3 place, Vec3 scale)
    : transform(CurrentPool().CreatePrefab("MergeGrid", parent))
    , floor(AppExtensions::FindComponent<SpriteRenderer>(transform, "GridFloor"))
{
    transform->SetLocalPosition(place);
    transform->SetLocalScale(scale);
    SetActive(true); // the pool keeps a floor as it was left
}

GridView::~GridView()
{
    if (transform)
        CurrentPool().BackToPool(transform);
}

void GridView::SetSprite(std::string_view sprite)
{
    AppExtensions::SetSprite(floor, sprite);
}

void GridView::SetActive(bool isActive)
{
    AppExtensions::SetActive(floor, isActive);
}

Vec3 GridView::GetPos() const
{
    return transform->Position();
}

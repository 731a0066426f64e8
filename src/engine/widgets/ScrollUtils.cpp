#include "engine/widgets/ScrollUtils.h"

#include "engine/core/Log.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/ScrollView.h"

namespace {
// How far the window's beginning lies behind the content's, as a share of what the window does not show.
float ShareOfWay(const ScrollView& view, float Vec2::*axis, int index, float pixelOffset)
{
    const Node& content = *view.Content();
    const float hidden = content.LocalRect().Size().*axis - view.GetNode().LocalRect().Size().*axis;
    if (hidden <= 0)
        return 0;
    const float step
        = content.Child(0)->LocalRect().Size().*axis + content.Get<LayoutGroup>()->Spacing().*axis;
    return Clamp01((static_cast<float>(index) * step + pixelOffset) / hidden);
}
}

float ScrollUtils::GetScrollViewNormalizedPosition(
    const ScrollView& view, int currentIndex, bool inverse, float pixelOffset)
{
    const float start = inverse ? 1 : 0;
    const bool isRow = view.WantsDrag({ 1, 0 }), isColumn = view.WantsDrag({ 0, 1 });
    if (!isRow && !isColumn)
        return start;
    const Node* content = view.Content();
    const auto group = content ? content->Get<LayoutGroup>() : nullptr;
    const auto direction = isRow ? LayoutGroup::Direction::Row : LayoutGroup::Direction::Column;
    if (isRow == isColumn || !group || group->GetDirection() != direction || content->ChildCount() == 0) {
        Log::Error("{} is no row or column of items to scroll to", view.Label());
        return start;
    }
    const float share = ShareOfWay(view, isRow ? &Vec2::x : &Vec2::y, currentIndex, pixelOffset);
    return inverse ? 1 - share : share;
}

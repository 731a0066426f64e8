#include "engine/widgets/PageView.h"

#include "engine/scene/Fields.h"

void PageView::pageTo(int index)
{
    curIndex = index;
}

void PageView::SetDefaultIndex(int index)
{
    curIndex = index;
}

void PageView::OnBeginDrag(const PointerEvent&) { }
void PageView::OnEndDrag(const PointerEvent&) { }
void PageView::OnCreate() { }
void PageView::OnUpdate() { }

void PageView::Describe(Fields& field)
{
    field("recoverSpeed", recoverSpeed);
    field("dragSpeedLimit", dragSpeedLimit);
    field("maxSpeedCheckTime", maxSpeedCheckTime);
}

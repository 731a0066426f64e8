#include "ui/UseChildHeight.h"

#include "engine/scene/Fields.h"
#include "engine/widgets/Layout.h"

void UseChildHeight::OnLateUpdate()
{
    if (!child)
        return;
    Layout::Settle(child); // it may follow its text
    const float width = GetNode().LocalRect().width, height = child->LocalRect().height + heightOffset;
    if (GetNode().LocalRect().height != height)
        GetNode().SetSize({ width, height });
}

void UseChildHeight::Describe(Fields& field)
{
    field("child", child);
    field("heightOffset", heightOffset);
}

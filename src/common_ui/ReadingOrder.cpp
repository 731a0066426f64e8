/*
 * Mirrors its node when the language changes between Arabic and another. beginsAtRight records how
 * the node stands, so Refresh turns it only when that differs, and the same step turns it back.
 */
#include "common_ui/ReadingOrder.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Layout.h"
#include "framework/LocalizationManager.h"

namespace {
void ChangeSides(const Node& root)
{
    if (const auto group = root.Get<LayoutGroup>())
        group->ChangeSides();
    for (const auto& child : root.Children()) {
        RectLayout layout = child->GetRectLayout();
        // Anchors from 0.1 to 0.3 become 0.7 to 0.9; the two swap, so that the smaller stays the
        // minimum.
        layout.anchorMin.x = 1 - std::exchange(layout.anchorMax.x, 1 - layout.anchorMin.x);
        layout.pivot.x = 1 - layout.pivot.x;
        layout.position.x = -layout.position.x;
        child->SetRectLayout(layout);
        ChangeSides(*child);
    }
}
}

void ReadingOrder::Describe(Fields& field)
{
    field("turnsPicture", turnsPicture);
    field("beginsAtRight", beginsAtRight);
}

void ReadingOrder::Refresh()
{
    const bool isArabic = LocalizationManager::CurLanguage() == GameLanguage::Arabic;
    if (std::exchange(beginsAtRight, isArabic) == isArabic)
        return;
    if (turnsPicture)
        GetNode().SetLocalScale({ -GetNode().LocalScale().x, 1, 1 });
    else
        ChangeSides(GetNode());
}

#include "ui/PageSelector.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Button.h"

#include <fmt/format.h>

Button* PageSelector::GetButton(int index) const
{
    const Node* button = GetNode().FindDeep(fmt::format("Btn{}", index + 1));
    return button ? button->Get<Button>() : nullptr;
}

void PageSelector::Init(int) { }

bool PageSelector::CanClickBtn(int)
{
    return false;
}

void PageSelector::StartMove(int) { }
void PageSelector::OnUpdate() { }

void PageSelector::Describe(Fields& field)
{
    field("icons", icons);
    field("moveDuration", moveDuration);
    field("bigItemTime", bigItemTime);
    field("deltaY", deltaY);
    field("btnPosY", btnPosY);
}

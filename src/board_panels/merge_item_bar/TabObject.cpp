#include "board_panels/merge_item_bar/TabObject.h"

#include "common_ui/RemindDotManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "ui/AgileManager.h"

namespace {
constexpr float MarkDelay = 0.1f;
}

UIMergeItemBar::TabObject::TabObject(Node* transform)
    : btn(transform->Get<Button>())
    , select(transform->FindPath("Select"))
    , dot(transform->FindPath("Dot"))
    , icon(transform->FindPath("Icon")->Get<Image>())
{
    SetDotActive(false);
}

void UIMergeItemBar::TabObject::SetSelectActive(bool isActive, bool isUIShow)
{
    if (!isActive || !isUIShow) {
        select->SetActive(isActive);
        return;
    }
    AgileManager::Mode2("UIMergeItemBar_Tab", &btn->GetNode())
        .TimeAction(MarkDelay,
            [mark = select](Node*) {
                if (mark)
                    mark->SetActive(true);
            })
        .Play();
}

void UIMergeItemBar::TabObject::SetOpen(bool isOpen)
{
    icon->SetGrey(!isOpen);
}

void UIMergeItemBar::TabObject::SetDotCount(int count)
{
    RemindDotManager::Instance()->Show(dot, count);
}

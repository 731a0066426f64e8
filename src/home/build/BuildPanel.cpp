#include "home/build/BuildPanel.h"

#include "engine/scene/Node.h"
#include "ui/UIAgileObject.h"

#include <utility>

BuildPanel::BuildPanel(Node* newPanel, std::string_view newShow, std::string_view newHide)
    : panel(newPanel)
    , show(newShow)
    , hide(newHide)
{
}

void BuildPanel::SetShown(bool shows)
{
    if (std::exchange(isShown, shows) == shows)
        return;
    auto* object = panel->GetOrAdd<UIAgileObject>();
    object->Stop();
    panel->SetActive(true);
    object
        ->OnAllComplete([node = panel, shows] {
            if (node)
                node->SetActive(shows);
        })
        .Play(shows ? show : hide);
}

void BuildPanel::HideAtOnce()
{
    panel->GetOrAdd<UIAgileObject>()->Stop();
    panel->SetActive(isShown = false);
}

#include "common_ui/WindowSurroundings.h"

#include "common_ui/Novelty.h"
#include "common_ui/UIMask.h"
#include "engine/scene/Fields.h"
#include "events/balloon/HotAirBalloonManager.h"
#include "shell/FingerManager.h"
#include "ui/UIWindowAnimation.h"
#include "ui/UIWindowManager.h"

#include <algorithm>

void WindowSurroundings::Describe(Fields& field)
{
    field("mask", mask, { "dim", "clear", "keep" });
    field("balloon", balloon, { "returns", "leaves", "stays" });
    field("mustBeAnswered", mustBeAnswered);
    field("staysInFront", staysInFront);
    field("comesUnasked", comesUnasked);
}

const WindowSurroundings& WindowSurroundings::Of(const UIWindow& window)
{
    static const WindowSurroundings usual;
    const Node* root = window.Transform();
    const auto own = root ? root->Get<WindowSurroundings>() : nullptr;
    return own ? *own : usual;
}

void WindowSurroundings::OnShowing(const UIWindow& window)
{
    for (const auto& other : UIWindowManager::Instance()->GetUIWindows())
        if (other->Activite() && Of(*other).staysInFront)
            other->Transform()->SetAsLastSibling();
    const WindowSurroundings& around = Of(window);
    if (window.GetLayerType() == LayerType::PopUp && around.mask != Mask::Keep)
        UIMask::NeedActive(around.mask == Mask::Dim);
    if (around.balloon == Balloon::Stays)
        return;
    if (auto* fingers = FingerManager::Instance())
        fingers->HideAllFinger();
    if (auto* balloons = HotAirBalloonManager::Instance())
        balloons->HideBalloon();
}

void WindowSurroundings::OnHiding(const UIWindow& window)
{
    const WindowSurroundings& around = Of(window);
    auto* balloons = HotAirBalloonManager::Instance();
    if (balloons && around.balloon == Balloon::Returns)
        balloons->RebackBalloon();
    if (around.mask == Mask::Dim) // a clear one may have led to a window that dims
        UIMask::NeedActive(false);
}

// What the answer leads to begins when the window has gone.
bool WindowSurroundings::AwaitsAnswer()
{
    return std::ranges::any_of(UIWindowManager::Instance()->GetUIWindows(), [](const auto& window) {
        return (window->Activite() || window->State() == UIWindowState::Hiding) && Of(*window).mustBeAnswered;
    });
}

bool WindowSurroundings::Surprises(const UIWindow& window)
{
    const UIWindow* before = window.PopFrom(); // what opens in the place of such a window surprises as much
    if (!Of(window).comesUnasked && (!before || !Of(*before).comesUnasked))
        return false;
    return !Novelty(Clock::GameTime() - window.ActiveDuration()).TakesTap();
}

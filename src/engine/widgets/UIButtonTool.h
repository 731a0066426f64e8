#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Pointer.h"

// Tells when the button beside it is pressed and when it is let go, for one that does something as long as it
// is held.
class UIButtonTool final : public Component, public PointerHandler {
public:
    void SetOnPointerDown(Action callback) { onPointerDown = std::move(callback); }
    void ClearOnPointerDown() { onPointerDown = nullptr; }
    // Also when it is released elsewhere.
    void SetOnPointerUp(Action callback) { onPointerUp = std::move(callback); }
    void ClearOnPointerUp() { onPointerUp = nullptr; }

    bool WantsPress() const override { return true; }
    void OnPointerDown(const PointerEvent&) override { onPointerDown(); }
    void OnPointerUp(const PointerEvent&) override { onPointerUp(); }

private:
    Action onPointerDown, onPointerUp;
};

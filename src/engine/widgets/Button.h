#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Pointer.h"

class Graphic;

// Something to tap: it shrinks a little under the finger and grows back with a small swing.
// A component that is disabled hears nothing; one that is not interactable also looks faded.
class Button : public Component, public PointerHandler {
public:
    Event<> clicked;

    void SetInteractable(bool can);
    // As if it had been tapped, for code.
    void Click();

    bool WantsPress() const override { return true; }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& field) override;

private:
    void SwingTo(float size, float seconds, Ease ease);
    void Rest();
    void RefreshTint();

    bool interactable = true;
    bool shrinks = true; // off for backdrops and large panels
    Color disabledColor { 0.78f, 0.78f, 0.78f, 0.6f };
    bool isPressed = false;
    float size = 1; // where the swing is
    Tween swing;
};

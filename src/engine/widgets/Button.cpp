#include "engine/widgets/Button.h"

#include "engine/scene/Fields.h"
#include "engine/widgets/Graphic.h"

namespace {
constexpr float PressedSize = 0.92f;
constexpr float ShrinkSeconds = 0.06f;
constexpr float GrowSeconds = 0.2f;
}

void Button::SetInteractable(bool can)
{
    interactable = can;
    RefreshTint();
}

void Button::Click()
{
    if (interactable)
        clicked();
}

void Button::OnPointerDown(const PointerEvent&)
{
    if (!interactable)
        return;
    isPressed = true;
    if (shrinks)
        SwingTo(PressedSize, ShrinkSeconds, Ease::OutQuad);
}

void Button::OnPointerUp(const PointerEvent&)
{
    if (!std::exchange(isPressed, false))
        return;
    if (shrinks && IsActiveAndEnabled()) {
        SwingTo(1, GrowSeconds, Ease::OutBack);
        GetNode().SetPressedSize(1); // until the tween's next step, for the finger at its edge
    }
}

void Button::OnPointerClick(const PointerEvent&)
{
    Click();
}
void Button::OnEnable()
{
    RefreshTint();
}
void Button::OnDisable()
{
    Rest();
}

void Button::SwingTo(float newSize, float seconds, Ease ease)
{
    swing.Kill();
    swing = Tweens::Value(
        this, [this] { return size; }, [this](float step) { GetNode().SetPressedSize(size = step); }, newSize,
        seconds);
    swing.SetEase(ease);
}

void Button::Rest()
{
    swing.Kill();
    GetNode().SetPressedSize(size = 1);
}

void Button::RefreshTint()
{
    if (const auto graphic = GetNode().Get<Graphic>())
        graphic->SetTint(interactable ? Color {} : disabledColor);
}

void Button::Describe(Fields& field)
{
    field("interactable", interactable);
    field("shrinks", shrinks);
    field("disabledColor", disabledColor);
}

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
    if (size != 1 && IsActiveAndEnabled()) {
        SwingTo(1, GrowSeconds, Ease::OutBack);
        // Until the tween's next step it has its full size: for the finger at its edge, and for whoever
        // notes the scale in a click.
        GetNode().SetLocalScale(shownScale = restScale);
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
    if (size == 1)
        restScale = shownScale = GetNode().LocalScale();
    swing = Tweens::Value(
        this, [this] { return size; }, [this](float step) { ShowSize(step); }, newSize, seconds);
    swing.SetEase(ease);
    if (newSize == 1)
        swing.OnComplete([this] { Rest(); });
}

void Button::ShowSize(float newSize)
{
    // Someone else moves the scale now, and that goes before.
    if (GetNode().LocalScale() != shownScale) {
        swing.Kill();
        size = 1;
        return;
    }
    size = newSize;
    GetNode().SetLocalScale(shownScale = restScale * size);
}

void Button::Rest()
{
    swing.Kill();
    if (size != 1)
        ShowSize(1);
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

#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Pointer.h"

class ScrollView;

// A bar whose `handle` shows, and lets the finger choose, a place between 0 and 1: the left or lower end is
// 0. With a `view` it moves that one and follows it.
class Scrollbar final : public Component, public PointerHandler {
public:
    Event<float> valueChanged;

    float Value() const { return value; }
    void SetValue(float newValue);
    // The share of the bar that the handle takes.
    float Size() const { return size; }

    bool WantsPress() const override { return true; }
    bool WantsDrag(Vec2 way) const override { return isVertical ? way.y != 0 : way.x != 0; }
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEnable() override;
    void OnLateUpdate() override;
    void Describe(Fields& field) override;

private:
    void Follow(Vec2 screen);
    void PlaceHandle();

    float value = 0;
    float size = 0.2f;
    bool isVertical = false;
    Ref<Node> handle;
    Ref<ScrollView> view;
};

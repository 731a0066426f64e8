#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Pointer.h"

class Node;

// A switch that is on or off; `mark` is shown while it is on.
class Toggle final : public Component, public PointerHandler {
public:
    Event<bool> valueChanged;

    bool IsOn() const { return isOn; }
    void SetOn(bool on);
    void SetOnQuietly(bool on); // without telling the listeners

    bool WantsPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;
    void OnEnable() override;
    void Describe(Fields& field) override;

private:
    bool isOn = false;
    Ref<Node> mark;
};

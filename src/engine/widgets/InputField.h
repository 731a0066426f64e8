#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Pointer.h"

#include <string>

class Text;
struct Touch;

// One line of text that the player types, shown by `text`, or by `placeholder` while it is empty.
class InputField final : public Component, public PointerHandler {
public:
    Event<const std::string&> valueChanged;
    Event<const std::string&> submitted; // at return, or when another place is tapped

    const std::string& Value() const { return value; }
    void SetValue(std::string newValue); // tells the listeners when it differs
    std::size_t Length() const; // as maxLength counts

    bool WantsPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    void Describe(Fields& field) override;

private:
    void Focus();
    void LoseFocus();
    void Submit();
    void OnTap(const Touch& touch);
    void Type(std::string_view typed);
    void Show();
    void PlaceCaret();

    std::string value;
    std::size_t maxLength = 0; // in UTF-16 units; 0 for no limit
    Ref<Text> text;
    Ref<Text> placeholder;
    bool isFocused = false;
    Ref<Node> caret;
};

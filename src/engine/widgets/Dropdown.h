#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Pointer.h"

#include <string>
#include <vector>

class Text;
struct Touch;

// Shows one of several options; a tap opens `list`, where `row`, a hidden button with a text, is copied for
// each.
class Dropdown final : public Component, public PointerHandler {
public:
    Event<int> valueChanged;

    // The index of the option that is shown.
    int Value() const { return value; }
    void SetValue(int index);
    void SetValueQuietly(int index); // without telling the listeners
    const std::vector<std::string>& Options() const { return options; }
    // Replaces them all and shows the first, quietly.
    void SetOptions(std::vector<std::string> newOptions);

    bool WantsPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& field) override;

private:
    void Open();
    void Close();
    void Choose(int index);
    void OnTap(const Touch& touch);

    std::vector<std::string> options;
    int value = 0;
    bool isOpen = false;
    Ref<Text> text;
    Ref<Node> list;
    Ref<Node> row;
    std::vector<Ref<Node>> rows;
};

#include "engine/widgets/Dropdown.h"

#include "engine/input/Input.h"
#include "engine/scene/Fields.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/HitTest.h"

void Dropdown::SetValue(int index)
{
    if (index == value)
        return;
    SetValueQuietly(index);
    valueChanged(value);
}

void Dropdown::SetValueQuietly(int index)
{
    value = std::clamp(index, 0, std::max(0, static_cast<int>(options.size()) - 1));
    if (text)
        text->SetValue(options.empty() ? "" : options[static_cast<std::size_t>(value)]);
}

void Dropdown::SetOptions(std::vector<std::string> newOptions)
{
    Close();
    options = std::move(newOptions);
    SetValueQuietly(0);
}

void Dropdown::OnPointerClick(const PointerEvent&)
{
    if (isOpen)
        Close();
    else
        Open();
}

void Dropdown::OnEnable()
{
    if (list)
        list->SetActive(false);
    SetValueQuietly(value);
}

void Dropdown::OnDisable()
{
    Close();
}

void Dropdown::Open()
{
    if (!list || !row)
        return;
    isOpen = true;
    row->SetActive(false);
    for (int i = 0; i < static_cast<int>(options.size()); ++i) {
        Node* option = row->CopyTo(row->Parent());
        rows.push_back(option);
        option->SetActive(true);
        if (const auto label = option->GetInChildren<Text>())
            label->SetValue(options[static_cast<std::size_t>(i)]);
        if (const auto button = option->GetInChildren<Button>())
            button->clicked.Add([this, i] { Choose(i); });
    }
    list->SetActive(true);
    Gestures::Tap().Add({ this, &Dropdown::OnTap });
}

void Dropdown::Close()
{
    if (!std::exchange(isOpen, false))
        return;
    Gestures::Tap().Remove({ this, &Dropdown::OnTap });
    for (const Ref<Node>& option : rows)
        if (option)
            option->Destroy();
    rows.clear();
    if (list)
        list->SetActive(false);
}

void Dropdown::Choose(int index)
{
    Close();
    SetValue(index);
}

// A tap on another place closes the list.
void Dropdown::OnTap(const Touch& touch)
{
    Graphic* touched = TouchedGraphic(touch.position);
    if (!touched || !touched->GetNode().IsInside(&GetNode()))
        Close();
}

void Dropdown::Describe(Fields& field)
{
    field("options", options);
    field("value", value);
    field("text", text);
    field("list", list);
    field("row", row);
}

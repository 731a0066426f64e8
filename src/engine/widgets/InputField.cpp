#include "engine/widgets/InputField.h"

#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/scene/Fields.h"
#include "engine/text/Text.h"
#include "engine/widgets/HitTest.h"

namespace {
constexpr double BlinkSeconds = 0.5;
constexpr float CaretWidth = 4;

bool IsInsideLetter(char byte)
{
    return (byte & 0xC0) == 0x80;
}

// As phones and the game's servers count: letters beyond the first 65,536 are two units.
std::size_t CountUnits(std::string_view utf8)
{
    std::size_t units = 0;
    for (char byte : utf8)
        if (!IsInsideLetter(byte))
            units += static_cast<unsigned char>(byte) >= 0xF0 ? 2 : 1;
    return units;
}

void RemoveLastLetter(std::string& utf8)
{
    while (!utf8.empty() && IsInsideLetter(utf8.back()))
        utf8.pop_back();
    if (!utf8.empty())
        utf8.pop_back();
}

// The letter at the start of a text, with all its bytes.
std::string_view FirstLetter(std::string_view utf8)
{
    std::size_t length = 1;
    while (length < utf8.size() && IsInsideLetter(utf8[length]))
        ++length;
    return utf8.substr(0, length);
}
}

void InputField::SetValue(std::string newValue)
{
    if (value == newValue)
        return;
    value = std::move(newValue);
    Show();
    valueChanged(value);
}

void InputField::OnPointerClick(const PointerEvent&)
{
    Focus();
}

void InputField::OnEnable()
{
    if (text)
        text->SetMarkup(false);
    Show();
}

void InputField::OnDisable()
{
    if (isFocused)
        LoseFocus();
}

void InputField::Focus()
{
    if (std::exchange(isFocused, true))
        return;
    Input::ShowKeyboard(true);
    Gestures::Tap().Add({ this, &InputField::OnTap });
    Show();
}

void InputField::LoseFocus()
{
    isFocused = false;
    Gestures::Tap().Remove({ this, &InputField::OnTap });
    Input::ShowKeyboard(false);
    if (caret)
        caret->SetActive(false);
}

void InputField::Submit()
{
    LoseFocus();
    submitted(value);
}

void InputField::OnTap(const Touch& touch)
{
    Graphic* touched = TouchedGraphic(touch.position);
    if (!touched || !touched->GetNode().IsInside(&GetNode()))
        Submit();
}

void InputField::OnUpdate()
{
    if (!isFocused)
        return;
    if (!Input::TypedText().empty())
        Type(Input::TypedText());
    if (caret)
        caret->SetActive(isFocused && std::fmod(Clock::RealTime(), BlinkSeconds * 2) < BlinkSeconds);
}

std::size_t InputField::Length() const
{
    return CountUnits(value);
}

void InputField::Type(std::string_view typed)
{
    std::string edited = value;
    bool isDone = false;
    while (!typed.empty() && !isDone) {
        const std::string_view letter = FirstLetter(typed);
        typed.remove_prefix(letter.size());
        if (letter == "\b")
            RemoveLastLetter(edited);
        else if (letter == "\n")
            isDone = true;
        else if (maxLength == 0 || CountUnits(edited) + CountUnits(letter) <= maxLength)
            edited += letter;
    }
    SetValue(std::move(edited));
    if (isDone)
        Submit();
}

void InputField::Show()
{
    if (text)
        text->SetValue(value);
    if (placeholder)
        placeholder->GetNode().SetActive(value.empty());
    if (isFocused)
        PlaceCaret();
}

// Behind the last letter.
void InputField::PlaceCaret()
{
    if (!text)
        return;
    if (!caret) {
        caret = Node::CreateRect("Caret", &text->GetNode());
        auto* line = caret->Add<Image>();
        line->SetColor(text->GetColor());
        line->SetTakesTouches(false);
    }
    const float side = static_cast<float>(text->HorizontalAlign()) / 2; // 0 left, 1 right
    const float end = value.empty() ? 0 : text->PreferredSize().x * (1 - side);
    caret->SetRectLayout({ .anchorMin = { side, 0.5f },
        .anchorMax = { side, 0.5f },
        .position = { end, 0 },
        .size = { CaretWidth, text->FontSize() } });
}

void InputField::Describe(Fields& field)
{
    field("value", value);
    field("maxLength", maxLength);
    field("text", text);
    field("placeholder", placeholder);
}

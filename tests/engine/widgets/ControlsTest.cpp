/*
 * Plays taps, drags and typing against an input field, a toggle, a dropdown and a scrollbar built
 * from JSON. Listeners collect what a control tells into a string or list, which is compared at
 * the end, so a call too many fails as well as a missing one. What the user would see is checked
 * on the child nodes.
 */
#include "WidgetScreen.h"

#include "engine/text/Text.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Scrollbar.h"
#include "engine/widgets/Toggle.h"

namespace {

using ControlsTest = WidgetScreen;

TEST_F(ControlsTest, AnInputFieldTakesWhatIsTypedWhileItIsChosen)
{
    const auto field = Make(R"({ "size": [400, 80], "Image": {},
        "InputField": { "maxLength": 5, "text": "Text", "placeholder": "Hint" },
        "children": [ { "name": "Text", "size": [400, 80], "Text": {} }, { "name": "Hint", "size": [400, 80], "Text": {} } ] })")
                           ->Get<InputField>();
    std::string heard;
    field->valueChanged.Add([&heard](const std::string& value) { heard += value + ","; });
    field->submitted.Add([&heard](const std::string& value) { heard += value + "!"; });
    const auto type = [](std::string_view text) {
        Input::TypeText(text);
        // Typed text is handed in first and reaches the field during the frame that follows.
        StepFrame(1 / 60.0);
    };

    // Nothing is chosen yet, so these letters must not turn up later.
    type("lost");
    Tap({ 0, 0 });
    type("é日");
    // The face is typed and taken back within one frame. The value ends as it was, and the
    // listener hears nothing of it.
    type("😀\b");
    EXPECT_EQ(field->Value(), "é日");
    // The two letters before count 1 each, the face 2 and the a 1, which makes 5; the b finds no
    // room.
    type("😀ab");
    EXPECT_EQ(field->Value(), "é日😀a") << "the face counts as two";
    EXPECT_EQ(root->FindDeep("Text")->Get<Text>()->Value(), "é日😀a");
    EXPECT_FALSE(root->FindDeep("Hint")->IsActive());
    // This is still inside the field, which is 400 wide, so it stays chosen and the next key
    // works. The tap at 500 is outside and submits.
    Tap({ 100, 0 });
    type("\b");
    Tap({ 0, 500 });
    type("lost");
    EXPECT_EQ(heard, "é日,é日😀a,é日😀,é日😀!");
}

TEST_F(ControlsTest, AToggleShowsItsMarkAndTellsOfChanges)
{
    const auto toggle = Make(R"({ "size": [100, 100], "Image": {}, "Toggle": { "mark": "Mark" },
        "children": [ { "name": "Mark", "size": [50, 50], "Image": {} } ] })")
                            ->Get<Toggle>();
    std::string heard;
    toggle->valueChanged.Add([&heard](bool isOn) { heard += isOn ? "on " : "off "; });
    EXPECT_FALSE(root->FindDeep("Mark")->IsActive());
    Tap({ 0, 0 });
    EXPECT_TRUE(root->FindDeep("Mark")->IsActive());
    // The quiet change isn't told, and the SetOn after it changes nothing, so the next tap is
    // heard as a second on.
    toggle->SetOnQuietly(false);
    toggle->SetOn(false);
    Tap({ 0, 0 });
    EXPECT_EQ(heard, "on on ");
}

TEST_F(ControlsTest, ADropdownOffersItsOptionsAndClosesWhenAnotherPlaceIsTapped)
{
    const auto dropdown = Make(R"({ "size": [300, 100], "Image": {},
        "Dropdown": { "options": ["a"], "text": "Label", "list": "List", "row": "List/Row" },
        "children": [ { "name": "Label", "size": [300, 100], "Text": {} },
            { "name": "List", "position": [0, -50], "size": [300, 10], "pivot": [0.5, 1],
              "LayoutGroup": { "direction": "column" },
              "children": [ { "name": "Row", "size": [300, 100], "Image": {}, "Button": {}, "Text": {} } ] } ] })")
                              ->Get<Dropdown>();
    std::vector<int> heard;
    dropdown->valueChanged.Add([&heard](int value) { heard.push_back(value); });
    dropdown->SetOptions({ "Local", "Test", "Release" });
    dropdown->SetValueQuietly(2);
    EXPECT_EQ(root->FindDeep("Label")->Get<Text>()->Value(), "Release");

    Tap({ 0, 0 });
    EXPECT_TRUE(root->FindDeep("List")->IsActive());
    Tap({ 0, 500 });
    EXPECT_FALSE(root->FindDeep("List")->IsActive());
    Tap({ 0, 0 });
    // The list hangs down from -50 with rows 100 high: Local to -150, then Test to -250. So -200
    // is the middle of Test, at index 1.
    Tap({ 0, -200 });
    EXPECT_EQ(heard, std::vector { 1 });
    EXPECT_EQ(root->FindDeep("Label")->Get<Text>()->Value(), "Test");
    EXPECT_FALSE(root->FindDeep("List")->IsActive());
}

TEST_F(ControlsTest, AScrollbarAndItsViewFollowEachOther)
{
    Make(R"({ "children": [
        { "name": "View", "size": [500, 500], "Image": {}, "ScrollView": { "content": "Page" },
          "children": [ { "name": "Page", "size": [1500, 500] } ] },
        { "name": "Bar", "position": [0, -400], "size": [500, 50], "Image": {},
          "Scrollbar": { "size": 0.2, "handle": "Handle", "view": "../View" },
          "children": [ { "name": "Handle", "size": [0, 50], "Image": {} } ] } ] })");
    const auto view = root->FindDeep("View")->Get<ScrollView>();
    const Node* handle = root->FindDeep("Handle");
    view->SetNormalizedPosition({ 1, 0 });
    StepFrame(1 / 60.0);
    // A handle of 0.2 * 500 = 100 has 400 left to travel, with its middle going from -200 to 200.
    EXPECT_FLOAT_EQ(handle->LocalPosition().x, 200);
    EXPECT_FLOAT_EQ(handle->LocalRect().width, 100);
    // The finger moves 300 of those 400 back, so the view goes from 1 to 1 - 0.75 = 0.25.
    Drag({ 200, -400 }, { -100, -400 });
    EXPECT_NEAR(view->NormalizedPosition().x, 0.25f, 0.001f);
}

}

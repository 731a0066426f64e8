#include "WidgetScreen.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/UIButtonTool.h"

namespace {

class TouchTest : public WidgetScreen {
protected:
    // A button that writes down its name when it is clicked.
    Node* MakeButton(const char* json)
    {
        Node* node = Make(json);
        node->Get<Button>()->clicked.Add([this, node] { clicks += node->Name() + " "; });
        return node;
    }

    std::string ClicksOfTapAt(Vec2 place)
    {
        clicks.clear();
        Tap(place);
        return clicks;
    }

    std::string clicks;
};

TEST_F(TouchTest, TheTopMostPictureGetsTheClick)
{
    MakeButton(R"({ "name": "Low", "size": [400, 400], "Image": {}, "Button": {} })")->SetName("Low");
    Node* high = MakeButton(
        R"({ "name": "High", "position": [100, 0], "size": [400, 400], "Image": {}, "Button": {} })");
    high->SetName("High");

    EXPECT_EQ(ClicksOfTapAt({ 50, 0 }), "High ");
    EXPECT_EQ(ClicksOfTapAt({ -150, 0 }), "Low ");
    EXPECT_EQ(ClicksOfTapAt({ 500, 0 }), "");

    Node* low = root->FindPath("Low");
    low->Get<Image>()->SetSortingOrder(1);
    EXPECT_EQ(ClicksOfTapAt({ 50, 0 }), "Low ") << "the sorting order goes before the order in the tree";
    high->Add<SortingGroup>()->SetSortingOrder(2);
    EXPECT_EQ(ClicksOfTapAt({ 50, 0 }), "High ");

    high->Add<AlphaGroup>()->SetTakesTouches(false);
    EXPECT_EQ(ClicksOfTapAt({ 50, 0 }), "Low ");
    low->SetActive(false);
    EXPECT_EQ(ClicksOfTapAt({ 50, 0 }), "");
}

TEST_F(TouchTest, ADoubleTapMeansNothingThatComesUpBetweenItsTaps)
{
    Node* shown = MakeButton(R"({ "name": "Shown", "size": [400, 400], "Image": {}, "Button": {} })");
    Node* below = MakeButton(R"({ "name": "Below", "size": [400, 400], "Image": {}, "Button": {} })");
    shown->SetName("Shown");
    below->SetName("Below");
    below->SetActive(false);
    shown->Get<Button>()->clicked.Add([=] { below->SetActive(true); });
    const auto clicksOfSecondTap = [this](double pause, Vec2 place) {
        root->FindPath("Below")->SetActive(false);
        Tap({ 0, 0 });
        clicks.clear();
        Wait(pause);
        Down(place);
        Up(place);
        return clicks;
    };
    EXPECT_EQ(clicksOfSecondTap(0.3, { 5, 5 }), "");
    EXPECT_EQ(clicksOfSecondTap(0.3, { 100, 0 }), "Below ");
    EXPECT_EQ(clicksOfSecondTap(0.5, { 5, 5 }), "Below ");
}

TEST_F(TouchTest, MasksAndShapesNarrowWhatIsTouched)
{
    Make(R"({ "size": [200, 200], "Mask": {}, "children": [
        { "name": "Inner", "size": [600, 600], "Image": {}, "Button": {} } ] })");
    const auto button = root->FindDeep("Inner")->Get<Button>();
    button->clicked.Add([this] { clicks += "Inner "; });
    EXPECT_EQ(ClicksOfTapAt({ 90, 90 }), "Inner ");
    EXPECT_EQ(ClicksOfTapAt({ 150, 0 }), "");

    MakeButton(R"({ "name": "Roof", "size": [200, 200], "Image": {}, "Button": {},
        "ImageForCollider": { "points": [[-100, -100], [100, -100], [0, 100]] } })")
        ->SetName("Roof");
    EXPECT_EQ(ClicksOfTapAt({ 0, 0 }), "Roof ");
    EXPECT_EQ(ClicksOfTapAt({ 90, 90 }), "Inner ") << "beside the polygon, what lies behind is touched";
}

TEST_F(TouchTest, AClickNeedsTheReleaseOverTheSameVisibleButton)
{
    Node* node = MakeButton(R"({ "size": [400, 100], "Image": {}, "Button": {} })");
    node->SetName("B");
    int held = 0;
    auto* tool = node->Add<UIButtonTool>();
    tool->SetOnPointerDown([&held] { ++held; });
    tool->SetOnPointerUp([&held] { --held; });

    Down({ 199, 49 });
    EXPECT_EQ(held, 1);
    Wait(0.1);
    EXPECT_NEAR(node->PressedSize(), 0.92f, 0.001f);
    Up({ 199, 49 });
    EXPECT_EQ(clicks, "B ") << "the shrunk button still takes a finger at its edge";
    Wait(0.5);
    EXPECT_EQ(node->PressedSize(), 1);

    clicks.clear();
    Down({ 0, 0 });
    Up({ 0, 300 });
    EXPECT_EQ(clicks, "");
    EXPECT_EQ(held, 0) << "a held button hears of a release outside";

    Down({ 0, 0 });
    node->SetActive(false);
    Up({ 0, 0 });
    EXPECT_EQ(clicks, "");
    EXPECT_EQ(held, 0) << "and of one while it is hidden";

    node->SetActive(true);
    Down({ 0, 0 });
    Make(R"({ "size": [1080, 2400], "Image": {} })");
    Up({ 0, 0 });
    EXPECT_EQ(clicks, "") << "a window has come up in between";
    EXPECT_EQ(held, 0);
}

TEST_F(TouchTest, HandlersMayFailOrDestroyWhatTheyBelongTo)
{
    Node* broken = MakeButton(R"({ "position": [0, 300], "size": [100, 100], "Image": {}, "Button": {} })");
    broken->Get<Button>()->clicked.Add([] { throw std::runtime_error("broken"); });
    Node* leaving = MakeButton(R"({ "size": [100, 100], "Image": {}, "Button": {} })");
    leaving->Add<UIButtonTool>()->SetOnPointerDown([leaving] { leaving->Destroy(); });

    Input::FingerDown(0, FromMiddle({ 0, 300 }));
    Input::FingerUp(0, FromMiddle({ 0, 300 }));
    Input::FingerDown(0, FromMiddle({ 0, 0 }));
    Input::FingerUp(0, FromMiddle({ 0, 0 }));
    StepFrame(1 / 60.0);
    EXPECT_EQ(clicks, "test(Clone) ");
    EXPECT_EQ(root->FindPath("test(Clone)"), broken);
}

TEST_F(TouchTest, GesturesHearAllTouchesAndKnowWhichBeganOnWidgets)
{
    std::string heard;
    const auto write = [&heard](const char* name) {
        return
            [&heard, name](const Touch& touch) { heard += std::string(name) + (touch.overUI ? "* " : " "); };
    };
    const Event<const Touch&>::Listener start = write("start"), swipe = write("swipe"), up = write("up"),
                                        tap = write("tap");
    Gestures::TouchStart().Add(start);
    Gestures::Swipe().Add(swipe);
    Gestures::TouchUp().Add(up);
    Gestures::Tap().Add(tap);
    Node* button = Make(R"({ "position": [0, 300], "size": [200, 200], "Image": {}, "Button": {} })");
    button->Get<Button>()->clicked.Add([&heard] { heard += "click "; });
    // A board's picture is no widget.
    Make(R"({ "position": [0, -300], "size": [200, 200], "layer": "Game", "Image": {} })");

    Tap({ 0, 300 });
    EXPECT_EQ(std::exchange(heard, ""), "start* up* tap* click ")
        << "the tap comes before the widget's click";
    Drag({ 0, -300 }, { 0, 300 }, 2);
    Up({ 0, 300 });
    EXPECT_EQ(std::exchange(heard, ""), "start swipe swipe up ")
        << "being over the UI is decided at the start";
    Down({ 0, 0 });
    Move({ 5, 5 });
    Input::CancelFingers();
    StepFrame(1 / 60.0);
    EXPECT_EQ(heard, "start up ") << "a cancelled touch is no tap";

    Gestures::TouchStart().Remove(start);
    Gestures::Swipe().Remove(swipe);
    Gestures::TouchUp().Remove(up);
    Gestures::Tap().Remove(tap);
}

}

#include "ui/UIAgileObject.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "ui/UITest.h"

using testing::ElementsAre;
using AnimState = UIAgileObject::AnimState;

namespace {

class AgileObjectTest : public UITest {
protected:
    UIAgileObject& Make(const char* name) { return *Node::CreateRect(name, ui)->Add<UIAgileObject>(); }
    static float ScaleOf(const UIAgileObject& object) { return object.GetNode().LocalScale().x; }

    UIAgileObject& star = Make("star");
};

TEST_F(AgileObjectTest, PlaysItsStepsOneAfterTheOther)
{
    star.OnTweenComplete([this](int step, int over, UITweenType) {
            notes.push_back(fmt::format("change {} of step {}", over, step));
        })
        .OnSubItemComplete([this](int step) { notes.push_back(fmt::format("step {}", step)); })
        .OnAllComplete(Note("all"))
        .Play("Twice");
    Wait(0.25f);
    EXPECT_THAT(notes, ElementsAre("change 1 of step 1", "step 1"));
    EXPECT_EQ(star.State(), AnimState::Playing);
    Wait(0.3f);
    EXPECT_THAT(notes, ElementsAre("change 1 of step 1", "step 1", "change 1 of step 2", "all"));
    EXPECT_FLOAT_EQ(ScaleOf(star), 4);
    EXPECT_EQ(star.State(), AnimState::Played);
    EXPECT_EQ(UIAgileObject::GetPlayingAgileCount(), 0);
}

// Screens wait for the end, so it comes whatever happens.
TEST_F(AgileObjectTest, TellsItsEndOnceHoweverItEnds)
{
    struct Case {
        const char* agile;
        std::function<void(UIAgileObject&)> then;
    };
    const Case cases[] = {
        { "Twice", [this](UIAgileObject&) { Wait(0.6f); } },
        { "Twice", [](UIAgileObject& object) { object.Stop(); } },
        { "Twice", [](UIAgileObject&) { UIAgileObject::StopAll(); } },
        { "Twice", [](UIAgileObject& object) { object.GetNode().SetActive(false); } },
        { "Twice", [](UIAgileObject& object) { object.GetNode().Destroy(); } },
        { "Twice", [](UIAgileObject& object) { object.Remove(); } },
        { "Twice", [](UIAgileObject& object) { Tweens::KillAllOf(&object.GetNode()), object.Stop(); } },
        { "Breathe", [](UIAgileObject&) {} },
        { "Empty", [](UIAgileObject&) {} },
        { "Unknown", [](UIAgileObject&) {} },
    };
    for (const Case& c : cases) {
        notes.clear();
        UIAgileObject& object = Make("object");
        object.OnAllComplete(Note("over")).Play(c.agile);
        c.then(object);
        Wait(1);
        EXPECT_THAT(notes, ElementsAre("over")) << "case " << &c - cases;
        EXPECT_EQ(UIAgileObject::GetPlayingAgileCount(), 0);
    }
}

TEST_F(AgileObjectTest, ARefusedPlayEndsWithTheOneBeforeIt)
{
    star.OnAllComplete(Note("first")).Play("Grow");
    star.OnAllComplete(Note("second")).Play("Twice");
    Wait(0.3f);
    EXPECT_THAT(notes, ElementsAre("first", "second"));
    EXPECT_FLOAT_EQ(ScaleOf(star), 1);
}

TEST_F(AgileObjectTest, ARepeatedPlayEndsTheOneBeforeIt)
{
    star.EnableRepeat().OnAllComplete(Note("first")).Play("Twice");
    Wait(0.1f);
    star.OnAllComplete(Note("second")).Play("Twice");
    EXPECT_THAT(notes, ElementsAre("first"));
    EXPECT_FLOAT_EQ(ScaleOf(star), 4);
    Wait(0.6f);
    EXPECT_THAT(notes, ElementsAre("first", "second"));
    EXPECT_FLOAT_EQ(ScaleOf(star), 16);
}

// As a hint does that repeats itself.
TEST_F(AgileObjectTest, CanPlayAgainWhenItEnds)
{
    int rounds = 0;
    std::function<void()> play = [&] {
        ++rounds;
        star.OnAllComplete(play).Play("Grow");
    };
    play();
    Wait(0.8f);
    EXPECT_EQ(rounds, 4);
    star.GetNode().SetActive(false);
    EXPECT_EQ(rounds, 5);
    star.GetNode().Destroy();
    Wait(0.1f);
    EXPECT_LE(rounds, 6);
}

TEST_F(AgileObjectTest, IsPutBackWhenAsked)
{
    auto* picture = star.GetNode().Add<Image>();
    picture->SetAlpha(0.4f);
    star.ResetOriginal()
        .OnAllComplete([&] { notes.push_back(fmt::format("{}", picture->GetColor().a)); })
        .Play("FadeOut");
    EXPECT_EQ(picture->GetColor().a, 1);
    Wait(0.2f);
    EXPECT_THAT(notes, ElementsAre("0.4"));

    for (int i = 0; i < 2; ++i) { // also when it is interrupted
        star.ResetOriginal().Play("SlideOut");
        Wait(0.1f);
        EXPECT_GT(star.GetNode().AnchoredPosition().x, 50);
        star.GetNode().SetActive(false);
        star.GetNode().SetActive(true);
        EXPECT_EQ(star.GetNode().AnchoredPosition().x, 0);
    }

    // Not where it was below another parent.
    Node* parent = star.GetNode().Parent();
    star.GetNode().SetParentKeepingWorld(Node::CreateRect("Other", parent));
    star.ResetOriginal().Play("Grow");
    star.GetNode().SetParentKeepingWorld(parent);
    star.GetNode().SetAnchoredPosition({ 70, 0 });
    Wait(0.5f);
    EXPECT_EQ(star.GetNode().AnchoredPosition().x, 70);
}

// What begins in mid-swing ends there, and looks smaller or flatter each time.
TEST_F(AgileObjectTest, KeepsItsSizeHoweverOftenItPlays)
{
    auto* button = star.GetNode().Add<Button>();
    for (int i = 0; i < 10; ++i) {
        button->OnPointerDown({});
        Wait(0.1f);
        button->OnPointerUp({});
        star.Play("Blink");
        Wait(0.5f);
        star.Play("Breathe");
        Wait(0.3f);
        star.GetNode().SetActive(i % 2 == 0);
        star.GetNode().SetActive(true);
    }
    star.Play("Blink");
    Wait(0.5f);
    EXPECT_FLOAT_EQ(ScaleOf(star), 1);
}

TEST_F(AgileObjectTest, MovesAlongACurveToItsTarget)
{
    const Vec3 from = ui->LocalToWorld({ -200, 0 }), to = ui->LocalToWorld({ 300, 700 });
    star.MoveFromTo(from, to).Play("Hop");
    EXPECT_NEAR(star.GetNode().LocalPosition().x, -200, 0.01);
    Wait(0.1f);
    EXPECT_LT(star.GetNode().LocalPosition().x, -200); // it swings out first
    Wait(0.5f);
    EXPECT_NEAR(star.GetNode().LocalPosition().x, 300, 0.01);
    EXPECT_NEAR(star.GetNode().LocalPosition().y, 700, 0.01);
}

TEST_F(AgileObjectTest, TriggersStartOthersAndAMainOneGoesOnWithTheLists)
{
    UIAgileObject& first = Make("first");
    UIAgileObject& second = Make("second");
    EXPECT_THROW(star.SetTrigger("Grow", &first.GetNode(), false), std::logic_error);
    star.OpenEndTrigger().SetTrigger("Grow", &first.GetNode(), true);
    star.OpenEndTrigger().SetTrigger("Grow", &second.GetNode(), false);
    star.OnTriggerComplete([this](const std::string& agile) { notes.push_back(agile); }).Play("Grow");
    Wait(0.3f);
    EXPECT_EQ(first.State(), AnimState::Playing);
    EXPECT_EQ(second.State(), AnimState::None);
    Wait(0.25f);
    EXPECT_EQ(second.State(), AnimState::Playing);
    Wait(0.3f);
    EXPECT_THAT(notes, ElementsAre("Grow", "Grow"));
}

}

#include "engine/animation/Tween.h"
#include "engine/animation/Ease.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

namespace {

class TweenTest : public testing::Test {
protected:
    TweenTest()
    {
        Scene::Clear();
        Tweens::Clear();
        node = Node::Create("node");
    }
    ~TweenTest() override
    {
        Tweens::Clear();
        Scene::Clear();
    }

    Action Note(const std::string& what)
    {
        return [this, what] { heard += what + " "; };
    }
    std::string Heard() { return std::exchange(heard, {}); }
    float X() const { return node->LocalPosition().x; }

    Ref<Node> node;

private:
    std::string heard;
};

TEST_F(TweenTest, RunsFromItsStartAfterTheDelay)
{
    Tween tween = Tweens::MoveTo(node, { 10, 0 }, 1)
                      .Delay(0.5f)
                      .OnStart(Note("start"))
                      .OnUpdate(Note("update"))
                      .OnComplete(Note("complete"));
    StepFrame(0.25);
    EXPECT_EQ(Heard(), "");
    node->SetLocalPosition({ 2, 0 });
    StepFrame(0.75);
    EXPECT_FLOAT_EQ(X(), 6);
    EXPECT_EQ(Heard(), "start update ");
    StepFrame(5);
    EXPECT_FLOAT_EQ(X(), 10);
    EXPECT_EQ(Heard(), "update complete ");
    EXPECT_FALSE(tween.IsActive());
    StepFrame(1);
    EXPECT_EQ(Heard(), "");
}

TEST_F(TweenTest, LoopsAnewOrBackAndForth)
{
    Tween anew = Tweens::MoveXTo(node, 10, 1).Loops(-1);
    Tween swinging = Tweens::MoveYTo(node, 10, 1).Loops(4, LoopType::BackAndForth);
    StepFrame(1.25);
    EXPECT_FLOAT_EQ(X(), 2.5f);
    EXPECT_FLOAT_EQ(node->LocalPosition().y, 7.5f);
    StepFrame(10);
    EXPECT_TRUE(anew.IsActive());
    EXPECT_FALSE(swinging.IsActive());
    EXPECT_FLOAT_EQ(node->LocalPosition().y, 0);

    // One loop back and forth is the way forward alone.
    Tweens::MoveYTo(node, 10, 1).Loops(1, LoopType::BackAndForth);
    StepFrame(1);
    EXPECT_FLOAT_EQ(node->LocalPosition().y, 10);
}

TEST_F(TweenTest, EndsWhereItIsOrAtItsTarget)
{
    Tween first = Tweens::MoveXTo(node, 10, 1).OnComplete(Note("first"));
    Tween second = Tweens::MoveYTo(node, 10, 1).Delay(1).OnStart(Note("start")).OnComplete(Note("second"));
    Tween endless = Tweens::ScaleTo(node, { 3, 3, 3 }, 1).Loops(-1).OnComplete(Note("never"));
    StepFrame(0.5);
    first.Kill();
    second.Complete();
    endless.Complete();
    EXPECT_EQ(Heard(), "start second ");
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 5, 10 }));
    EXPECT_EQ(node->LocalScale(), OneVec);
    EXPECT_FALSE(endless.IsActive());
    StepFrame(1);
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 5, 10 }));
    EXPECT_EQ(Heard(), "");
}

TEST_F(TweenTest, DiesSilentlyWithItsObject)
{
    Tween move = Tweens::MoveXTo(node, 10, 1).OnComplete(Note("move"));
    Tween both = Tweens::Sequence({ { Tweens::MoveXTo(node, 1, 1) }, { Tweens::MoveYTo(node, 1, 1), true } })
                     .OnComplete(Note("both"));
    node->Destroy();
    EXPECT_FALSE(move.IsActive());
    EXPECT_FALSE(both.IsActive());
    StepFrame(2);
    EXPECT_EQ(Heard(), "");
    EXPECT_EQ(Tweens::RunningCount(), 0);
}

TEST_F(TweenTest, CallbacksMayEndAndStartTweensOfTheSameObject)
{
    Tweens::MoveXTo(node, 1, 1).OnComplete([this] {
        Tweens::KillAllOf(node, true);
        Tweens::MoveXTo(node, 5, 1).OnComplete(Note("next"));
        throw std::runtime_error("one callback's mistake");
    });
    Tweens::MoveYTo(node, 3, 10).OnComplete(Note("other"));
    StepFrame(1);
    EXPECT_EQ(Heard(), "other ");
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 1, 3 }));
    StepFrame(1);
    EXPECT_EQ(Heard(), "next ");
}

TEST_F(TweenTest, SequencesRunTheirMembersInTurn)
{
    Tween sequence = Tweens::Sequence({
                                          { Tweens::MoveXTo(node, 10, 1).OnComplete(Note("x")) },
                                          { Tweens::MoveYTo(node, 10, 2).OnComplete(Note("y")), true },
                                          { Tweens::ScaleTo(node, { 3, 3, 3 }, 1).OnStart(Note("scale")) },
                                      })
                         .Loops(2)
                         .OnComplete(Note("all"));
    StepFrame(0.5);
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 5, 2.5f }));
    StepFrame(2);
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 10, 10 }));
    EXPECT_FLOAT_EQ(node->LocalScale().x, 2);
    EXPECT_EQ(Heard(), "x y scale ");
    StepFrame(1);
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 5, 2.5f }));
    EXPECT_FLOAT_EQ(node->LocalScale().x, 1);
    EXPECT_EQ(Heard(), "");
    sequence.Complete();
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 10, 10 }));
    EXPECT_EQ(Heard(), "x y scale all ");
}

TEST_F(TweenTest, SequencesSwingBackTheWayTheyCame)
{
    Tweens::Sequence({ { Tweens::MoveXTo(node, 10, 1) }, { Tweens::MoveXTo(node, 30, 1) } })
        .Loops(-1, LoopType::BackAndForth);
    for (const float expected : { 5, 20, 20, 5, 5, 20 }) {
        StepFrame(expected == 5 && X() == 0 ? 0.5 : 1);
        EXPECT_FLOAT_EQ(X(), expected);
    }
}

TEST_F(TweenTest, TurnsTheFullOrTheShortestWay)
{
    node->SetLocalEulerAngles({ 0, 0, 350 });
    Tweens::RotateTo(node, { 0, 0, 10 }, 1);
    StepFrame(0.5);
    EXPECT_NEAR(std::remainder(node->LocalEulerAngles().z, 360), 0, 1e-3);
    StepFrame(0.5);
    EXPECT_FLOAT_EQ(node->LocalEulerAngles().z, 10);
    Tweens::RotateTo(node, { 0, 0, 730 }, 1, Tweens::Turn::FullWay);
    StepFrame(0.5);
    EXPECT_FLOAT_EQ(node->LocalEulerAngles().z, 370);
}

TEST_F(TweenTest, ShakesAndPunchesSwingAndComeHome)
{
    for (const bool punches : { false, true }) {
        node->SetLocalPosition({ 7, 7 });
        if (punches)
            Tweens::Punch(node, Tweens::Property::Position, { 5, 0 }, 1, 4, 0.5f);
        else
            Tweens::Shake(node, Tweens::Property::Position, { 5, 5 }, 1);
        float farthest = 0;
        for (int i = 0; i < 19; ++i) {
            StepFrame(0.05);
            farthest = std::max(farthest, (node->LocalPosition() - Vec3 { 7, 7 }).Length());
        }
        EXPECT_GT(farthest, 1);
        EXPECT_LE(farthest, 5.01f);
        StepFrame(0.1);
        EXPECT_EQ(node->LocalPosition(), (Vec3 { 7, 7 }));
    }
}

TEST_F(TweenTest, PathsLeadThroughTheirPointsAtEvenSpeed)
{
    Tweens::MoveAlong(node, { { 0, 0 }, { 10, 0 }, { 10, 30 } }, 4);
    float longest = 0, shortest = 100;
    bool passedCorner = false;
    for (int i = 0; i < 40; ++i) {
        const Vec3 before = node->LocalPosition();
        StepFrame(0.1);
        const float step = (node->LocalPosition() - before).Length();
        longest = std::max(longest, step);
        shortest = std::min(shortest, step);
        passedCorner |= (node->LocalPosition() - Vec3 { 10, 0 }).Length() < 1;
    }
    EXPECT_TRUE(passedCorner);
    EXPECT_LT(longest, shortest * 1.2f);
    StepFrame(0.1);
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 10, 30 }));
}

TEST_F(TweenTest, ChangesAnyValueAlongACurve)
{
    float value = 1;
    Tweens::Value(
        nullptr, [&] { return value; }, [&](float now) { value = now; }, 3, 1)
        .SetEase(Curve { { { 0, 0, 0, 0 }, { 2, 1, 0, 0 } } });
    StepFrame(0.25);
    EXPECT_FLOAT_EQ(value, 1 + 2 * 0.15625f);
    StepFrame(1);
    EXPECT_FLOAT_EQ(value, 3);
}

TEST(EaseTest, LeadsFromStartToTargetWithoutJumps)
{
    for (int ease = 0; ease <= static_cast<int>(Ease::Flash); ++ease) {
        float before = Eased(static_cast<Ease>(ease), 0);
        EXPECT_EQ(before, 0);
        for (int i = 1; i <= 1000; ++i) {
            const float now = Eased(static_cast<Ease>(ease), static_cast<float>(i) / 1000);
            EXPECT_NEAR(now, before, 0.03f) << "ease " << ease << " at " << i;
            before = now;
        }
        EXPECT_EQ(before, 1);
    }
}

}

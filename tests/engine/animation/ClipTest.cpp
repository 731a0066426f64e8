#include "engine/animation/Clip.h"
#include "engine/core/JsonRecords.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

namespace {

AnimationClip::Track Line(const char* node, const char* property, float from, float to, float seconds = 1)
{
    const float slope = (to - from) / seconds;
    return { node, property, { { { 0, from, slope, slope }, { seconds, to, slope, slope } } } };
}

class ClipTest : public testing::Test {
protected:
    ClipTest()
    {
        Scene::Clear();
        node = Node::Create("card");
        player = node->Add<ClipPlayer>();
        player->AddClip(&jump, "Jump");
        player->AddClip(&spin, "Spin");
    }
    ~ClipTest() override { Scene::Clear(); }

    AnimationClip jump { "jump",
        { .tracks = { Line("", "x", 0, 10), Line("Icon", "scale", 1, 2), Line("Icon", "alpha", 1, 0, 2) } } };
    AnimationClip spin { "spin", { .loops = true, .tracks = { Line("", "rotation", 0, 360) } } };
    Node* node;
    ClipPlayer* player;
};

TEST_F(ClipTest, PlaysOnceFromWhereTheGameHasPutTheNode)
{
    Node* icon = Node::Create("Icon", node);
    icon->SetLocalScale(3);
    auto* group = icon->Add<AlphaGroup>();
    node->SetLocalPosition({ 100, 5 });

    EXPECT_TRUE(player->Play("jump"));
    StepFrame(0.5);
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 105, 5 }));
    EXPECT_FLOAT_EQ(icon->LocalScale().x, 4.5f);
    EXPECT_FLOAT_EQ(group->Alpha(), 0.75f);
    StepFrame(5);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 110, 5 }));
    EXPECT_FLOAT_EQ(icon->LocalScale().x, 6);
    EXPECT_FLOAT_EQ(group->Alpha(), 0);

    player->Play("Jump");
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 100, 5 }));
    node->SetLocalPosition({ 0, 0 });
    StepFrame(0.5);
    EXPECT_EQ(node->LocalPosition(), (Vec3 { 5, 0 }));
}

TEST_F(ClipTest, LoopsAtItsSpeed)
{
    player->SetSpeed(2);
    player->Play("Spin");
    StepFrame(0.625);
    EXPECT_FLOAT_EQ(node->LocalEulerAngles().z, 90);
    player->Play("Spin"); // goes on
    StepFrame(0.125);
    EXPECT_FLOAT_EQ(node->LocalEulerAngles().z, 180);
    EXPECT_TRUE(player->IsPlaying("spin"));
    player->Sample("Spin", 0.75f);
    EXPECT_FLOAT_EQ(node->LocalEulerAngles().z, 270);
    StepFrame(1);
    EXPECT_FLOAT_EQ(node->LocalEulerAngles().z, 270);
    EXPECT_FALSE(player->Play("Walk"));
}

TEST_F(ClipTest, StandsStillWhileHiddenAndStartsWithItsDefaultClip)
{
    player->SetDefaultClip("Jump");
    player->Play("Spin");
    node->SetActive(false);
    StepFrame(0.5);
    EXPECT_EQ(player->Time(), 0);
    node->SetActive(true);
    EXPECT_EQ(player->Playing(), "Jump");

    player->SetEnabled(false);
    player->Play("Spin"); // begins when it is enabled
    StepFrame(0.5);
    player->SetEnabled(true);
    StepFrame(0.25);
    EXPECT_FLOAT_EQ(node->LocalEulerAngles().z, 90);
}

TEST_F(ClipTest, SurvivesTheLossOfItsClipAndItsNodes)
{
    Node* icon = Node::Create("Icon", node);
    auto clip = std::make_unique<AnimationClip>(
        "gone", AnimationClip::Content { .tracks = { Line("Icon", "x", 0, 9), Line("", "active", 1, 0) } });
    player->AddClip(clip.get(), "gone");
    player->Play("gone");
    icon->Destroy();
    StepFrame(0.25);
    EXPECT_TRUE(node->IsActive());
    StepFrame(0.5);
    EXPECT_FALSE(node->IsActive());
    node->SetActive(true);
    clip.reset();
    StepFrame(0.1);
    EXPECT_FALSE(player->IsPlaying());
}

}

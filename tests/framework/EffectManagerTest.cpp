/*
 * Effects are created from templates held in memory, attached to nodes and played in frames of
 * 0.05 seconds. Callbacks write their names into notes, so a test can check which of them ran and
 * in which order. An effect goes through its delay, its start and its end, and then its node is
 * switched off and waits in a pool for the next effect of that name. Clips played directly through
 * AnimationExtensions run in the same loop.
 */
#include "framework/EffectManager.h"

#include "engine/RegisterComponents.h"
#include "engine/core/Clock.h"
#include "engine/scene/Scene.h"
#include "framework/AnimationEffect.h"
#include "framework/AnimationExtensions.h"
#include "framework/ParticleEffect.h"
#include "framework/TestContent.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class EffectTest : public testing::Test {
protected:
    EffectTest()
    {
        RegisterEngineComponents();
        Clock::UseVirtualTime(0);
        content.AddClip("Ani_Open", 1);
        content.AddTemplate(
            "Effect_Open", R"({ "ClipPlayer": { "clip": "Ani_Open", "playsOnEnable": false } })");
        content.AddTemplate("Effect_Stars",
            R"({ "children": [{ "ParticleSystem": { "settings": { "lifetime": { "from": 0.5, "to": 0.5 }, "burst": 3 } } }] })");
    }
    // Runs before the members are destroyed, so the scene is emptied while the manager and the
    // content still exist.
    ~EffectTest() override { Scene::Clear(); }

    void Wait(float seconds)
    {
        // Rounded, because a product just below a whole number would otherwise lose a frame. 0.4
        // seconds are 8 frames.
        for (int frames = static_cast<int>(std::lround(seconds * 20)); frames-- > 0;) {
            // The scene moves first, so both updates below see the state of this frame.
            StepFrame(0.05);
            AnimationExtensions::Update();
            effects.Update();
        }
    }
    Action Note(const char* what)
    {
        return [this, what] { notes.push_back(what); };
    }

    TestContent content;
    EffectManager effects;
    Node* board = Node::Create("board");
    Node* item = Node::Create("item", board);
    std::vector<std::string> notes;
};

TEST_F(EffectTest, StartsAfterItsDelayAndGoesBackToThePool)
{
    auto effect = effects.CreateEffect<AnimationEffect>("Effect_Open");
    const Ref<Node> object = effect->EffectObj();
    // The start is due at 0.5 seconds, the clip of 1 second ends at 1.5 and the callback follows
    // at 1.75. The checks are at 0.4, 0.7, 1.6 and 2.1 seconds.
    effect->SetTarget(item).SetDelay(0.5f).OnStart(Note("start")).OnComplete(Note("complete"), 0.25f).Play();
    Wait(0.4f);
    EXPECT_FALSE(object->IsActive());
    Wait(0.3f);
    EXPECT_TRUE(object->IsActive());
    EXPECT_THAT(notes, ElementsAre("start"));
    Wait(0.9f);
    EXPECT_THAT(notes, ElementsAre("start"));
    Wait(0.5f);
    EXPECT_THAT(notes, ElementsAre("start", "complete"));
    EXPECT_FALSE(object->IsActive());
    EXPECT_EQ(effects.CreateEffect<AnimationEffect>("Effect_Open")->EffectObj(), object);
}

TEST_F(EffectTest, FollowsItsTargetFromBeside)
{
    auto follower = effects.CreateEffect<ParticleEffect>("Effect_Stars");
    auto fixed = effects.CreateEffect<ParticleEffect>("Effect_Stars");
    // With false the effect becomes a sibling of the target under board instead of its child. It
    // has to follow by itself then: (5, 5) plus the offset (0, 2) is (5, 7). Without the syncing
    // it stays where the target was at first.
    follower->SetOffset({ 0, 2 }).SetTarget(item, false).Play();
    fixed->SetTarget(item, false).SetSyncPosition(false).Play();
    item->SetLocalPosition({ 5, 5 });
    Wait(0.1f);
    EXPECT_EQ(follower->EffectObj()->Parent(), board);
    EXPECT_EQ(follower->EffectObj()->LocalPosition(), Vec3(5, 7));
    EXPECT_EQ(fixed->EffectObj()->LocalPosition(), Vec3(0, 0));

    // Particles of the last moment still live out their time.
    Wait(0.3f);
    // 0.4 seconds have passed, and the particles live for 0.5.
    EXPECT_TRUE(follower->EffectObj()->IsActive());
    Wait(2);
    EXPECT_FALSE(follower->EffectObj()->IsActive());
}

TEST_F(EffectTest, CallbacksAskTheirConditionAndNeverRepeat)
{
    auto effect = effects.CreateEffect<ParticleEffect>("Effect_Stars");
    effect->OnComplete(Note("never"), 0, [] { return false; });
    effect->OnComplete(Note("first"));
    effect->OnComplete([] { throw std::runtime_error("broken"); });
    effect->OnComplete(Note("last"));
    EXPECT_THROW(effect->OnComplete(Note("negative"), -1), std::invalid_argument);
    // The exception leaves Wait in the middle of its frames, after "first" and before "last". The
    // next Wait brings "last" only, so a callback counts as done even when it throws.
    EXPECT_ANY_THROW(Wait(2));
    Wait(1);
    EXPECT_THAT(notes, ElementsAre("first", "last"));
}

TEST_F(EffectTest, WithoutATemplateOrATargetNothingHappens)
{
    // An effect without a template is still an object that takes all these calls, so callers need
    // no check for null.
    for (const char* name : { "", "Effect_Missing" }) {
        auto effect = effects.CreateEffect<ParticleEffect>(name);
        effect->SetTarget(item).SetPosition({ 1, 1 }).OnStart(Note("start")).Play();
        effect->Stop();
    }
    effects.CreateEffect<ParticleEffect>("Effect_Stars")->SetTarget(nullptr).OnStart(Note("start")).Play();
    Wait(1);
    EXPECT_THAT(notes, ElementsAre());
    // The fixture already has a manager, and a second one is refused.
    EXPECT_THROW(EffectManager(), std::logic_error);
}

TEST_F(EffectTest, ClipsTellOfTheirStartAndEnd)
{
    auto* player = item->Add<ClipPlayer>();
    // The second call replaces this one before a frame has passed, so its callback is dropped.
    AnimationExtensions::CustomPlay(player, "Ani_Open").OnComplete(Note("replaced")).Start();
    AnimationExtensions::CustomPlay(player, "Ani_Open")
        .SetDelay(0.5f)
        .OnStart(Note("start"))
        .OnComplete(Note("complete"))
        .Start();
    Wait(0.4f);
    EXPECT_FALSE(player->IsEnabled()); // the object holds still
    Wait(0.2f);
    EXPECT_TRUE(player->IsPlaying("Ani_Open"));
    // 1.8 seconds have passed, and the clip ends at 0.5 + 1.
    Wait(1.2f);
    EXPECT_THAT(notes, ElementsAre("start", "complete"));

    // The end comes for what is destroyed or missing, too.
    notes.clear();
    AnimationExtensions::CustomPlay(player, "Ani_Missing").OnComplete(Note("missing")).Start();
    Wait(0.2f);
    AnimationExtensions::CustomPlay(player, "Ani_Open").OnComplete(Note("destroyed")).Start();
    item->Destroy();
    Wait(0.2f);
    EXPECT_THAT(notes, ElementsAre("missing", "destroyed"));
    EXPECT_THROW(AnimationExtensions::CustomPlay(nullptr, "Ani_Open"), std::invalid_argument);
}

}

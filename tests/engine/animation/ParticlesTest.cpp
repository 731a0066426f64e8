#include "engine/animation/Particles.h"
#include "../draw/RecordingPainter.h"
#include "engine/scene/Scene.h"

#include <gmock/gmock.h>

namespace {
class ParticlesTest : public testing::Test {
protected:
    ParticlesTest() { Scene::Clear(); }
    ~ParticlesTest() override { Scene::Clear(); }

    static ParticleSystem* Make(const ParticleSystem::Settings& settings, Node* parent = nullptr)
    {
        auto* system = Node::Create("Particles", parent)->Add<ParticleSystem>();
        system->Clear(); // it has started with others
        system->SetSettings(settings);
        system->Play();
        return system;
    }
    static std::size_t Count(ParticleSystem& system)
    {
        RecordingPainter painter;
        system.Draw(painter, {});
        return painter.triangles.size() / 6;
    }
};

TEST_F(ParticlesTest, LiveForTheirTimeAndThenItIsOver)
{
    ParticleSystem* system
        = Make({ .duration = 0.5f, .startDelay = 0.2f, .lifetime = { 1, 1 }, .rate = 10, .burst = 7 });
    StepFrame(0.1);
    EXPECT_EQ(Count(*system), 0u);
    for (int i = 0; i < 7; ++i)
        StepFrame(0.1);
    EXPECT_NEAR(static_cast<double>(Count(*system)), 12, 1);
    EXPECT_TRUE(system->IsPlaying());
    for (int i = 0; i < 11; ++i)
        StepFrame(0.1);
    EXPECT_FALSE(system->IsPlaying());
}

TEST_F(ParticlesTest, PlayStartsAllBelowOnce)
{
    ParticleSystem* system = Make({ .loops = true, .lifetime = { 9, 9 }, .burst = 5 });
    ParticleSystem* below = Make({ .lifetime = { 9, 9 }, .burst = 3, .maxCount = 2 }, &system->GetNode());
    below->Clear();
    system->Play();
    StepFrame(0.1);
    EXPECT_EQ(Count(*system), 5u);
    EXPECT_EQ(Count(*below), 2u);

    system->StopEmitting();
    StepFrame(2);
    EXPECT_EQ(Count(*system), 5u);
    system->GetNode().SetActive(false);
    EXPECT_FALSE(system->IsPlaying());
}

TEST_F(ParticlesTest, StayBehindInTheWorldWhenToldTo)
{
    for (bool inWorld : { false, true }) {
        ParticleSystem* system = Make(
            { .lifetime = { 9, 9 }, .speed = { 0, 0 }, .size = { 2, 2 }, .burst = 1, .inWorld = inWorld });
        system->GetNode().SetLocalScale(3);
        StepFrame(0.1);
        system->GetNode().SetPosition({ 100, 0 });
        RecordingPainter painter;
        painter.SetSpace(system->GetNode().ToWorld());
        system->Draw(painter, {});
        const Vec2 middle = (painter.triangles[0] + painter.triangles[2]) / 2;
        EXPECT_NEAR(middle.x, inWorld ? 0 : 100, 1e-3);
        EXPECT_NEAR((painter.triangles[1] - painter.triangles[0]).Length(), 6, 1e-3);
        EXPECT_TRUE(system->GetNode().ToWorld().Around(system->Bounds()).Contains(middle));
    }
}

TEST_F(ParticlesTest, ATrailFollowsItsNodeAndFades)
{
    Node* node = Node::Create("Comet");
    auto* trail = node->Add<Trail>();
    auto draw = [trail] {
        RecordingPainter painter;
        trail->Draw(painter, {});
        return painter.triangles;
    };
    for (float x : { 0.f, 1.f, 2.f }) {
        node->SetPosition({ x, 0 });
        StepFrame(0.05);
    }
    const std::vector<Vec2> ribbon = draw();
    ASSERT_FALSE(ribbon.empty());
    EXPECT_NEAR((ribbon[ribbon.size() - 1] - ribbon[ribbon.size() - 2]).Length(), 0.2f, 1e-3f);
    StepFrame(1);
    EXPECT_TRUE(draw().empty());
}
}

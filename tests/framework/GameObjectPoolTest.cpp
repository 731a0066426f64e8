#include "framework/GameObjectPool.h"

#include "engine/core/Clock.h"
#include "engine/scene/Scene.h"
#include "framework/TestContent.h"

#include <gmock/gmock.h>

namespace {

using Level = GameObjectPool::CacheLevel;
using Mode = GameObjectPool::BackPoolMode;

class GameObjectPoolTest : public testing::Test {
protected:
    GameObjectPoolTest()
    {
        content.AddTemplate(
            "Star", R"({ "position": [3, 4], "children": [{ "name": "Glow", "position": [1, 1] }] })");
        Clock::UseVirtualTime(0);
        origin->SetLocalPosition({ 5, 5 });
    }
    ~GameObjectPoolTest() override { Scene::Clear(); }
    void Wait(float seconds)
    {
        for (float passed = 0; passed < seconds; passed += 0.1f) {
            Clock::BeginFrame(0.1);
            pool.PoolUpdate();
        }
    }

    TestContent content;
    GameObjectPool pool;
    Node* board = Node::Create("board");
    Node* origin = Node::Create("origin", board);
};

TEST_F(GameObjectPoolTest, HandsOutAgainWhatCameBack)
{
    Node* first = pool.CreateObject(origin);
    Node* second = pool.CreateObject(first); // stands for its template
    EXPECT_NE(first, second);
    EXPECT_EQ(first->Parent(), board);

    first->SetLocalPosition({ 9, 9 });
    pool.BackToPool(first);
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(pool.CreateObject(second), first);
    EXPECT_TRUE(first->IsActive());
    EXPECT_EQ(first->LocalPosition(), origin->LocalPosition());

    // Without a parent it does not stay under its last one.
    Node* loose = pool.CreatePrefab("Star");
    loose->SetParentKeepingLocal(board);
    pool.BackToPool(loose);
    EXPECT_EQ(pool.CreatePrefab("Star"), loose);
    EXPECT_EQ(loose->Parent(), nullptr);

    // What was destroyed while it waited is passed over.
    pool.BackToPool(first);
    first->Destroy();
    EXPECT_NE(pool.CreateObject(origin), nullptr);
}

TEST_F(GameObjectPoolTest, DestroysStrangers)
{
    const Ref<Node> stranger = pool.CreateObject(origin, Level::NoCache);
    EXPECT_FALSE(pool.IsCacheObject(stranger));
    pool.BackToPool(stranger);
    EXPECT_EQ(stranger, nullptr);
}

TEST_F(GameObjectPoolTest, MakesTemplatesAtTheParentsOrigin)
{
    EXPECT_EQ(pool.CreatePrefab("Moon", board, Level::NoRelease, false), nullptr);
    Node* star = pool.CreatePrefab("Star", board);
    EXPECT_EQ(star->LocalPosition(), Vec3 {});
    EXPECT_EQ(star->Parent(), board);

    pool.PreLoadPrefab("Star", board, 3);
    EXPECT_EQ(board->ChildCount(), 5);
    for (int i = 0; i < 3; ++i)
        pool.CreatePrefab("Star", board);
    EXPECT_EQ(board->ChildCount(), 5);
}

TEST_F(GameObjectPoolTest, ResetsTreesThatComeBackForIt)
{
    Node* star = pool.CreatePrefab("Star", board);
    Node* glow = star->Child(0);
    const auto disturb = [glow] {
        glow->SetLocalPosition({ 7, 7 });
        glow->SetActive(false);
    };
    disturb();
    pool.BackToPool(star, Mode::ActiveReset);
    EXPECT_TRUE(star->IsActive());
    EXPECT_EQ(glow->LocalPosition(), Vec3(1, 1));
    EXPECT_TRUE(glow->IsActive());

    EXPECT_EQ(pool.CreatePrefab("Star", board), star);
    disturb();
    pool.BackToPool(star, Mode::HideReset);
    EXPECT_EQ(glow->LocalPosition(), Vec3(7, 7));
    pool.CreatePrefab("Star", board);
    EXPECT_EQ(glow->LocalPosition(), Vec3(1, 1));
    EXPECT_TRUE(glow->IsActive());
}

TEST_F(GameObjectPoolTest, TakesBackWhatWasSwitchedOff)
{
    Node* shortLived = pool.CreateObject(origin, Level::Cache5min);
    Node* kept = pool.CreateObject(origin, Level::NoRelease);
    shortLived->SetActive(false);
    kept->SetActive(false);
    Wait(0.8f);
    EXPECT_NE(pool.CreateObject(origin, Level::Cache5min), shortLived);
    Wait(0.8f);
    EXPECT_EQ(pool.CreateObject(origin, Level::Cache5min), shortLived);
    EXPECT_NE(pool.CreateObject(origin), kept);
}

TEST_F(GameObjectPoolTest, DisposesOfEverything)
{
    const Ref<Node> used = pool.CreateObject(origin);
    const Ref<Node> waiting = pool.CreateObject(origin);
    const Ref<Node> freed = pool.CreateObject(origin);
    pool.BackToPool(waiting);
    pool.FreeToDispose(freed);
    EXPECT_EQ(freed, nullptr);
    pool.DisposeAll();
    EXPECT_EQ(used, nullptr);
    EXPECT_EQ(waiting, nullptr);
    EXPECT_NE(pool.CreateObject(origin), nullptr);
}

}

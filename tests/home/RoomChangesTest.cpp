#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/UserRoomManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"

namespace {

class RoomChangesTest : public GameTest {
protected:
    void GoTo(int roomIndex)
    {
        UserRoomManager::Instance()->OnRoomChange(roomIndex);
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return !HudManager::IsShowOver() || IsShown("UILoading"); }));
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return HudManager::IsShowOver() && !IsShown("UILoading"); }));
        Play(1);
    }
    static bool HasArt(int roomIndex)
    {
        return GameBundleManager::HasLoaded(
            RoomManager::BundlesOf(RoomOrderManager::GetRoomId(roomIndex))[0]);
    }
    // How many nodes there are, and how many templates are loaded.
    static std::pair<int, std::size_t> Load()
    {
        int nodes = 0;
        for (const auto& root : Scene::Roots())
            root->VisitTree(true, [&nodes](const Node&) { return ++nodes; });
        return { nodes, GameBundleManager::GetPrefabNames().size() };
    }
};

TEST_F(RoomChangesTest, LeaveNothingBehind)
{
    Start();
    EnterHome();
    ASSERT_TRUE(UserRoomManager::Instance()->JumpToNewRoom(1));
    std::pair<int, std::size_t> loads[2];
    for (int change = 0; change < 20; ++change) {
        const int room = change % 2;
        GoTo(room);
        ASSERT_EQ(LocalUser::Current().currentViewRoomIndex, room);
        EXPECT_TRUE(HasArt(room));
        EXPECT_FALSE(HasArt(1 - room));
        if (change < 4)
            loads[room] = Load();
        else
            EXPECT_EQ(Load(), loads[room]) << "change " << change;
    }
}
}

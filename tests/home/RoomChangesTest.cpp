#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/RoomView.h"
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
    DialogManager::Instance()->SetFinishGroup(1, 1);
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

TEST_F(RoomChangesTest, AFinishedRoomIsShownOnceMore)
{
    Start();
    EnterHome();
    ASSERT_TRUE(UserRoomManager::Instance()->JumpToNewRoom(1));
    const std::pair<int, std::size_t> before = Load();
    for (const int room : { 0, 1 }) { // the one that is seen at home, and one whose art has to come
        bool isShown = false;
        RoomView::LoadRoom(room, [&isShown] { isShown = true; });
        const auto canClose = [] {
            const Node* button = Scene::Find("RoomView(Clone)/Widgets/ButtonClose");
            return button && button->IsActive();
        };
        ASSERT_TRUE(PlayUntil(LongEnough, canClose));
        EXPECT_TRUE(isShown);
        Click("RoomView(Clone)/Widgets/ButtonClose");
        Play(1);
        EXPECT_FALSE(canClose());
        EXPECT_TRUE(HasArt(0));
        EXPECT_FALSE(HasArt(1));
    }
    Play(10); // effects go back to their pool
    EXPECT_EQ(Load().second, before.second);
}
}

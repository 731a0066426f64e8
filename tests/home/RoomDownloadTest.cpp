#include "engine/Engine.h"
#include "engine/text/Text.h"
#include "framework/App.h"
#include "framework/bundles/BundleData.h"
#include "framework/bundles/BundleStructure.h"
#include "home/UINextRoom.h"
#include "home/UserRoomManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "support/TestServer.h"
#include "ui/StateUI.h"

namespace {

// The first room is finished, and the art of the second one lies on a content server.
class RoomDownloadTest : public GameTest {
protected:
    void SetUp() override
    {
        server = contentServer.Url();
        Start();
        EnterHome();
        auto& rooms = *UserRoomManager::Instance();
        rooms.DebugDecoRoom();
        rooms.UnlockFurniture(0, rooms.GetCanBuildFurnituresId(0).at(0));
        for (auto& bundle : const_cast<BundleStructure&>(BundleStructure::Instance()).Bunldes)
            if (bundle.name.starts_with("room/room2"))
                bundle.local = false;
        contentServer.set_mount_point(BundleData::Get().ReleaseFolder().substr(server.size()),
            Application::ContentFolder() + "/bundles");
        contentServer.Get("/ping", [](const httplib::Request&, httplib::Response&) {});
    }
    void SetServer(bool works) const
    {
        BundleData::Get().serverUrl = contentServer.Url(works ? "" : "/nowhere");
    }
    static bool IsSeen(const char* name)
    {
        const Node* node = CurrentUI().Get<UINextRoom>().Transform()->FindDeep(name);
        return node->IsActiveInHierarchy();
    }
    static void Click(const char* name)
    {
        CurrentUI().Get<UINextRoom>().Transform()->FindDeep(name)->Get<Button>()->Click();
    }
    static bool HasAll() { return GameBundleManager::ExistInLocal("room/room2_initial"); }

    TestServer contentServer;
};

TEST_F(RoomDownloadTest, TheNextRoomOpensOnceItsArtIsThere)
{
    ASSERT_FALSE(HasAll());
    CurrentUI().Pop<UINextRoom>();
    EXPECT_TRUE(IsSeen("ProgressBg"));
    EXPECT_FALSE(IsSeen("NextBtn"));
    CurrentUI().ClosePop();
    ASSERT_TRUE(PlayUntil(LongEnough, HasAll));
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UINextRoom"); })) << "it comes back by itself";
    Play(0.5);
    ASSERT_TRUE(IsSeen("NextBtn"));
    EXPECT_EQ(
        CurrentUI().Get<UINextRoom>().Transform()->FindDeep("RoomName")->Get<Text>()->Value(), "Kitchen");
    Click("NextBtn");
    Play(0.1);
    Click("NextBtn");
    ASSERT_TRUE(PlayUntil(LongEnough, IsLoading));
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return HudManager::IsShowOver() && !IsLoading(); }));
    EXPECT_EQ(LocalUser::Current().availableRoomIndex, 1);
    EXPECT_EQ(LocalUser::Current().currentViewRoomIndex, 1);
    EXPECT_TRUE(Scene::Find("Room")->FindDeep("Depth1")->ChildCount() > 0);
}

TEST_F(RoomDownloadTest, AFailureIsToldEachTimeAndTheGameGoesOn)
{
    SetServer(false);
    for (int time = 0; time < 2; ++time) {
        CurrentUI().Pop<UINextRoom>();
        ASSERT_TRUE(PlayUntil(60, [] { return IsSeen("PingBtn"); })) << time;
        EXPECT_FALSE(IsSeen("ProgressBg"));
        EXPECT_FALSE(IsSeen("NextBtn"));
        Play(0.5);
        Click("PingBtn");
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return !CurrentUI().CurrentPop(); }));
        EXPECT_TRUE(HudManager::IsShowOver());
    }
    SetServer(true);
    CurrentUI().Pop<UINextRoom>();
    EXPECT_TRUE(PlayUntil(LongEnough, [] { return IsSeen("NextBtn"); }));
}

}

#include "board/BoardTest.h"

#include "board/GameUtils.h"
#include "cloud/CloudLoginManager.h"
#include "cloud/client/CloudInitializing.h"
#include "cloud/sync/ReplacedSaves.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/net/Http.h"
#include "shell/GlobalVars.h"

using GameUtilsTest = BoardTest;

TEST_F(GameUtilsTest, DirectionsPointFromCellToCell)
{
    using enum TDirection;
    const std::vector<std::pair<Position, TDirection>> cases { { { 3, 9 }, EDir_Down }, { { 3, 0 }, EDir_Up },
        { { 5, 3 }, EDir_Right }, { { 0, 3 }, EDir_Left }, { { 4, 5 }, EDir_RightDown },
        { { 4, 0 }, EDir_RightUp }, { { 0, 4 }, EDir_LeftDown }, { { 0, 0 }, EDir_LeftUp } };
    for (const auto& [to, direction] : cases)
        EXPECT_EQ(GameUtils::GetDirFromPos({ 3, 3 }, to), direction) << to.ToString();
}

// While everything is being deleted nothing is saved; when it comes to nothing, saving must go on.
TEST_F(GameUtilsTest, AnUnfinishedDeletionLetsTheGameSave)
{
    GameUtils::ClearLocalData();
    EXPECT_FALSE(GlobalVars::IsClearingData);

    Files::Write(folder / "resources/CloudServerSetting.json", "{}");
    Application::SetFolders(folder / "", folder / "");
    CloudInitializing::Init(nullptr, "test", "nowhere");
    CloudLoginManager cloud;
    cloud.currLoginState = CloudLoginState::LoginSuccess;
    screen->answer = true; // but the cloud can't be reached
    GameUtils::ClearUserData();
    EXPECT_TRUE(GlobalVars::IsClearingData);
    while (Http::RunningCount() > 0)
        Http::RunFrame();
    EXPECT_FALSE(GlobalVars::IsClearingData);
    EXPECT_TRUE(DB::HasKey("UserMergeData"));
}

TEST_F(GameUtilsTest, WhoDeletesEverythingLeavesNoSaveBehind)
{
    Application::SetFolders(folder / "data", folder / "content");
    ReplacedSaves::Keep("an old save", 1);
    ASSERT_EQ(Files::List(folder / "data/replaced_saves").size(), 1u);
    screen->answer = true;
    GameUtils::ClearLocalData();
    EXPECT_FALSE(DB::HasKey("UserMergeData"));
    EXPECT_THAT(Files::List(folder / "data/replaced_saves"), testing::IsEmpty());
    GlobalVars::IsClearingData = false; // here the game would end
}

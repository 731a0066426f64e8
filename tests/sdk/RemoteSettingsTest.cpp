#include "engine/files/Preferences.h"
#include "home/UserRoomManager.h"
#include "shell/GameTest.h"

#include <filesystem>

// Whatever comes from outside, the game starts and can be played.
class RemoteSettingsTest : public GameTest, public testing::WithParamInterface<const char*> { };

TEST_P(RemoteSettingsTest, KeepTheGamePlayable)
{
    Preferences::Open(folder / "data/preferences.json");
    const std::string settings = PROJECT_FOLDER "/content/bundles/datas/gamedatas/texts/settings";
    for (const auto& file : std::filesystem::directory_iterator(settings))
        Preferences::SetString("FirebaseFlag" + file.path().stem().string(), GetParam());
    Preferences::Save();
    Start();
    EnterBoard();
    EXPECT_EQ(HeartManager::HeartCount(), 100);
    EXPECT_EQ(UserRoomManager::Instance()->GetCurrentBuildProgressStr(0), "0/12");
}

INSTANTIATE_TEST_SUITE_P(, RemoteSettingsTest,
    testing::Values("{}", "[]", "7", "null", "{ \"maxCount\": ", R"({ "maxCount": "many", "ABTests": 5 })"),
    [](const auto& test) { return "Kind" + std::to_string(test.index); });

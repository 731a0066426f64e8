#include "engine/audio/Audio.h"
#include "framework/App.h"
#include "framework/GameAudioManager.h"
#include "home/RoomManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/UIWindowAnimation.h"

namespace {
class LarkmoorAudioControllerTest : public GameTest { };

class Story final : public UIWindow {
    std::string GetUIName() const override { return "UIDialog"; }
};
}

TEST_F(LarkmoorAudioControllerTest, EachPlaceHasItsMusic)
{
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    EXPECT_EQ(Audio::Music(), "sound_inmap");
    EnterBoard();
    EXPECT_EQ(Audio::Music(), "music_board");
    MergeLogic::Instance()->HideMergeArea(true, {});
    const std::string home = RoomManager::GetRoomByIndex(0)->music;
    EXPECT_EQ(Audio::Music(), home);

    UIWindowManager& windows = *UIWindowManager::Instance();
    Node* object = Node::CreateRect("UIDialog", windows.LayerPopUp());
    object->Add<UIWindowAnimation>();
    windows.ShowWithoutAnim(windows.Create<Story>(object));
    EXPECT_EQ(Audio::Music(), "music_story");
    windows.HideWithoutAnim<Story>();
    EXPECT_EQ(Audio::Music(), home);
}

TEST_F(LarkmoorAudioControllerTest, NoMusicChangesWhileAllIsPaused)
{
    Start();
    EnterHome();
    const std::string home = LocalUser::MapMusic();
    GameAudioManager::Pause(0.5f);
    GameAudioManager::PlayMusic("music_story");
    EXPECT_EQ(Audio::Music(), home);
    // Who turns the music off and on again meanwhile hears it.
    GameAudioManager::CloseMusic();
    EXPECT_EQ(Audio::Music(), "");
    GameAudioManager::OpenMusic();
    EXPECT_EQ(Audio::Music(), home);
    GameAudioManager::PlayMusic("music_story");
    EXPECT_EQ(Audio::Music(), "music_story");
}

TEST_F(LarkmoorAudioControllerTest, ASaveWithoutMusicEndsIt)
{
    Start();
    EnterHome();
    DB::SetInt("MusicOpen", 0); // another save has been taken in
    App::Instance()->ReadSave();
    EXPECT_EQ(Audio::Music(), "");
    EXPECT_FALSE(App::OpenMusic());
}

#include "engine/audio/Audio.h"
#include "framework/GameAudioManager.h"
#include "home/RoomManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"

class LarkmoorAudioControllerTest : public GameTest { };

TEST_F(LarkmoorAudioControllerTest, EachPlaceHasItsMusic)
{
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    EXPECT_EQ(Audio::Music(), "sound_inmap");
    EnterBoard();
    EXPECT_EQ(Audio::Music(), "music_board");
    MergeLogic::Instance()->HideMergeArea(true, {});
    EXPECT_EQ(Audio::Music(), RoomManager::GetRoomByIndex(0)->music);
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

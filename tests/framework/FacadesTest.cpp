/*
 * Static front ends are checked by what arrives behind them: audio calls at a controller that
 * notes their names, and log lines at a sink that collects them. The audio test makes the same
 * calls three times, without a controller and then with opposite settings for sound and music. The
 * settings, the controller and the sink are static, so what a test puts in is taken out again at
 * its end.
 */
#include "framework/GameAudioManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "framework/App.h"
#include "framework/GameDebug.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Notes just the names, so the tests check which calls arrive and in which order, but not their
// arguments.
class NotingController final : public GameAudioManager::IAudioController {
public:
    std::vector<std::string> calls;
    void PlaySound(std::string_view) override { calls.push_back("PlaySound"); }
    void PlayMusic(std::string_view) override { calls.push_back("PlayMusic"); }
    void OpenMusic() override { calls.push_back("OpenMusic"); }
    void CloseMusic() override { calls.push_back("CloseMusic"); }
    void Pause(float) override { calls.push_back("Pause"); }
    void StopMusic(float) override { calls.push_back("StopMusic"); }
    void StopSound(std::string_view, float) override { calls.push_back("StopSound"); }
    void UnPause(float) override { calls.push_back("UnPause"); }
    void AutoPlayMusic() override { calls.push_back("AutoPlayMusic"); }
    void OpenSound() override { calls.push_back("OpenSound"); }
    void CloseSound() override { calls.push_back("CloseSound"); }
    void PlayMultipleSound(std::string_view, int, float, float) override
    {
        calls.push_back("PlayMultipleSound");
    }
    void Update() override { calls.push_back("Update"); }
};

TEST(GameAudioManagerTest, HandsOnWhatThePlayerWantsToHear)
{
    const auto callAll = [] {
        GameAudioManager::PlaySound("sound_a");
        GameAudioManager::PlayMultipleSound("sound_a", 2, 1, 0);
        GameAudioManager::StopSound("sound_a");
        GameAudioManager::OpenSound();
        GameAudioManager::CloseSound();
        GameAudioManager::PlayMusic("music_a");
        GameAudioManager::AutoPlayMusic();
        GameAudioManager::StopMusic();
        GameAudioManager::Pause();
        GameAudioManager::UnPause();
        GameAudioManager::OpenMusic();
        GameAudioManager::CloseMusic();
        GameAudioManager::Update();
    };
    // Without a controller the calls have to pass without effect.
    callAll(); // nobody is there yet

    const auto controller = std::make_shared<NotingController>();
    GameAudioManager::Init(controller);
    App::SetOpenSFX(true);
    App::SetOpenMusic(false);
    callAll();
    // Sound is on and music off. What belongs to the closed kind is held back except for the call
    // that opens it, and OpenSound is not passed on as sound is open already. Update arrives in
    // either case. The exchange empties the list for the second round, where it is the other way
    // round.
    EXPECT_THAT(std::exchange(controller->calls, {}),
        ElementsAre("PlaySound", "PlayMultipleSound", "StopSound", "CloseSound", "OpenMusic", "Update"));
    App::SetOpenSFX(false);
    App::SetOpenMusic(true);
    callAll();
    EXPECT_THAT(controller->calls,
        ElementsAre("OpenSound", "PlayMusic", "AutoPlayMusic", "StopMusic", "Pause", "UnPause", "CloseMusic",
            "Update"));
    // Releases the controller, which would otherwise stay in the static manager after this test.
    GameAudioManager::Init(nullptr);
}

TEST(GameDebugTest, WritesTagAndGameTimeUnlessItIsClosed)
{
    std::vector<std::string> lines;
    Log::SetSink([&](bool isError, std::string_view line) {
        lines.push_back((isError ? "!" : "") + std::string(line));
    });
    Clock::UseVirtualTime(0);
    // Makes the frame just long enough for the game time to reach 12.5, wherever it stood.
    Clock::BeginFrame(12.5 - Clock::GameTime());
    // Without arguments the text is not treated as a format, so its braces stay. With arguments
    // they are filled in.
    GameDebug::Log("DialogSettingData", "abc {}");
    GameDebug::LogError("Cloud", "{} of {}", 1, 2);
    // Closing silences errors, too.
    GameDebug::CloseLog(true);
    GameDebug::LogError("Cloud", "silent");
    GameDebug::CloseLog(false);
    // The sink refers to the local lines and must be gone before they are.
    Log::SetSink(nullptr);
    EXPECT_THAT(lines,
        ElementsAre("<QuillvaneApp><DialogSettingData>---[12.5]---abc {}",
            "!<QuillvaneApp><Cloud>---[12.5]---1 of 2"));
}

}

#include "engine/audio/Audio.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <atomic>
#include <cmath>
#include <cstring>
#include <gmock/gmock.h>

namespace {
constexpr int SamplesPerSecond = 44100;

// A WAV file with a steady level, so that what is heard can be read off any sample.
AudioClip::Reader MakeWav(float seconds, std::int16_t level)
{
    const auto count = static_cast<std::uint32_t>(seconds * SamplesPerSecond);
    std::vector<unsigned char> file;
    const auto add = [&file](auto value) {
        file.insert(file.end(), reinterpret_cast<unsigned char*>(&value),
            reinterpret_cast<unsigned char*>(&value + 1));
    };
    const auto addText
        = [&file](std::string_view text) { file.insert(file.end(), text.begin(), text.end()); };
    addText("RIFF");
    add(std::uint32_t { 36 + count * 2 });
    addText("WAVEfmt ");
    add(std::uint32_t { 16 });
    add(std::uint16_t { 1 });
    add(std::uint16_t { 1 });
    add(std::uint32_t { SamplesPerSecond });
    add(std::uint32_t { SamplesPerSecond * 2 });
    add(std::uint16_t { 2 });
    add(std::uint16_t { 16 });
    addText("data");
    add(std::uint32_t { count * 2 });
    for (std::uint32_t i = 0; i < count; ++i)
        add(level);
    return [file] { return file; };
}

class AudioTest : public testing::Test {
protected:
    AudioTest()
    {
        setenv("SDL_AUDIODRIVER", "dummy", true);
        Clock::UseVirtualTime(0);
        Audio::Open();
        Pass(1);
    }
    ~AudioTest() override { Audio::Close(); }

    static void Pass(double seconds)
    {
        Clock::BeginFrame(seconds);
        Audio::Update();
        LetMusicBegin();
    }
    static void LetMusicBegin()
    {
        BackgroundWork::WaitForAll();
        Audio::Update();
    }

    // What reaches the loudspeaker now.
    static int Level()
    {
        static std::atomic<int> level, mixes;
        mixes = 0;
        Mix_SetPostMix(
            [](void*, Uint8* stream, int length) {
                std::int16_t last;
                std::memcpy(&last, stream + length - sizeof last, sizeof last);
                level = last;
                ++mixes;
            },
            nullptr);
        while (mixes < 2)
            SDL_Delay(1);
        Mix_SetPostMix(nullptr, nullptr);
        return level;
    }
};
}

TEST_F(AudioTest, SoundsAddUpButNotTheSameOneStartedAtOnce)
{
    AudioClip coin("coin", MakeWav(5, 1000)), merge("merge", MakeWav(5, 500));
    for (int i = 0; i < 10; ++i)
        Audio::PlaySound(&coin);
    EXPECT_NEAR(Level(), 1000, 20);
    Audio::PlaySound(&merge);
    EXPECT_NEAR(Level(), 1500, 30);
    for (int i = 0; i < 10; ++i) {
        Pass(0.3);
        Audio::PlaySound(&coin);
    }
    EXPECT_NEAR(Level(), 11500, 200);
    // A burst is no explosion.
    for (int i = 0; i < 3; ++i) {
        Pass(0.05);
        Audio::PlaySound(&coin);
    }
    EXPECT_NEAR(Level(), 11500 + 707 + 577 + 500, 250);

    Audio::StopSound("coin");
    EXPECT_FALSE(Audio::IsSoundPlaying("coin"));
    EXPECT_NEAR(Level(), 500, 10);
    Audio::PauseAll();
    EXPECT_EQ(Level(), 0);
    Audio::ResumeAll();
    EXPECT_NEAR(Level(), 500, 10);
}

TEST_F(AudioTest, PausedSoundsGoOnLaterAndOthersAreHeardMeanwhile)
{
    AudioClip engine("engine", MakeWav(5, 10000)), fanfare("fanfare", MakeWav(5, 500));
    Audio::PlaySound(&engine);
    Audio::PauseSounds(1);
    Audio::PlaySound(&fanfare);
    Pass(0.5);
    EXPECT_NEAR(Level(), 5500, 100);
    Pass(0.5);
    EXPECT_NEAR(Level(), 500, 10);
    Audio::PauseAll(); // the phone's own pause changes nothing about it
    Audio::ResumeAll();
    EXPECT_NEAR(Level(), 500, 10);
    EXPECT_TRUE(Audio::IsSoundPlaying("engine"));
    Audio::ResumeSounds();
    EXPECT_NEAR(Level(), 10500, 200);
}

TEST_F(AudioTest, MusicFadesAndIsPausedAndFollowsWhatFadesOut)
{
    AudioClip home("home", MakeWav(5, 10000)), board("board", MakeWav(5, 4000));
    Audio::PlayMusic(&home, 2);
    LetMusicBegin();
    EXPECT_EQ(Level(), 0);
    Pass(1);
    EXPECT_NEAR(Level(), 5000, 100);
    Pass(1);
    EXPECT_NEAR(Level(), 10000, 200);

    Audio::PauseMusic(1);
    Pass(0.5);
    EXPECT_NEAR(Level(), 5000, 100);
    Pass(0.5);
    EXPECT_EQ(Level(), 0);
    EXPECT_EQ(Audio::Music(), "home");
    Audio::ResumeMusic();
    EXPECT_NEAR(Level(), 10000, 200);

    Audio::StopMusic(1);
    EXPECT_EQ(Audio::Music(), "");
    Audio::PlayMusic(&board);
    EXPECT_EQ(Audio::Music(), "board");
    Pass(0.5);
    EXPECT_NEAR(Level(), 5000, 100);
    Pass(0.5);
    EXPECT_NEAR(Level(), 4000, 80);
}

TEST_F(AudioTest, ClipsMayEndWhileTheyAreHeard)
{
    auto clip = std::make_unique<AudioClip>("short", MakeWav(5, 1000));
    Audio::PlaySound(clip.get());
    Audio::PlayMusic(clip.get());
    clip.reset();
    LetMusicBegin();
    EXPECT_NEAR(Level(), 2000, 40);
}

TEST_F(AudioTest, ABrokenClipIsOneLoggedLine)
{
    int errors = 0;
    Log::SetSink([&errors](bool isError, std::string_view) { errors += isError; });
    AudioClip broken("broken", [] { return AudioClip::File(100, 'O'); });
    for (int i = 0; i < 3; ++i)
        Audio::PlaySound(&broken);
    Log::SetSink(nullptr);
    EXPECT_EQ(errors, 1);
    EXPECT_FALSE(Audio::IsSoundPlaying("broken"));
}

/*
 * Decodes the packed Ogg sounds and measures what a listener gets: loudness, peaks, what is left
 * on a small loudspeaker and how the wave jumps. ForEachPackedSound opens a bundle and hands each
 * entry, decoded, to the check of a test. Music is held to an even level, while sounds have to
 * stand out from it, start at once and fade out.
 */
#include "engine/files/BundleFile.h"
#include "engine/files/Files.h"
#include "sound/Loudness.h"
#include "support/TestFolder.h"

#include <cmath>
#include <gtest/gtest.h>
#include <vorbis/vorbisfile.h>

namespace {
constexpr std::size_t Rate = Sound::Rate;

Sound Decode(const std::string& ogg)
{
    const TestFolder folder;
    const std::string path = folder / "sound.ogg";
    Files::Write(path, ogg);
    Sound sound;
    OggVorbis_File file;
    if (ov_fopen(path.c_str(), &file) != 0)
        return sound;
    float** samples = nullptr;
    int section = 0;
    // The library lends its own buffers, one for each channel, so the frames are copied before the
    // next read. Zero means the end and a negative count an error. Both stop the loop, and what
    // was read so far is kept.
    for (long count; (count = ov_read_float(&file, &samples, 4096, &section)) > 0;) {
        sound.left.insert(sound.left.end(), samples[0], samples[0] + count);
        sound.right.insert(sound.right.end(), samples[1], samples[1] + count);
    }
    ov_clear(&file);
    return sound;
}

void ForEachPackedSound(
    const char* bundle, const std::function<void(const std::string&, const Sound&)>& check)
{
    const auto bin = std::filesystem::canonical("/proc/self/exe").parent_path();
    std::string error;
    const auto file = BundleFile::Open(bin / "../content/bundles/audio" / bundle, error);
    ASSERT_TRUE(file) << error;
    for (const BundleFile::Entry& entry : file->Entries())
        check(entry.name, Decode(*file->ReadBytes(entry.name)));
}

float Peak(const Sound& sound, std::size_t from, std::size_t to)
{
    float peak = 0;
    // The end is clamped, so a fixed window may reach past a short sound.
    for (std::size_t i = from; i < std::min(to, sound.left.size()); ++i)
        peak = std::max({ peak, std::abs(sound.left[i]), std::abs(sound.right[i]) });
    return peak;
}

// What a phone's loudspeaker makes of it: next to nothing below 350 Hz.
Sound OnAPhone(Sound sound)
{
    for (std::vector<float>* side : { &sound.left, &sound.right })
        for (int round = 0; round < 2; ++round)
            for (float low = 0; float& sample : *side) {
                // `low` trails the slow part of the wave, and taking it away leaves the fast part.
                // The cutoff is about 0.05 * rate / 2π, near 350 Hz at 44100 frames a second. The
                // second round makes the fall below it steeper.
                low += 0.05f * (sample - low);
                sample -= low;
            }
    return sound;
}

// How much the wave jumps from one sample to the next, at most, in a tenth of a second around a frame.
float RoughnessAround(const Sound& loop, std::size_t frame)
{
    float roughest = 0;
    const std::size_t length = loop.left.size();
    // Adding the length first keeps the unsigned index from falling below zero at frame 0. The
    // modulo wraps it, so there the window covers the last and the first twentieth of a second.
    for (std::size_t i = frame + length - Rate / 20; i < frame + length + Rate / 20; ++i)
        roughest = std::max(roughest, std::abs(loop.left[i % length] - loop.left[(i + 1) % length]));
    return roughest;
}
}

TEST(SoundLevelsTest, MusicIsEvenAndLoopsWithoutAClick)
{
    ForEachPackedSound("game_music", [](const std::string& name, const Sound& music) {
        SCOPED_TRACE(name);
        const Loudness loudness(music);
        EXPECT_NEAR(loudness.mean, -26, 0.5);
        EXPECT_LT(loudness.loudest, -19) << "nothing jumps out";
        EXPECT_LT(Peak(music, 0, music.left.size()), 0.9f) << "sounds need room above it";
        // A piece that lives mostly from its low notes would lose more than this on a phone.
        EXPECT_GT(Loudness(OnAPhone(music)).mean, loudness.mean - 5);
        float usual = 0;
        for (std::size_t frame = 0; frame < music.left.size(); frame += Rate / 10)
            usual = std::max(usual, RoughnessAround(music, frame));
        EXPECT_LE(RoughnessAround(music, 0), usual) << "the end does not meet the beginning";
    });
}

TEST(SoundLevelsTest, SoundsAreHeardAtOnceAboveTheMusicAndEndSoon)
{
    ForEachPackedSound("game_sound", [](const std::string& name, const Sound& sound) {
        SCOPED_TRACE(name);
        const Loudness loudness(sound);
        // Music has a mean of -26, so the loudest moment of a sound must lie above that.
        EXPECT_GT(loudness.loudest, -26);
        EXPECT_LT(loudness.loudest, -13);
        EXPECT_GT(Loudness(OnAPhone(sound)).loudest, loudness.loudest - 6);
        // Within the first twelfth of a second something must already be audible.
        EXPECT_GT(Peak(sound, 0, Rate / 12), 0.02f) << "it comes late";
        EXPECT_LT(Peak(sound, 0, sound.left.size()), 0.95f) << "it is cut off at the top";
        // A wave that stops while it is still high is heard as a click, so the last 100 frames
        // must be nearly still.
        EXPECT_LT(Peak(sound, sound.left.size() - 100, sound.left.size()), 0.01f) << "it ends with a click";
        EXPECT_LT(sound.left.size(), 6 * Rate);
    });
}

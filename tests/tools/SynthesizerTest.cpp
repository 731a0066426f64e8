/*
 * Checks how scores become timed keys and how keys become sound. The first test needs no audio,
 * since Play writes the notes as short text that can be compared. The others render notes, either
 * from a soundfont that must be installed on the system or from a bell made of partials, and
 * measure loudness, timing and the loop.
 */
#include "sound/Synthesizer.h"
#include "sound/Loudness.h"
#include "sound/Performance.h"
#include "sound/SampledInstrument.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {
constexpr const char* Soundfont = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";

// "start:key start:key…"
std::string Play(const char* track)
{
    std::string notes;
    for (const PlayedNote& note : Performance(Json::parse(track), 0).notes)
        notes += fmt::format("{}{:.3g}:{}", notes.empty() ? "" : " ", note.start, note.key);
    return notes;
}
}

TEST(SynthesizerTest, ReadsScores)
{
    // F#5 lasts from 1 to 3, the dot rests until 4, and the bar line takes no time. The plus lets
    // two notes start together.
    EXPECT_EQ(Play(R"({ "notes": "C4 F#5:2 . | Bb3+x" })"), "0:60 1:78 4:58 4:60");
    // Phrases may use phrases: a becomes C4 D4, twice that fills beats 0 to 3, and C5 follows at
    // 4.
    EXPECT_EQ(
        Play(R"({ "notes": "a*2 C5", "phrases": { "a": "b D4", "b": "C4?" } })"), "0:60 1:62 2:60 3:62 4:72");
    // Who accompanies follows the chords: bass, fifth, and tones counted from `from` up.
    EXPECT_EQ(Play(R"({ "chords": "C Am7/G:2", "from": "E3", "notes": "R V 1 2 R V 1+3" })"),
        "0:60 1:55 2:52 3:55 4:55 5:52 6:52 6:57");
    // At tempo 120 a beat takes 0.5 seconds. Swing puts the second half step at 0.6 of the beat,
    // which is 0.3 seconds, and shift raises 60 to 61.
    EXPECT_EQ(Play(R"({ "tempo": 120, "swing": 0.6, "step": 0.5, "notes": "C4 C4 C4", "shift": 1 })"),
        "0:61 0.3:61 0.5:61");
}

TEST(SynthesizerTest, RecordingsAreMadeEven)
{
    const Json instrument = Json::parse(R"({ "preset": "Glockenspiel", "rings": 1 })");
    float quietest = 0, loudest = -70;
    for (int key = 80; key < 92; ++key) {
        const float loudness
            = Loudness(PlaySampled(instrument, Soundfont, { { 0, 0.8f, key, 0.6f } }, 0)).loudest;
        quietest = std::min(quietest, loudness);
        loudest = std::max(loudest, loudness);
    }
    EXPECT_LT(loudest - quietest, 2) << "by themselves, they are 11 apart";
}

// Bows and breath are slow, so their notes begin a little earlier.
TEST(SynthesizerTest, WindsAndStringsAreHeardOnTheirBeat)
{
    constexpr float Beat = 0.5f, Tolerance = 0.04f;
    for (const char* preset : { "Strings Slow Expr.", "Cello Expr.", "Clarinet Expr." })
        for (const float length : { 0.2f, 0.6f }) {
            SCOPED_TRACE(fmt::format("{}, {} seconds", preset, length));
            const Json instrument { { "preset", preset }, { "breathes", true } };
            const Sound sound = PlaySampled(instrument, Soundfont, { { Beat, length, 60, 0.6f } }, 0);
            const float peak = *std::ranges::max_element(sound.left);
            // A note counts as heard once it reaches 0.4 of its peak, not when its first faint
            // breath begins.
            const auto heard = std::ranges::find_if(sound.left, [peak](float v) { return v > peak * 0.4f; });
            EXPECT_NEAR(static_cast<float>(heard - sound.left.begin()) / Sound::Rate, Beat, Tolerance);
        }
}

TEST(SynthesizerTest, ALoopRingsOnIntoItsBeginning)
{
    const Synthesizer synthesizer(Json::parse(R"({ "bell": { "partials": [[1, 1, 0.5]] } })"));
    const Json piece = Json::parse(R"({ "instrument": "bell", "notes": ". . . C5", "loops": true })");
    const Sound sound = synthesizer.Play(piece);
    EXPECT_EQ(sound.left.size(), 4u * Sound::Rate);
    // The first three beats are rests, so what sounds here is the end of C5, which starts at
    // second 3 and rings past the end at 4.
    EXPECT_GT(*std::max_element(sound.left.begin(), sound.left.begin() + Sound::Rate / 10), 0.005f);
    EXPECT_NEAR(Loudness(sound).mean, -26, 0.5);
    EXPECT_EQ(sound.ToOgg(0.1f), synthesizer.Play(piece).ToOgg(0.1f)) << "equal scores, equal bytes";
}

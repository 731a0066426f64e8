/*
 * Reads the scores of the game's music and sounds as JSON and holds them to rules of harmony,
 * without rendering any audio. A piece is split into its bass and its melodies, while drums and
 * tracks that follow the chords are left out. The melodies are then compared with the chords, with
 * the bass and with each other, and each breach adds a line of text, so a piece that keeps the
 * rules yields an empty string. Sounds are held to a simpler rule: their keys must come from five
 * pitch classes.
 */
#include "engine/files/Files.h"
#include "sound/Chord.h"
#include "sound/Notation.h"
#include "sound/Performance.h"
#include "sound/Synthesizer.h"

#include <filesystem>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <set>

namespace fs = std::filesystem;

// Nobody hears the music while it is written: these are the rules by which voices go together.
namespace {
const std::set<std::string> Drums { "shaker", "triangle", "woodblock", "woodblockLow", "brush",
    "tambourine" };

struct Voice {
    std::string instrument;
    std::vector<PlayedNote> notes;

    // The note that begins at this beat or lasts over it.
    const PlayedNote* At(float beat) const
    {
        // Going backwards finds the latest note begun by this beat, and that one alone decides.
        // The 0.01 forgives rounding, and the 0.1 keeps a note that is just ending from counting:
        // one at beat 2 that lasts 1 beat is silent at beat 3, since 3 is not above 3.1.
        for (auto note = notes.rbegin(); note != notes.rend(); ++note)
            if (note->beat <= beat + 0.01f)
                return note->beat + note->beats > beat + 0.1f ? &*note : nullptr;
        return nullptr;
    }
};

class Piece {
public:
    explicit Piece(const Json& description)
        : bar(description.value("bar", 4.f))
        , chords(ReadChords(description))
    {
        for (const Json& track : Synthesizer::TracksOf(description)) {
            Voice voice { track["instrument"], Performance(track, 0).notes };
            // The bass is asked for first, so a bass with "from" is still the bass. If there are
            // several, the last one stays.
            if (voice.instrument == "bass")
                bass = voice;
            else if (!track.contains("from") && !Drums.contains(voice.instrument))
                melodies.push_back(std::move(voice));
        }
    }

    // Appends to a member, so a second call on the same piece would repeat the lines. Each melody
    // meets the chords and then the bass before the pairs are compared, and the expected text in
    // the test relies on that order.
    std::string Mistakes()
    {
        for (const Voice& melody : melodies) {
            CheckAgainstChords(melody);
            CheckAgainstBass(melody);
        }
        for (std::size_t i = 0; i < melodies.size(); ++i)
            for (std::size_t j = i + 1; j < melodies.size(); ++j)
                CheckTogether(melodies[i], melodies[j]);
        return mistakes;
    }

private:
    void Say(const Voice& voice, float beat, const std::string& text)
    {
        // Beats count from 0 inside and from 1 in the message: with 4 beats to a bar, beat 5.5 is
        // told as bar 2 beat 2.5.
        mistakes += fmt::format("bar {} beat {:.3g}, {}: {}\n", static_cast<int>(beat / bar) + 1,
            std::fmod(beat, bar) + 1, voice.instrument, text);
    }

    // On a beat, a tone next to one of the chord may only be on its way there.
    void CheckAgainstChords(const Voice& melody)
    {
        for (std::size_t i = 0; i < melody.notes.size(); ++i) {
            const PlayedNote& note = melody.notes[i];
            const auto chord = std::find_if(chords.rbegin(), chords.rend(),
                [&](const Chord& c) { return static_cast<float>(c.firstBeat) <= note.beat + 0.01f; });
            // A tone rubs if it is foreign to the chord and lies a semitone above one of its tones
            // or a semitone below its root. B4 is key 71, and 72 % 12 is 0, the root of C. In a
            // chord that has the B itself it would pass.
            const bool rubs
                = !chord->Has(note.key) && (chord->Has(note.key - 1) || (note.key + 1) % 12 == chord->root);
            if (!rubs || note.beat - std::floor(note.beat) > 0.05f)
                continue;
            const PlayedNote* next = i + 1 < melody.notes.size() ? &melody.notes[i + 1] : nullptr;
            // The tone is excused if the melody moves on within two beats to another key at most
            // two semitones away. B4 to D5 is three semitones, so it is told. The last note has
            // nowhere to go and is told as well.
            if (!next || next->key == note.key || std::abs(next->key - note.key) > 2
                || next->beat - note.beat > 2)
                Say(melody, note.beat, Notation::NameOf(note.key) + " clashes with the chord and stays");
        }
    }

    // Melody and bass that go the same way in fifths or octaves sound like one voice.
    void CheckAgainstBass(const Voice& melody)
    {
        if (bass.notes.empty())
            return;
        const PlayedNote *lastHigh = nullptr, *lastLow = nullptr;
        // Looks at whole beats only, up to the start of the last bass note. A rest in either voice
        // leaves a null behind, so the beat after it is not compared with anything.
        for (float beat = 0; beat <= bass.notes.back().beat; ++beat) {
            const PlayedNote *high = melody.At(beat), *low = bass.At(beat);
            if (high && low && lastHigh && lastLow) {
                // C5 over C2 is 72 - 36 = 36 and D5 over D2 is 74 - 38 = 36, both 0 % 12, and both
                // voices rise by 2: parallel octaves. A held note makes the product 0, and a bass
                // that merely leaps an octave does not count as moving.
                const int before = (lastHigh->key - lastLow->key) % 12, now = (high->key - low->key) % 12;
                const int up = high->key - lastHigh->key, bassUp = low->key - lastLow->key;
                if (before == now && (now == 0 || now == 7) && up * bassUp > 0 && bassUp % 12 != 0)
                    Say(melody, beat, "goes in parallel with the bass");
            }
            lastHigh = high;
            lastLow = low;
        }
    }

    void CheckTogether(const Voice& one, const Voice& other)
    {
        for (const PlayedNote& a : one.notes)
            for (const PlayedNote& b : other.notes) {
                // How long both sound at once, by the time as played and not by beats. It is
                // negative if they never meet, and brief overlaps up to 0.3 pass.
                const float together
                    = std::min(a.start + a.length, b.start + b.length) - std::max(a.start, b.start);
                // A semitone, or a semitone and an octave. A major seventh, which is 11, is
                // allowed.
                const int apart = std::abs(a.key - b.key);
                if (together > 0.3f && (apart == 1 || apart == 13))
                    Say(one, a.beat,
                        fmt::format("{} rubs against {} of the {}", Notation::NameOf(a.key),
                            Notation::NameOf(b.key), other.instrument));
            }
    }

    float bar;
    std::vector<Chord> chords;
    Voice bass;
    std::vector<Voice> melodies;
    std::string mistakes;
};

// Starts from the place of the test binary, so the working directory does not matter. The last two
// arguments of parse let broken JSON throw and let the files contain comments.
void ForEachSound(const char* bundle, const std::function<void(const std::string&, const Json&)>& check)
{
    const fs::path content = fs::canonical("/proc/self/exe").parent_path() / "../../../content/bundles/audio";
    for (const fs::directory_entry& file : fs::directory_iterator(content / bundle / "sounds")) {
        const Json sounds = Json::parse(*Files::Read(file.path()), nullptr, true, true);
        for (const auto& [name, description] : sounds.items())
            check(name, description);
    }
}
}

TEST(MusicRulesTest, VoicesGoTogether)
{
    ForEachSound("game_music", [](const std::string& name, const Json& description) {
        EXPECT_EQ(Piece(description).Mistakes(), "") << name;
    });
    // The rules notice what they are for: B against C, octaves with the bass.
    const Json bad = Json::parse(R"({ "chords": "C Dm", "tracks": [
        { "instrument": "flute", "notes": "B4:4 D5:4" }, { "instrument": "oboe", "notes": "C5:4 D5:4" },
        { "instrument": "bass", "notes": "C2:4 D2:4" } ] })");
    // The oboe's step from C5 to D5 goes along with the bass from C2 to D2, seen at beat 4, which
    // is bar 2 beat 1. The flute's B4 and C2 are 35 keys apart, 11 % 12, so its way to D5 is not
    // parallel.
    EXPECT_EQ(Piece(bad).Mistakes(),
        "bar 1 beat 1, flute: B4 clashes with the chord and stays\n"
        "bar 2 beat 1, oboe: goes in parallel with the bass\n"
        "bar 1 beat 1, flute: B4 rubs against C5 of the oboe\n");
}

TEST(MusicRulesTest, SoundsFitEveryPiece)
{
    const std::set<std::string> heardWithoutMusic { "sound_levelup", "sound_buildfinish" };
    ForEachSound("game_sound", [&](const std::string& name, const Json& description) {
        if (heardWithoutMusic.contains(name))
            return;
        // C, D, E, G and A: no two of these are a semitone apart.
        for (const Json& track : Synthesizer::TracksOf(description))
            for (const PlayedNote& note : Performance(track, 0).notes)
                EXPECT_TRUE(std::set({ 0, 2, 4, 7, 9 }).contains(note.key % 12))
                    << name << ": " << Notation::NameOf(note.key);
    });
}

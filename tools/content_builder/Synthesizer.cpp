/*
 * Plays a JSON description as a stereo sound. Each track reads its notes into steps and adds them
 * up from fading sine waves and noise, in parallel with the other tracks, as none needs another's
 * samples. Then the tracks are mixed to the left and right, a loop's ringing end is laid over its
 * beginning, and echo and the limit of loudness follow. This order counts: the echo of a loop
 * needs samples that have exactly the loop's length.
 */
#include "Synthesizer.h"

#include "Parallel.h"
#include "engine/core/Math.h"

#include <fmt/format.h>
#include <random>

namespace {
// How an instrument sounds, from content/instruments.json.
struct Instrument {
    struct Partial {
        float ratio, gain, decay; // to the note's frequency; seconds until a third is left, at A4
    };
    std::vector<Partial> partials;
    float noise = 0; // share of breath or hiss, in a band around the note
    float noiseDecay = 0.1f;
    float attack = 0.002f;
    float release = 0; // above 0: held for the note's length, then fading in this time
    float vibrato = 0; // in half tones

    explicit Instrument(const Json& json)
        : noise(json.value("noise", 0.f))
        , noiseDecay(json.value("noiseDecay", 0.1f))
        , attack(json.value("attack", 0.002f))
        , release(json.value("release", 0.f))
        , vibrato(json.value("vibrato", 0.f))
    {
        // Each partial needs three numbers; a shorter list throws.
        for (const Json& partial : json.value("partials", Json::array()))
            partials.push_back({ partial.at(0), partial.at(1), partial.at(2) });
    }
};

struct Note {
    float frequency = 0;
    int steps = 1;
};

float FrequencyOf(const std::string& name)
{
    // A letter's place is its distance from C in half tones; the dots stand for the black keys.
    constexpr std::string_view Letters = "C.D.EF.G.A.B";
    // "?" is not among the letters, so an empty name or a dot, which would be found, counts as
    // unknown.
    const std::size_t tone = Letters.find(name.empty() || name[0] == '.' ? '?' : name[0]);
    std::size_t at = 1;
    int half = static_cast<int>(tone);
    for (; at < name.size() && (name[at] == '#' || name[at] == 'b'); ++at)
        half += name[at] == '#' ? 1 : -1;
    // After the signs exactly one digit must follow and end the name. An unknown letter is refused
    // here, too, before `half` is used.
    if (tone == std::string_view::npos || at + 1 != name.size() || name[at] < '0' || name[at] > '9')
        throw std::runtime_error("expected a note such as C4, F#5 or Bb3, found \"" + name + "\"");
    // A4 lies 9 half tones above C4 and gives 440. F#5 has half = 6, so 6 - 9 + 12 = 9 half tones
    // above it, about 740.
    return 440 * std::exp2(static_cast<float>(half - 9 + 12 * (name[at] - '4')) / 12);
}

// One list of notes for each step; empty lists are rests.
std::vector<std::vector<Note>> ReadNotes(const std::string& text, const Json& phrases)
{
    std::vector<std::vector<Note>> steps;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        // Bars only help the eye and take no time.
        if (word == "|")
            continue;
        if (phrases.contains(word)) {
            // Read without phrases of its own, so a phrase cannot call others or itself.
            const auto phrase = ReadNotes(phrases[word], Json::object());
            steps.insert(steps.end(), phrase.begin(), phrase.end());
            continue;
        }
        int length = 1;
        if (const std::size_t colon = word.find(':'); colon != std::string::npos) {
            // What is no number, or below 1, counts as 1.
            length = std::max(1, std::atoi(word.c_str() + colon + 1));
            word.resize(colon);
        }
        // "C4+E4:2" makes one step with two notes, each two steps long.
        std::vector<Note>& chord = steps.emplace_back();
        std::istringstream names(word);
        for (std::string name; std::getline(names, name, '+');)
            if (name != ".")
                chord.push_back({ FrequencyOf(name), length });
        // Empty steps fill the rest of the length, so that the next word starts after it: in "C5:3
        // E5" the E5 is at step 3, counted from 0. `chord` may not be used after this, as the list
        // can move.
        steps.resize(steps.size() + static_cast<std::size_t>(length) - 1);
    }
    return steps;
}

// A band of noise whose middle may move.
class NoiseBand {
public:
    float Next(float frequency)
    {
        // The frequency is held down because a filter of this kind runs away when it comes too
        // near to the sampling rate.
        const float speed = 2 * std::sin(Pi * std::min(frequency, 9000.f) / Sound::Rate);
        const float white = std::uniform_real_distribution<float>(-1, 1)(random);
        // Both values are carried from sample to sample; `low` has to be renewed first, as `band`
        // is reckoned from it.
        low += speed * band;
        band += speed * (white - low - 0.35f * band);
        return band;
    }

private:
    // Always the same start, so that a sound comes out the same each time.
    std::minstd_rand random { 7 };
    float low = 0, band = 0;
};

// One partial of a note that sounds.
struct Wave {
    float ratio, loudness, fading; // fading: what a sample leaves for the next
    float phase = 0;

    float Next(float frequency)
    {
        // Adds up from sample to sample instead of being reckoned from the time, so a changing
        // frequency makes no jump in the wave. Only the part after the point is kept, or it would
        // lose precision as it grows.
        phase += frequency * ratio / Sound::Rate;
        phase -= std::floor(phase);
        loudness *= fading;
        return loudness * std::sin(2 * Pi * phase);
    }
};

void AddNote(std::vector<float>& to, float start, float frequency, float length, float slide,
    const Instrument& instrument)
{
    // One octave above A4 a note rings 0.71 times as long, one below 1.41 times.
    const float pitchDecay = std::sqrt(440 / frequency); // high notes ring shorter
    float longest = instrument.noise > 0 ? instrument.noiseDecay : 0;
    std::vector<Wave> waves;
    for (const Instrument::Partial& partial : instrument.partials) {
        const float decay = partial.decay * pitchDecay;
        longest = std::max(longest, decay);
        // Leaves out waves near half the sampling rate and above, which would be heard as wrong,
        // lower tones.
        if (frequency * partial.ratio < Sound::Rate * 0.4f)
            waves.push_back({ partial.ratio, partial.gain, std::exp(-1 / (decay * Sound::Rate)) });
    }
    const bool isHeld = instrument.release > 0;
    // A struck note ignores its length and rings until about a thousandth is left, exp(-7).
    const float seconds = isHeld ? length + instrument.release : longest * 7;
    const auto first = static_cast<std::size_t>(start * Sound::Rate);
    const auto count = static_cast<std::size_t>(seconds * Sound::Rate);
    // Only ever grows: an earlier note may ring on longer than this one.
    to.resize(std::max(to.size(), first + count));

    // Spares steady notes the costly exp2 for each sample.
    const bool bends = slide != 0 || instrument.vibrato != 0;
    NoiseBand noise;
    for (std::size_t i = 0; i < count; ++i) {
        const float time = static_cast<float>(i) / Sound::Rate;
        float now = frequency;
        if (bends) {
            // Five swings a second, which reach their full width after a third of a second.
            const float vibrato = instrument.vibrato * std::sin(2 * Pi * 5 * time) * std::min(1.f, time * 3);
            // The slide is in half tones and is complete at the end of the note's length: 12 ends
            // one octave higher. What rings on stays there.
            now *= std::exp2((slide * std::min(1.f, time / length) + vibrato) / 12);
        }
        float value = 0;
        for (Wave& wave : waves)
            value += wave.Next(now);
        if (instrument.noise > 0)
            value += instrument.noise * noise.Next(now) * std::exp(-time / instrument.noiseDecay);
        // Even a struck note fades out in its last 5 milliseconds, so that it does not end with a
        // click.
        const float end = isHeld ? instrument.release : 0.005f;
        to[first + i] += value * std::min(1.f, time / instrument.attack) * Clamp01((seconds - time) / end);
    }
}

// A small room: echoes that come back through one another. In a loop, those of its end are heard at its
// beginning.
std::vector<float> Room(std::vector<float> dry, float amount, bool loops, std::initializer_list<int> delays)
{
    // Half a second more, for the echoes to die away in.
    if (!loops)
        dry.resize(dry.size() + Sound::Rate / 2);
    std::vector<float> wet(dry.size());
    for (int delay : delays) {
        // A ring that gives back what was put in `delay` samples ago.
        std::vector<float> line(static_cast<std::size_t>(delay));
        std::size_t at = 0;
        float dull = 0;
        // A loop goes through twice: the first round only fills the ring with the echoes of the
        // end, the second is heard. Otherwise one round is enough.
        for (int round = loops ? 0 : 1; round < 2; ++round)
            for (std::size_t i = 0; i < dry.size(); ++i, at = (at + 1) % line.size()) {
                if (round == 1)
                    wet[i] += line[at];
                // Smooths what comes back, so each echo is duller than the one before. The factor
                // below 1 in the next line lets them die away.
                dull += 0.35f * (line[at] - dull);
                line[at] = dry[i] + dull * 0.78f;
            }
    }
    for (std::size_t i = 0; i < dry.size(); ++i)
        wet[i] = dry[i] + wet[i] * amount / static_cast<float>(delays.size());
    return wet;
}

// What rings on after the end is heard at the beginning.
void WrapAround(std::vector<float>& samples, std::size_t length)
{
    for (std::size_t i = length; i < samples.size(); ++i)
        samples[i % length] += samples[i];
    samples.resize(length);
}

struct Track {
    std::vector<float> samples;
    std::size_t length = 0; // without what rings on
    float volume = 1, pan = 0;
};

Track PlayTrack(const Json& track, const Json& instruments)
{
    const std::string name = track.value("instrument", "");
    if (!instruments.contains(name))
        throw std::runtime_error(
            "expected an instrument of content/instruments.json, found \"" + name + "\"");
    const Instrument instrument { instruments[name] };
    // "tempo" counts beats in a minute and "step" is a part of a beat: 0.5 at 120 makes 0.25
    // seconds.
    const float step = track.value("step", 1.f) * 60 / track.value("tempo", 60.f);
    const auto steps = ReadNotes(track.value("notes", ""), track.value("phrases", Json::object()));
    if (steps.empty())
        throw std::runtime_error("expected \"notes\", such as \"C5 E5 G5\"");
    Track played;
    for (std::size_t i = 0; i < steps.size(); ++i)
        for (const Note& note : steps[i])
            AddNote(played.samples, step * static_cast<float>(i), note.frequency,
                step * static_cast<float>(note.steps), track.value("slide", 0.f), instrument);
    // Counts all steps, rests at the end included, so a loop keeps its beat.
    played.length = static_cast<std::size_t>(step * static_cast<float>(steps.size()) * Sound::Rate);
    played.volume = track.value("volume", 1.f);
    played.pan = track.value("pan", 0.f);
    return played;
}

void Mix(const std::vector<float>& samples, float volume, std::vector<float>& to)
{
    to.resize(std::max(to.size(), samples.size()));
    for (std::size_t i = 0; i < samples.size(); ++i)
        to[i] += samples[i] * volume;
}

void CutSilentEnd(Sound& sound)
{
    std::size_t end = sound.left.size();
    // Both sides must be quiet, as they are cut to the same length. One sample stays even of
    // silence.
    while (end > 1 && std::abs(sound.left[end - 1]) < 0.002f && std::abs(sound.right[end - 1]) < 0.002f)
        --end;
    sound.left.resize(end);
    sound.right.resize(end);
}
}

Sound Synthesizer::Play(const Json& description) const
{
    // Without "tracks" the description is itself the only track: the empty one takes over its
    // values below.
    std::vector<Json> tracks { Json::object() };
    if (description.contains("tracks"))
        tracks = description["tracks"].get<std::vector<Json>>();
    std::vector<Track> played(tracks.size());
    const std::vector<std::string> errors = RunParallel(tracks.size(), [&](std::size_t i) {
        // What is said for all tracks holds where a track says nothing itself. "volume" is left
        // out, as it is applied to the whole mix later and would count twice. Each run touches
        // only its own track and its own place in `played`.
        for (const auto& [name, value] : description.items())
            if (!tracks[i].contains(name) && name != "tracks" && name != "volume")
                tracks[i][name] = value;
        played[i] = PlayTrack(tracks[i], instruments);
    });
    if (!errors.empty())
        throw std::runtime_error(errors.front());

    Sound sound;
    std::size_t length = 0;
    for (const Track& track : played) {
        length = std::max(length, track.length);
        // The side turned away gets quieter, the other stays full: a pan of 0.5 gives 0.5 on the
        // left and 1 on the right.
        Mix(track.samples, track.volume * std::min(1.f, 1 - track.pan), sound.left);
        Mix(track.samples, track.volume * std::min(1.f, 1 + track.pan), sound.right);
    }
    const float echo = description.value("echo", 0.15f), volume = description.value("volume", 1.f);
    const bool loops = description.value("loops", false);
    if (loops) {
        WrapAround(sound.left, length);
        WrapAround(sound.right, length);
    }
    // The two sides of the room differ a little, which makes it wide.
    sound.left = Room(sound.left, echo, loops, { 1557, 1617, 1491, 1422, 1277 });
    // Each delay is 23 samples longer than on the left.
    sound.right = Room(sound.right, echo, loops, { 1580, 1640, 1514, 1445, 1300 });
    for (std::vector<float>* side : { &sound.left, &sound.right })
        for (float& sample : *side)
            sample = std::tanh(sample * volume * 0.5f); // never louder than full
    // A loop must keep its exact length. The end is judged after the volume is applied, by how
    // loud it really is.
    if (!loops)
        CutSilentEnd(sound);
    return sound;
}

#include "sound/Synthesizer.h"

#include "engine/core/Math.h"
#include "sound/Loudness.h"
#include "sound/Notation.h"
#include "sound/Room.h"
#include "sound/SampledInstrument.h"
#include "sound/WaveInstrument.h"

#include <filesystem>
#include <fmt/format.h>
#include <nlohmann/json.hpp>

namespace {
// In LUFS, at volume 1: the mean of a piece and the loudest moment of a sound, which is to be heard above it.
constexpr float MusicLoudness = -26, SoundLoudness = -15;

float FromDecibels(float decibels)
{
    return std::pow(10.f, decibels / 20);
}

void CutSilentEnd(Sound& sound)
{
    constexpr float Silent = 0.0025f;
    std::size_t end = sound.left.size();
    while (end > 1 && std::abs(sound.left[end - 1]) < Silent && std::abs(sound.right[end - 1]) < Silent)
        --end;
    sound.Resize(end);
    const std::size_t fade = std::min<std::size_t>(end / 4, Sound::Rate / 8);
    for (std::vector<float>* side : { &sound.left, &sound.right })
        for (std::size_t i = 0; i < fade; ++i)
            (*side)[end - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
}

// Halves what sticks out of a piece by more than 3 LU, without haste.
void Calm(Sound& sound)
{
    const Loudness loudness(sound);
    const std::size_t moments = loudness.moments.size();
    const auto gainAt = [&](std::size_t moment) {
        return -0.5f * std::max(0.f, loudness.moments[moment % moments] - loudness.mean - 3);
    };
    constexpr std::size_t Step = Sound::Rate / 10;
    for (std::size_t i = 0; i < sound.left.size(); ++i) {
        // The middle of a moment lies two steps behind its beginning.
        const std::size_t moment = i / Step + moments - 2;
        const float gain = FromDecibels(Lerp(
            gainAt(moment), gainAt(moment + 1), static_cast<float>(i % Step) / static_cast<float>(Step)));
        sound.left[i] *= gain;
        sound.right[i] *= gain;
    }
}

// Leaves all as it is up to two thirds of what fits, and rounds what is above.
float Round(float sample)
{
    constexpr float From = 0.6f, Room = 0.84f - From;
    const float above = std::abs(sample) - From;
    return above <= 0 ? sample : std::copysign(From + Room * std::tanh(above / Room), sample);
}

void CheckRange(const Json& instrument, const Performance& performance)
{
    if (!instrument.contains("range"))
        return;
    const std::string lowest = instrument["range"].at(0), highest = instrument["range"].at(1);
    for (const PlayedNote& note : performance.notes)
        if (note.key < Notation::KeyOf(lowest) || note.key > Notation::KeyOf(highest))
            throw std::runtime_error(
                fmt::format("{} is not between {} and {}, which is what the instrument can play",
                    Notation::NameOf(note.key), lowest, highest));
}

void SetLoudness(Sound& sound, float decibels, float volume)
{
    for (std::vector<float>* side : { &sound.left, &sound.right })
        for (float& sample : *side)
            sample = Round(sample * FromDecibels(decibels) * volume);
}
}

Synthesizer::Synthesizer(Json list)
    : instruments(std::move(list))
    , soundfont(instruments.value("soundfont", ""))
{
}

std::vector<Json> Synthesizer::TracksOf(const Json& description)
{
    std::vector<Json> tracks { Json::object() };
    if (description.contains("tracks"))
        tracks = description["tracks"].get<std::vector<Json>>();
    for (Json& track : tracks)
        for (const auto& [name, value] : description.items())
            if (!track.contains(name) && name != "tracks" && name != "volume")
                track[name] = value;
    return tracks;
}

const Json& Synthesizer::InstrumentOf(const Json& track) const
{
    const std::string name = track.value("instrument", "");
    const auto found = instruments.find(name);
    if (found == instruments.end() || !found->is_object())
        throw std::runtime_error(
            "expected an instrument of content/instruments.json, found \"" + name + "\"");
    return *found;
}

std::string Synthesizer::IngredientsOf(const Json& description) const
{
    std::string all = description.dump();
    for (const Json& track : TracksOf(description))
        all += InstrumentOf(track).dump();
    std::error_code missing;
    return all + std::to_string(std::filesystem::file_size(soundfont, missing));
}

Sound Synthesizer::PlayTrack(const Json& track, const Performance& performance) const
{
    const Json& instrument = InstrumentOf(track);
    CheckRange(instrument, performance);
    const float slide = track.value("slide", 0.f);
    return instrument.contains("preset") ? PlaySampled(instrument, soundfont, performance.notes, slide)
                                         : PlayWaves(instrument, performance.notes, slide);
}

Sound Synthesizer::Play(const Json& description) const
{
    const std::vector<Json> tracks = TracksOf(description);
    const bool loops = description.value("loops", false);
    std::vector<Performance> performances;
    float seconds = 0;
    for (const Json& track : tracks)
        seconds = std::max(seconds, performances.emplace_back(track, performances.size()).seconds);

    const std::size_t length = loops ? static_cast<std::size_t>(seconds * Sound::Rate) : 0;
    Sound sound(length), sent(length); // `sent` is what the room hears
    for (std::size_t i = 0; i < tracks.size(); ++i) {
        const Sound played = PlayTrack(tracks[i], performances[i]);
        // One track alone is as loud as the whole.
        const float volume = description.contains("tracks") ? tracks[i].value("volume", 1.f) : 1;
        const float pan = tracks[i].value("pan", 0.f), echo = tracks[i].value("echo", 0.15f);
        const float left = volume * std::min(1.f, 1 - pan), right = volume * std::min(1.f, 1 + pan);
        sound.Add(played, 0, loops, left, right);
        sent.Add(played, 0, loops, left * echo, right * echo);
    }
    const float room = description.value("room", loops ? 1.6f : 0.9f);
    if (!loops)
        sound.Resize(sound.left.size() + static_cast<std::size_t>(room * Sound::Rate));
    AddRoom(sound, sent, room, loops);

    const float volume = description.value("volume", 1.f);
    if (loops) {
        Calm(sound);
        SetLoudness(sound, MusicLoudness - Loudness(sound).mean, volume);
    } else {
        SetLoudness(sound, SoundLoudness - Loudness(sound).loudest, volume);
        CutSilentEnd(sound);
    }
    return sound;
}

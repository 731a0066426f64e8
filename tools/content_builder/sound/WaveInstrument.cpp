#include "sound/WaveInstrument.h"

#include "engine/core/Math.h"

#include <nlohmann/json.hpp>
#include <random>

namespace {
struct Instrument {
    struct Partial {
        float ratio, loudness, decay;
    };
    std::vector<Partial> partials;
    float noise, noiseDecay, attack, release;

    explicit Instrument(const Json& json)
        : noise(json.value("noise", 0.f))
        , noiseDecay(json.value("noiseDecay", 0.1f))
        , attack(json.value("attack", 0.002f))
        , release(json.value("release", 0.f))
    {
        for (const Json& partial : json.value("partials", Json::array()))
            partials.push_back({ partial.at(0), partial.at(1), partial.at(2) });
    }
};

// A band of noise whose middle may move.
class NoiseBand {
public:
    float Next(float frequency)
    {
        const float speed = 2 * std::sin(Pi * std::min(frequency, 9000.f) / Sound::Rate);
        const float white = std::uniform_real_distribution<float>(-1, 1)(random);
        low += speed * band;
        band += speed * (white - low - 0.35f * band);
        return band;
    }

private:
    std::minstd_rand random { 7 };
    float low = 0, band = 0;
};

// One partial of a note that sounds.
struct Wave {
    float ratio, loudness, fading; // fading: what a sample leaves for the next
    float phase = 0;

    float Next(float frequency)
    {
        phase += frequency * ratio / Sound::Rate;
        phase -= std::floor(phase);
        loudness *= fading;
        return loudness * std::sin(2 * Pi * phase);
    }
};

void AddNote(const PlayedNote& note, float slide, const Instrument& instrument, std::vector<float>& to)
{
    const float frequency = 440 * std::exp2(static_cast<float>(note.key - 69) / 12);
    const float pitchDecay = std::sqrt(440 / frequency); // high notes ring shorter
    float longest = instrument.noise > 0 ? instrument.noiseDecay : 0;
    std::vector<Wave> waves;
    for (const Instrument::Partial& partial : instrument.partials) {
        const float decay = partial.decay * pitchDecay;
        longest = std::max(longest, decay);
        if (frequency * partial.ratio < Sound::Rate * 0.4f)
            waves.push_back({ partial.ratio, partial.loudness, std::exp(-1 / (decay * Sound::Rate)) });
    }
    const bool isHeld = instrument.release > 0;
    const float seconds = isHeld ? note.length + instrument.release : longest * 7;
    const float end = isHeld ? instrument.release : 0.005f;
    const auto first = static_cast<std::size_t>(note.start * Sound::Rate);
    const auto count = static_cast<std::size_t>(seconds * Sound::Rate);
    to.resize(std::max(to.size(), first + count));

    NoiseBand noise;
    for (std::size_t i = 0; i < count; ++i) {
        const float time = static_cast<float>(i) / Sound::Rate;
        const float now
            = slide == 0 ? frequency : frequency * std::exp2(slide * std::min(1.f, time / note.length) / 12);
        float value = 0;
        for (Wave& wave : waves)
            value += wave.Next(now);
        if (instrument.noise > 0)
            value += instrument.noise * noise.Next(now) * std::exp(-time / instrument.noiseDecay);
        to[first + i]
            += value / 2 * std::min(1.f, time / instrument.attack) * Clamp01((seconds - time) / end);
    }
}
}

Sound PlayWaves(const Json& json, const std::vector<PlayedNote>& notes, float slide)
{
    const Instrument instrument { json };
    Sound sound;
    for (const PlayedNote& note : notes)
        AddNote(note, slide, instrument, sound.left);
    sound.right = sound.left;
    return sound;
}

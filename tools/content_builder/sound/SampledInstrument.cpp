#include "sound/SampledInstrument.h"

#include "engine/core/Math.h"
#include "sound/Loudness.h"

#include <array>
#include <complex>
#include <fluidsynth.h>
#include <map>
#include <memory>
#include <mutex>
#include <nlohmann/json.hpp>

namespace {
template <auto Delete> struct Deleter {
    template <typename T> void operator()(T* thing) const { Delete(thing); }
};

// What is struck alike sounds alike.
struct Stroke {
    int key;
    float force, length;
    auto operator<=>(const Stroke&) const = default;
};

class Player {
public:
    Player(const Json& instrument, const std::string& soundfont)
        : drumKey(instrument.value("key", 0))
        , rings(instrument.value("rings", 0.f))
        , breathes(instrument.value("breathes", false))
    {
        fluid_settings_setnum(settings.get(), "synth.sample-rate", Sound::Rate);
        fluid_settings_setnum(settings.get(), "synth.gain", 0.5);
        fluid_settings_setint(settings.get(), "synth.polyphony", 16); // one note at a time
        fluid_settings_setint(settings.get(), "synth.dynamic-sample-loading", 1);
        fluid_settings_setint(settings.get(), "synth.reverb.active", 0); // the room is the same for all
        fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
        const std::scoped_lock lock(loading);
        synth.reset(new_fluid_synth(settings.get()));
        if (fluid_synth_sfload(synth.get(), soundfont.c_str(), false) == FLUID_FAILED)
            throw std::runtime_error("the soundfont \"" + soundfont + "\" cannot be read");
        fluid_synth_set_interp_method(synth.get(), -1, FLUID_INTERP_7THORDER);
        fluid_synth_pitch_wheel_sens(synth.get(), 0, Bend);
        SelectPreset(instrument.value("preset", ""));
    }
    ~Player()
    {
        const std::scoped_lock lock(loading);
        synth.reset();
    }

    // Notes that are close enough are one stroke.
    Stroke StrokeOf(const PlayedNote& note) const
    {
        return { drumKey > 0 ? drumKey : note.key, std::max(0.05f, std::round(note.force * 20) / 20),
            std::max(0.02f, std::round(note.length * 100) / 100) };
    }

    // The same loudness and the right pitch on every key. Bows and breath take a moment until they are heard:
    // `early` says how long.
    Sound Play(const Stroke& stroke, float slide, float& early)
    {
        const auto [found, isNew] = corrections.try_emplace({ stroke.key, stroke.force });
        if (isNew)
            found->second = Measure(stroke.key, stroke.force);
        const Correction& correction = found->second;
        Sound sound = Strike(stroke, slide, correction.bend, LongestNote);
        early = breathes ? SecondsUntilHeard(sound) : 0;
        for (std::vector<float>* side : { &sound.left, &sound.right })
            for (float& sample : *side)
                sample *= correction.gain;
        return sound;
    }

private:
    static constexpr int Bend = 24; // half tones that the wheel can bend
    static constexpr int Frames = 64; // the library's step
    static constexpr float LongestNote = 12, MeasuredLength = 0.8f; // in seconds
    static inline std::mutex loading; // the library's store of recordings can't be used by two at a time
    struct Correction {
        float gain = 1, bend = 0;
    };

    void SelectPreset(const std::string& name)
    {
        fluid_sfont_t* font = fluid_synth_get_sfont(synth.get(), 0);
        fluid_sfont_iteration_start(font);
        while (fluid_preset_t* preset = fluid_sfont_iteration_next(font))
            if (name == fluid_preset_get_name(preset)) {
                fluid_synth_program_select(synth.get(), 0, fluid_sfont_get_id(font),
                    fluid_preset_get_banknum(preset), fluid_preset_get_num(preset));
                return;
            }
        throw std::runtime_error("the soundfont has no preset \"" + name + "\"");
    }

    Correction Measure(int key, float force)
    {
        const Sound sound = Strike({ key, force, MeasuredLength }, 0, 0, MeasuredLength);
        const float wanted = -24 + 30 * std::log10(force / 0.6f);
        const float gain = std::pow(10.f, std::clamp(wanted - Loudness(sound).loudest, -30.f, 24.f) / 20);
        const float bend
            = drumKey > 0 ? 0 : -HalfTonesOff(sound, 440 * std::exp2(static_cast<float>(key - 69) / 12));
        return { gain, bend };
    }

    static float SecondsUntilHeard(const Sound& sound)
    {
        const float peak = *std::max_element(sound.left.begin(), sound.left.end());
        const auto heard
            = std::find_if(sound.left.begin(), sound.left.end(), [&](float v) { return v > peak * 0.3f; });
        return std::min(0.12f, static_cast<float>(heard - sound.left.begin()) / Sound::Rate);
    }

    // Follows how the wave drifts against one of the wanted pitch.
    static float HalfTonesOff(const Sound& sound, float frequency)
    {
        const auto window = static_cast<std::size_t>(8 * Sound::Rate / frequency);
        const std::complex<double> turn
            = std::polar(1., -2 * static_cast<double>(Pi) * static_cast<double>(frequency) / Sound::Rate);
        std::complex<double> wave = 1, before, drift;
        for (std::size_t i = Sound::Rate / 20; i + window < sound.left.size();) {
            std::complex<double> now;
            for (const std::size_t end = i + window; i < end; ++i, wave *= turn)
                now += static_cast<double>(sound.left[i] + sound.right[i]) * wave;
            drift += now * std::conj(before);
            before = now;
        }
        const auto turns = static_cast<float>(std::arg(drift) / (2 * static_cast<double>(Pi)));
        const float off = 12 * std::log2(1 + turns * Sound::Rate / static_cast<float>(window) / frequency);
        return std::abs(off) < 0.6f ? off : 0;
    }

    Sound Strike(const Stroke& stroke, float slide, float bend, float longest)
    {
        Sound sound;
        BeSilent();
        for (bool isHeld = false, isOver = false; !isOver;) {
            const std::size_t at = sound.left.size();
            const float time = static_cast<float>(at) / Sound::Rate;
            const float share = std::min(1.f, time / stroke.length);
            if (breathes)
                Breathe(stroke, time, share);
            if (at == 0 || slide != 0)
                fluid_synth_pitch_bend(
                    synth.get(), 0, static_cast<int>(8192 + 8191 * (bend + slide * share) / Bend));
            if (at == 0) {
                // With breath, this only says how fast a note begins.
                const float touch = breathes ? 1 - 0.35f * Clamp01(stroke.length - 0.4f) : stroke.force;
                fluid_synth_noteon(synth.get(), 0, stroke.key, std::max(1, static_cast<int>(touch * 127)));
                isHeld = true;
            } else if (isHeld && time >= stroke.length + rings) {
                fluid_synth_noteoff(synth.get(), 0, stroke.key);
                isHeld = false;
            }
            sound.Resize(at + Frames);
            fluid_synth_write_float(synth.get(), Frames, &sound.left[at], 0, 1, &sound.right[at], 0, 1);
            isOver = time > longest || fluid_synth_get_active_voice_count(synth.get()) == 0;
        }
        return sound;
    }

    // The note before would wake up again if the next one came before the library has taken a step.
    void BeSilent()
    {
        std::array<float, Frames> left, right;
        fluid_synth_all_sounds_off(synth.get(), 0);
        fluid_synth_write_float(synth.get(), Frames, left.data(), 0, 1, right.data(), 0, 1);
    }

    void Breathe(const Stroke& stroke, float time, float share)
    {
        const float shape = 1 - 0.3f * Clamp01(stroke.length / 0.8f) * std::pow((share - 0.35f) / 0.65f, 2.f);
        fluid_synth_cc(synth.get(), 0, 2, static_cast<int>(stroke.force * 127 * shape));
        fluid_synth_cc(synth.get(), 0, 1, static_cast<int>(30 * Clamp01(time * 2 - 0.5f)));
    }

    std::unique_ptr<fluid_settings_t, Deleter<delete_fluid_settings>> settings { new_fluid_settings() };
    std::unique_ptr<fluid_synth_t, Deleter<delete_fluid_synth>> synth;
    std::map<std::pair<int, float>, Correction> corrections;
    int drumKey;
    float rings;
    bool breathes;
};

// Two poles, as flat as can be.
void CutLow(std::vector<float>& samples, float frequency)
{
    const float w = std::tan(Pi * frequency / Sound::Rate), n = 1 / (1 + std::sqrt(2.f) * w + w * w);
    const float a1 = 2 * (w * w - 1) * n, a2 = (1 - std::sqrt(2.f) * w + w * w) * n;
    float x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    for (float& sample : samples) {
        const float y = n * (sample - 2 * x1 + x2) - a1 * y1 - a2 * y2;
        x2 = std::exchange(x1, sample);
        y2 = std::exchange(y1, y);
        sample = y;
    }
}

// The recordings are a little dull: four decibels more from 2,500 Hz on.
void Brighten(std::vector<float>& samples)
{
    float low = 0;
    for (float& sample : samples) {
        low += 0.3f * (sample - low);
        sample += 0.6f * (sample - low);
    }
}
}

Sound PlaySampled(
    const Json& instrument, const std::string& soundfont, const std::vector<PlayedNote>& notes, float slide)
{
    Player player(instrument, soundfont);
    std::map<Stroke, std::vector<float>> starts;
    for (const PlayedNote& note : notes)
        starts[player.StrokeOf(note)].push_back(note.start);

    Sound all;
    for (const auto& [stroke, times] : starts) {
        float early = 0;
        const Sound sound = player.Play(stroke, slide, early);
        for (float time : times)
            all.Add(sound, static_cast<std::size_t>(std::max(0.f, time - early) * Sound::Rate));
    }
    for (std::vector<float>* side : { &all.left, &all.right }) {
        CutLow(*side, instrument.value("lowCut", 40.f));
        if (!instrument.contains("key"))
            Brighten(*side);
    }
    return all;
}

#include "sound/Performance.h"

#include "CurveText.h"
#include "engine/core/Math.h"
#include "sound/Chord.h"
#include "sound/Notation.h"

#include <nlohmann/json.hpp>
#include <random>
#include <sstream>

namespace {
constexpr float TinyBit = 0.001f; // thirds of a beat aren't exact

// A number that may change with the bars: 0.6, or "0:0.4 8:0.7".
Curve ReadNumber(const Json& track, const char* name, float usual)
{
    const auto found = track.find(name);
    if (found != track.end() && found->is_string())
        return ReadCurve(found->get<std::string>());
    return { { { 0, track.value(name, usual) } } };
}

// When a beat sounds: tempo may change, and with swing the second half of each beat comes late.
class Beats {
public:
    explicit Beats(const Json& track)
        : tempo(ReadNumber(track, "tempo", 60))
        , beatsInBar(track.value("bar", 4.f))
        , swing(track.value("swing", 0.5f))
    {
    }
    float SecondsAt(float beat)
    {
        const float whole = std::floor(beat), part = beat - whole;
        const float swung
            = whole + (part < 0.5f ? part * 2 * swing : swing + (part - 0.5f) * 2 * (1 - swing));
        const auto index = static_cast<std::size_t>(swung * Parts);
        while (at.size() < index + 2)
            at.push_back(
                at.back() + 60 / Parts / tempo.At(static_cast<float>(at.size() - 1) / Parts / beatsInBar));
        return Lerp(at[index], at[index + 1], swung * Parts - static_cast<float>(index));
    }
    // The first beat of a bar is a little stronger, what lies between beats a little weaker.
    float AccentAt(float beat) const
    {
        if (beat - std::floor(beat) > 2 * TinyBit)
            return 0.9f;
        return std::fmod(std::floor(beat), beatsInBar) == 0 ? 1.08f : 1;
    }

private:
    static constexpr float Parts = 16;
    const Curve tempo;
    const float beatsInBar, swing;
    std::vector<float> at { 0 }; // seconds, for each part of a beat
};

// As people play and sing.
float HigherIsStronger(int key)
{
    return std::clamp(1 + 0.008f * static_cast<float>(key - 67), 0.85f, 1.15f);
}

// Takes "!" and "?" off a note.
float CutTouch(std::string& note)
{
    float touch = 1;
    for (; note.size() > 1 && (note.back() == '!' || note.back() == '?'); note.pop_back())
        touch *= note.back() == '!' ? 1.3f : 0.65f;
    return touch;
}

const Chord& ChordAt(const std::vector<Chord>& chords, float beat)
{
    if (chords.empty())
        throw std::runtime_error("tones of a chord, such as \"1\", need \"chords\"");
    const auto next = std::find_if(
        chords.begin(), chords.end(), [&](const Chord& c) { return static_cast<float>(c.firstBeat) > beat; });
    return next[-1];
}
}

Performance::Performance(const Json& track, std::size_t number)
{
    const std::vector<Notation::Word> words
        = Notation::ReadWords(track.value("notes", ""), track.value("phrases", Json::object()));
    if (words.empty())
        throw std::runtime_error("expected \"notes\", such as \"C5 E5 G5\"");
    const std::vector<Chord> chords = ReadChords(track);
    const int from = Notation::KeyOf(track.value("from", "C4")), shift = track.value("shift", 0);
    const float step = track.value("step", 1.f), bar = track.value("bar", 4.f);
    const float loose = track.value("loose", 0.f), strum = track.value("strum", 0.f);
    const Curve force = ReadNumber(track, "force", 0.6f);
    Beats beats(track);
    std::minstd_rand random(static_cast<unsigned>(number) * 77 + 5);
    const auto chance = [&] { return std::uniform_real_distribution<float>(-1, 1)(random); };

    int steps = 0;
    for (const Notation::Word& word : words) {
        const float beat = static_cast<float>(steps) * step, lasts = static_cast<float>(word.steps) * step;
        const float length = beats.SecondsAt(beat + lasts) - beats.SecondsAt(beat);
        float start = beats.SecondsAt(beat) + loose * (1 + chance());
        steps += word.steps;
        std::istringstream names(word.text);
        for (std::string name; std::getline(names, name, '+'); start += strum) {
            const float touch = CutTouch(name);
            if (name == ".")
                continue;
            const int key = Chord::IsSign(name) ? ChordAt(chords, beat + TinyBit).KeyFor(name[0], from)
                                                : Notation::KeyOf(name);
            const float human = loose > 0
                ? beats.AccentAt(beat + TinyBit) * HigherIsStronger(key) * (1 + 0.06f * chance())
                : 1;
            notes.push_back({ start, length, key + shift,
                std::clamp(force.At(beat / bar) * touch * human, 0.05f, 1.f), beat, lasts });
        }
    }
    seconds = beats.SecondsAt(static_cast<float>(steps) * step);
}

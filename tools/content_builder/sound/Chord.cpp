#include "sound/Chord.h"
#include "engine/core/Contains.h"

#include "sound/Notation.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

namespace {
const std::map<std::string, std::vector<int>> Kinds { { "", { 0, 4, 7 } }, { "m", { 0, 3, 7 } },
    { "5", { 0, 7 } }, { "6", { 0, 4, 7, 9 } }, { "m6", { 0, 3, 7, 9 } }, { "7", { 0, 4, 7, 10 } },
    { "m7", { 0, 3, 7, 10 } }, { "maj7", { 0, 4, 7, 11 } }, { "add9", { 0, 2, 4, 7 } },
    { "madd9", { 0, 2, 3, 7 } }, { "9", { 0, 2, 4, 10 } }, { "m9", { 0, 2, 3, 7, 10 } },
    { "maj9", { 0, 2, 4, 7, 11 } }, { "69", { 0, 2, 4, 7, 9 } }, { "sus4", { 0, 5, 7 } },
    { "sus2", { 0, 2, 7 } }, { "7sus4", { 0, 5, 7, 10 } }, { "9sus4", { 0, 2, 5, 7, 10 } },
    { "dim", { 0, 3, 6 } }, { "dim7", { 0, 3, 6, 9 } }, { "m7b5", { 0, 3, 6, 10 } }, { "aug", { 0, 4, 8 } },
    { "7b9", { 0, 1, 4, 7, 10 } } };

int InOctave(int tone)
{
    return (tone % 12 + 12) % 12;
}

int LowestAtOrAbove(int from, int tone)
{
    return from + InOctave(tone - from);
}

Chord ReadChord(const std::string& name, int firstBeat, int beats)
{
    std::size_t at = 0;
    const std::optional<int> root = Notation::ReadTone(name, at);
    const std::size_t slash = std::min(name.find('/'), name.size());
    const auto kind = Kinds.find(name.substr(at, slash - at));
    std::optional<int> bass = root;
    if (slash < name.size())
        bass = Notation::ReadTone(name, at = slash + 1);
    if (!root || !bass || kind == Kinds.end())
        throw std::runtime_error("expected a chord such as C, Am7 or F/A, found \"" + name + "\"");
    Chord chord { firstBeat, beats, InOctave(*bass), InOctave(*root), {} };
    for (int tone : kind->second)
        chord.tones.push_back(InOctave(*root + tone));
    return chord;
}
}

bool Chord::Has(int tone) const
{
    return Contains(tones, InOctave(tone));
}

bool Chord::IsSign(const std::string& note)
{
    return note.size() == 1 && std::string_view("RV123456789").find(note[0]) != std::string::npos;
}

int Chord::KeyFor(char sign, int from) const
{
    if (sign == 'R')
        return LowestAtOrAbove(from, bass);
    if (sign == 'V')
        for (int half : { 7, 6, 8 })
            if (Has(root + half))
                return LowestAtOrAbove(from, root + half);
    int key = from;
    for (int left = sign == 'V' ? 1 : sign - '0';; ++key)
        if (Has(key) && --left == 0)
            return key;
}

std::vector<Chord> ReadChords(const Json& description)
{
    const int bar = description.value("bar", 4);
    std::vector<Chord> chords;
    int beat = 0;
    for (const Notation::Word& word :
        Notation::ReadWords(description.value("chords", ""), description.value("phrases", Json::object()))) {
        chords.push_back(ReadChord(word.text, beat, word.steps == 1 ? bar : word.steps));
        beat += chords.back().beats;
    }
    return chords;
}

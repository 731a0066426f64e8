#pragma once

#include "engine/core/Json.h"

#include <optional>
#include <string>
#include <vector>

// The words in which scores are written.
namespace Notation {
// "C4+E4:2": what sounds, and for how many steps.
struct Word {
    std::string text;
    int steps;
};

// Takes apart "phrase*3 C4:2 | .". Phrases may be made of phrases.
std::vector<Word> ReadWords(const std::string& text, const Json& phrases);

// A letter with its "#" or "b", as half tones above C; goes behind it.
std::optional<int> ReadTone(const std::string& text, std::size_t& at);
// The key of "F#5"; 60 is C4. "x" stands for what has no pitch.
int KeyOf(const std::string& name);
std::string NameOf(int key);
}

#include "sound/Notation.h"

#include <array>
#include <fmt/format.h>
#include <nlohmann/json.hpp>
#include <sstream>

namespace {
constexpr int DeepestPhrase = 8;

// Cuts ":3" or "*3" off a word and answers the number; 1 when there is none.
int CutNumber(std::string& word, char sign)
{
    const std::size_t at = word.find(sign);
    if (at == std::string::npos)
        return 1;
    const std::string number = word.substr(at + 1);
    if (number.empty() || number.size() > 3 || number.find_first_not_of("0123456789") != std::string::npos
        || std::stoi(number) == 0)
        throw std::runtime_error(fmt::format("expected a number after the \"{}\" of \"{}\"", sign, word));
    word.resize(at);
    return std::stoi(number);
}

void AddWords(const std::string& text, const Json& phrases, int depth, std::vector<Notation::Word>& to)
{
    if (depth > DeepestPhrase)
        throw std::runtime_error("a phrase is made of itself: \"" + text + "\"");
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        if (word == "|")
            continue;
        const int times = CutNumber(word, '*');
        const int steps = CutNumber(word, ':');
        const auto phrase = phrases.find(word);
        for (int i = 0; i < times; ++i)
            if (phrase != phrases.end())
                AddWords(phrase->get<std::string>(), phrases, depth + 1, to);
            else
                to.push_back({ word, steps });
    }
}
}

std::vector<Notation::Word> Notation::ReadWords(const std::string& text, const Json& phrases)
{
    std::vector<Word> words;
    AddWords(text, phrases, 0, words);
    return words;
}

std::optional<int> Notation::ReadTone(const std::string& text, std::size_t& at)
{
    constexpr std::string_view Letters = "C D EF G A B";
    const std::size_t letter
        = at < text.size() && text[at] != ' ' ? Letters.find(text[at]) : std::string::npos;
    if (letter == std::string::npos)
        return {};
    int tone = static_cast<int>(letter);
    for (++at; at < text.size() && (text[at] == '#' || text[at] == 'b'); ++at)
        tone += text[at] == '#' ? 1 : -1;
    return tone;
}

int Notation::KeyOf(const std::string& name)
{
    if (name == "x")
        return 60;
    std::size_t at = 0;
    const std::optional<int> tone = ReadTone(name, at);
    if (!tone)
        throw std::runtime_error("expected a note such as C4, F#5 or Bb3, found \"" + name + "\"");
    if (at + 1 != name.size() || name[at] < '0' || name[at] > '9')
        throw std::runtime_error("expected an octave from 0 to 9 after the note \"" + name + "\"");
    return *tone + 12 * (name[at] - '0' + 1);
}

std::string Notation::NameOf(int key)
{
    constexpr std::array Names { "C", "C#", "D", "Eb", "E", "F", "F#", "G", "Ab", "A", "Bb", "B" };
    return Names[static_cast<std::size_t>(key % 12)] + std::to_string(key / 12 - 1);
}

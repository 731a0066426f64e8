#include "Words.h"

#include "Mistake.h"
#include "Phrases.h"

#include <algorithm>
#include <regex>
#include <set>
#include <unicode/unistr.h>

namespace fs = std::filesystem;

namespace {
constexpr const char* Original = "English"; // the language that all others are made from

// Lets the lines of languages without spaces end in good places.
std::string Tie(const std::string& language, const std::string& text)
{
    if (language == "Japanese")
        return TiePhrases(text);
    return language.starts_with("Chinese") ? TieWords(text) : text;
}

std::vector<std::string> FindAll(const std::string& text, const std::regex& expression)
{
    std::vector<std::string> all;
    for (std::sregex_iterator found(text.begin(), text.end(), expression), end; found != end; ++found)
        all.push_back(found->str());
    std::sort(all.begin(), all.end());
    return all;
}

// What the game fills in or reads itself: "{0}", "<color=#FF0000>".
const std::regex Gap(R"(\{[^}]*\}|<[^>]*>)");
const std::regex Number(R"(\d+)");

// A translation may write further numbers as digits: "three hats" become "3つの帽子".
bool HasNumbersOf(const std::string& original, const std::string& translation)
{
    return std::ranges::includes(FindAll(translation, Number), FindAll(original, Number));
}
}

Words::Words(const fs::path& bundles, const ItemCatalogue& items, const Lessons& lessons,
    const std::vector<RoomContent>& rooms)
{
    std::map<std::string, fs::path> folders;
    if (fs::exists(bundles / "language"))
        for (const fs::directory_entry& bundle : fs::directory_iterator(bundles / "language"))
            if (fs::exists(bundle.path() / "bundle.json"))
                if (const Json settings = SourceJson(bundle.path() / "bundle.json").Value();
                    settings.contains("language"))
                    folders[settings["language"]] = bundle.path() / "words";
    if (!folders.contains(Original))
        return;

    for (const SourceJson& file : ReadFolder(folders[Original]))
        AddEnglish(file.Value(), file.File());
    AddEnglish(items.Names(), "content/items");
    AddEnglish(lessons.Texts(), "content/lessons.json");
    for (const RoomContent& room : rooms)
        AddEnglish(room.names, room.file->File());
    for (const auto& [language, folder] : folders) {
        Translations& translations = languages[language]; // a new language has no words yet
        if (language != Original && fs::exists(folder))
            for (const SourceJson& file : ReadFolder(folder))
                AddTranslations(file, translations);
    }
}

void Words::AddEnglish(const Json& texts, const std::string& file)
{
    for (const auto& [key, text] : texts.items()) {
        const auto known = std::ranges::find(english, key, &English::key);
        if (known != english.end())
            throw Mistake(file, 0, fmt::format("{} has a text in {} already", key, known->file));
        english.push_back({ key, text, file });
    }
}

void Words::AddTranslations(const SourceJson& file, Translations& known) const
{
    for (const auto& [original, text] : file.Value().items()) {
        if (text == "")
            continue; // still to be done
        const auto [other, isNew] = known.try_emplace(original, Translation { text, file.File() });
        if (!isNew)
            file.Fail(JsonPath() / original, "this text has a translation in " + other->second.file);
        const auto byKey = std::ranges::find(english, original, &English::key);
        const std::string& source = byKey == english.end() ? original : byKey->text;
        if (FindAll(text, Gap) != FindAll(source, Gap))
            file.Fail(JsonPath() / original, "what stands in {} or <> must be the same in both languages");
        if (!HasNumbersOf(source, text))
            file.Fail(JsonPath() / original, "a number of the English text is missing");
    }
}

const Words::Translation* Words::Find(const Translations& translations, const English& word)
{
    for (const std::string& original : { word.key, word.text })
        if (const auto found = translations.find(original); found != translations.end())
            return &found->second;
    return nullptr;
}

const Words::Translations& Words::Of(const std::string& language) const
{
    const auto found = languages.find(language);
    if (found == languages.end())
        throw Mistake(fmt::format(
            "There is no bundle with \"language\": \"{}\" in content/bundles/language", language));
    return found->second;
}

std::vector<std::string> Words::Languages() const
{
    std::vector<std::string> names;
    for (const auto& [language, translations] : languages)
        names.push_back(language);
    return names;
}

Json Words::TableOf(const std::string& language, const std::vector<std::string>& keys) const
{
    const Translations& translations = Of(language);
    Json items = Json::array();
    for (const English& word : english)
        if (keys.empty() || std::ranges::count(keys, word.key))
            items.push_back({ { "Key", word.key }, { "Value", Tie(language, TextOf(translations, word)) } });
    return { { "LocalizationItems", items } };
}

std::string Words::TextOf(const std::string& language, const std::string& key) const
{
    const auto word = std::ranges::find(english, key, &English::key);
    if (word == english.end())
        throw std::runtime_error("there is no text \"" + key + "\" in English");
    return TextOf(Of(language), *word);
}

std::string Words::LettersOf(const std::vector<std::string>& keys) const
{
    std::set<char32_t> letters;
    for (const auto& [language, translations] : languages)
        for (const std::string& key : keys) {
            const icu::UnicodeString text = icu::UnicodeString::fromUTF8(TextOf(language, key));
            for (int i = 0; i < text.length(); i = text.moveIndex32(i, 1))
                letters.insert(text.char32At(i));
        }
    std::string ranges;
    for (const char32_t letter : letters)
        ranges += fmt::format("{0:04X}-{0:04X} ", std::uint32_t { letter });
    return ranges;
}

std::string Words::TextOf(const Translations& translations, const English& word)
{
    const Translation* translation = Find(translations, word);
    return translation ? translation->text : word.text;
}

// --- What is still to be translated ---

std::vector<const Words::English*> Words::Missing(const std::string& language) const
{
    const Translations& translations = Of(language);
    std::vector<const English*> missing;
    std::set<std::string> texts; // one translation is enough for all their keys
    for (const English& word : english)
        if (language != Original && !word.text.empty() && !Find(translations, word)
            && texts.insert(word.text).second)
            missing.push_back(&word);
    return missing;
}

int Words::CountMissing(const std::string& language) const
{
    return static_cast<int>(Missing(language).size());
}

std::string Words::ListMissing(const std::string& language) const
{
    std::string list = "{\n", file;
    for (const English* word : Missing(language)) {
        if (file != word->file)
            list += fmt::format("  // {}\n", file = word->file);
        list += fmt::format("  {}: \"\", // {}\n", Json(word->text).dump(), word->key);
    }
    // JSON wants no comma behind the last one.
    if (const std::size_t comma = list.rfind("\"\","); comma != list.npos)
        list.erase(comma + 2, 1);
    return list + ListUnneeded(Of(language)) + "}\n";
}

std::string Words::ListUnneeded(const Translations& translations) const
{
    std::set<std::string> needed;
    for (const English& word : english)
        needed.insert({ word.key, word.text });
    std::string list;
    for (const auto& [original, translation] : translations)
        if (!needed.contains(original))
            list += fmt::format(
                "  // not needed any more: {} in {}\n", Json(original).dump(), translation.file);
    return list;
}

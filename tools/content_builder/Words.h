#pragma once

#include "ItemCatalogue.h"
#include "Lessons.h"
#include "Rooms.h"

#include <map>
#include <string>
#include <vector>

// What the player reads, in all languages. English texts have keys; they lie in the words/ of its bundle, and
// items, rooms and lessons bring their own. Any other language goes by the English text, or by a key where
// the same words mean something else:
//     { "Sell": "売る", "UIHud_Play": "あそぶ" }
// What it lacks stays English.
class Words {
public:
    Words() = default;
    Words(const std::filesystem::path& bundles, const ItemCatalogue& items, const Lessons& lessons,
        const std::vector<RoomContent>& rooms);

    std::vector<std::string> Languages() const;
    // As the game reads it. Without `keys` it has them all.
    Json TableOf(const std::string& language, const std::vector<std::string>& keys = {}) const;
    std::string TextOf(const std::string& language, const std::string& key) const;
    // What these texts are written with in any language, as Fonts takes it: "0041-0041 0061-0061".
    std::string LettersOf(const std::vector<std::string>& keys) const;
    int CountMissing(const std::string& language) const;
    // The same as a file of words to be filled in, with what is not needed any more behind it.
    std::string ListMissing(const std::string& language) const;

private:
    struct English {
        std::string key, text, file;
    };
    struct Translation {
        std::string text, file;
    };
    using Translations = std::map<std::string, Translation>;

    void AddEnglish(const Json& texts, const std::string& file);
    void AddTranslations(const SourceJson& file, Translations& known) const;
    static const Translation* Find(const Translations& translations, const English& word);
    const Translations& Of(const std::string& language) const;
    static std::string TextOf(const Translations& translations, const English& word);
    std::vector<const English*> Missing(const std::string& language) const;
    std::string ListUnneeded(const Translations& translations) const;

    std::vector<English> english;
    std::map<std::string, Translations> languages;
};

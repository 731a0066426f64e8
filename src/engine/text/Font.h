#pragma once

#include "engine/scene/Asset.h"

#include <functional>

// Pango's, for what a typeface is called.
typedef struct _PangoFontDescription PangoFontDescription;

// A typeface by name, with those that stand in for letters it lacks.
class Font final : public Asset {
public:
    // `families` in the order in which a letter is looked for: "Fredoka SemiBold", "Noto Sans Thai Bold"…
    // What none of them has comes from any loaded file, in the weight of the first.
    Font(std::string_view name, std::vector<std::string> families);

    // Makes a font file known under the family names that it carries, until the FontLibrary forgets it.
    // Files on the machine that were not loaded are never used.
    static bool LoadFile(const std::string& file);
    // Chinese, Japanese and Korean write some of the same letters differently. "ja", "ko", "zh-hans" or
    // "zh-hant" picks the form, for all texts at once; other languages need not but may be set. Letters that a
    // typeface's first family lacks come from those of `main`, if there is one, so that a language has one look.
    static void UseLanguage(const std::string& tag, const Font* main = nullptr);

    // Called when a text has a letter that no loaded file has, and then forgotten.
    static inline std::function<void()> onMissingLetter;
    static void MissLetter();

    const PangoFontDescription* Description() const;

private:
    std::vector<std::string> families;
    mutable std::shared_ptr<PangoFontDescription> description;
    mutable int describedLanguage = -1;
};

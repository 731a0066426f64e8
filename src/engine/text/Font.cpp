/*
 * Turns the family names of a typeface into the one Pango description that texts are laid out
 * with. The families that the current language adds are shared between fonts: UseLanguage replaces
 * them and raises a number, and a font rebuilds its description when next asked for it if that
 * number has changed. Loading files is left to the FontLibrary.
 */
#include "engine/text/Font.h"

#include "engine/text/FontLibrary.h"

#include <pango/pango.h>

namespace {
std::vector<std::string> languageFamilies;
int languageNumber = 0; // grows with each change

// Pango takes one description with a list of families.
std::shared_ptr<PangoFontDescription> Describe(const std::vector<std::string>& families)
{
    std::string list;
    PangoFontDescription* first = nullptr;
    for (const std::string& family : families) {
        PangoFontDescription* description = pango_font_description_from_string(family.c_str());
        if (const char* name = pango_font_description_get_family(description))
            list += (list.empty() ? "" : ",") + std::string(name);
        // The first one's weight and style hold for the whole list; the others give only their
        // family names.
        if (!first)
            first = description;
        else
            pango_font_description_free(description);
    }
    if (!first)
        first = pango_font_description_new();
    pango_font_description_set_family(first, list.c_str());
    return { first, pango_font_description_free };
}
}

Font::Font(std::string_view name, std::vector<std::string> families_)
    : Asset(name)
    , families(std::move(families_))
{
}

const PangoFontDescription* Font::Description() const
{
    if (describedLanguage != languageNumber) {
        std::vector<std::string> all = families;
        if (!all.empty())
            all.insert(all.begin() + 1, languageFamilies.begin(), languageFamilies.end());
        description = Describe(all);
        describedLanguage = languageNumber;
    }
    return description.get();
}

bool Font::LoadFile(const std::string& file)
{
    return FontLibrary::Get().LoadFile(file);
}

void Font::UseLanguage(const std::string& tag, const Font* main)
{
    languageFamilies = main ? main->families : std::vector<std::string>();
    ++languageNumber;
    FontLibrary::Get().UseLanguage(tag);
}

void Font::MissLetter()
{
    // Emptied before the call, so that the callback can set another one.
    if (const auto call = std::exchange(onMissingLetter, nullptr))
        call();
}

#include "engine/text/Font.h"

#include "engine/text/FontLibrary.h"

#include <pango/pango.h>

namespace {
// Pango takes one description with a list of families.
std::shared_ptr<PangoFontDescription> Describe(const std::vector<std::string>& families)
{
    std::string list;
    PangoFontDescription* first = nullptr;
    for (const std::string& family : families) {
        PangoFontDescription* description = pango_font_description_from_string(family.c_str());
        if (const char* name = pango_font_description_get_family(description))
            list += (list.empty() ? "" : ",") + std::string(name);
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
    , description(Describe(families))
{
}

bool Font::LoadFile(const std::string& file)
{
    return FontLibrary::Get().LoadFile(file);
}

void Font::UseLanguage(const std::string& tag)
{
    FontLibrary::Get().UseLanguage(tag);
}

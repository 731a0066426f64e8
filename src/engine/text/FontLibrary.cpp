#include "engine/text/FontLibrary.h"

#include "engine/core/Log.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include <pango/pangofc-font.h>
#include <pango/pangofc-fontmap.h>
#include <pango/pangoft2.h>

FontLibrary& FontLibrary::Get()
{
    // Never destroyed: texts may outlive any order of destruction at the program's end.
    static FontLibrary& library = *new FontLibrary;
    return library;
}

FontLibrary::FontLibrary()
{
    fontMap = pango_ft2_font_map_new();
    UseFiles();
    context = pango_font_map_create_context(fontMap);
    pango_context_set_round_glyph_positions(context, false);
    UseLanguage("en");
    FT_Init_FreeType(&freeType);
}

// A configuration can't lose a single file, so there is a new one, with those that are loaded.
void FontLibrary::UseFiles()
{
    FcConfig* const before = std::exchange(files, FcConfigCreate());
    for (const std::string& file : loadedFiles)
        FcConfigAppFontAddFile(files, reinterpret_cast<const FcChar8*>(file.c_str()));
    // Without a configuration in place, fontconfig would look through all fonts of the machine.
    FcConfigSetCurrent(files);
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(fontMap), files);
    if (before)
        FcConfigDestroy(before);
}

bool FontLibrary::LoadFile(const std::string& file)
{
    if (!FcConfigAppFontAddFile(files, reinterpret_cast<const FcChar8*>(file.c_str()))) {
        Log::Error("{} is no font that can be read", file);
        return false;
    }
    loadedFiles.push_back(file);
    pango_fc_font_map_config_changed(PANGO_FC_FONT_MAP(fontMap));
    ++version;
    return true;
}

void FontLibrary::ForgetFile(const std::string& file)
{
    std::erase(loadedFiles, file);
    UseFiles();
    for (const auto& [font, face] : facesByFont)
        g_object_unref(font);
    facesByFont.clear();
    std::erase_if(facesByFile, [&](const auto& entry) {
        const auto& [name, face] = entry;
        if (name.substr(0, name.rfind(':')) != file)
            return false;
        // Its number stays unused: letters drawn from it are still known by it.
        if (face >= 0)
            FT_Done_Face(std::exchange(faces[face].shapes, nullptr));
        return true;
    });
    ++version;
}

void FontLibrary::UseLanguage(const std::string& tag)
{
    pango_context_set_language(context, pango_language_from_string(tag.c_str()));
    ++version;
}

int FontLibrary::FaceOf(PangoFont* font)
{
    if (!font) // no font at all has the letter
        return -1;
    if (auto known = facesByFont.find(font); known != facesByFont.end())
        return known->second;

    const FcPattern* pattern = pango_fc_font_get_pattern(PANGO_FC_FONT(font));
    FcChar8* file = nullptr;
    int index = 0, weight = FC_WEIGHT_REGULAR, slant = FC_SLANT_ROMAN;
    FcPatternGetString(pattern, FC_FILE, 0, &file);
    FcPatternGetInteger(pattern, FC_INDEX, 0, &index);
    FcPatternGetInteger(pattern, FC_WEIGHT, 0, &weight);
    FcPatternGetInteger(pattern, FC_SLANT, 0, &slant);
    const std::string path = file ? reinterpret_cast<const char*>(file) : "";

    auto [entry, isNew] = facesByFile.try_emplace(path + ":" + std::to_string(index), -1);
    FT_Face shapes = nullptr;
    if (isNew && FT_New_Face(freeType, path.c_str(), index, &shapes) == 0) {
        entry->second = static_cast<int>(faces.size());
        faces.push_back({ shapes, weight >= FC_WEIGHT_DEMIBOLD, slant != FC_SLANT_ROMAN });
    } else if (isNew) {
        Log::Error("{} can't be drawn from", path);
    }
    // Held, so that no other font gets its address.
    g_object_ref(font);
    return facesByFont[font] = entry->second;
}

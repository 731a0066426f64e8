#include "Fonts.h"

#include "engine/files/BundleWriter.h"

#include <fmt/format.h>
#include <fontconfig/fontconfig.h>
#include <hb-subset.h>
#include <iconv.h>
#include <pango/pangofc-fontmap.h>
#include <pango/pangoft2.h>

namespace fs = std::filesystem;

namespace {
template <auto Function> struct Call {
    template <class T> void operator()(T* object) const { Function(object); }
};

struct Face {
    int index = 0;
    std::string family; // as text layout asks for it: "Fredoka SemiBold"
    std::string drawnFamily; // as drawings do: "Fredoka"
};

std::string FamilyOf(FcPattern* pattern)
{
    PangoFontDescription* description = pango_fc_font_description_from_pattern(pattern, FALSE);
    char* text = pango_font_description_to_string(description);
    std::string family = text;
    g_free(text);
    pango_font_description_free(description);
    return family;
}

Face FindFace(const std::string& file, const std::string& wanted)
{
    int count = 1;
    for (int index = 0; index < count; ++index) {
        const std::unique_ptr<FcPattern, Call<FcPatternDestroy>> pattern { FcFreeTypeQuery(
            reinterpret_cast<const FcChar8*>(file.c_str()), static_cast<unsigned>(index), nullptr, &count) };
        if (!pattern)
            break;
        FcChar8* family = nullptr;
        FcPatternGetString(pattern.get(), FC_FAMILY, 0, &family);
        const std::string name = reinterpret_cast<const char*>(family);
        if (wanted.empty() || wanted == name)
            return { index, FamilyOf(pattern.get()), name };
    }
    throw std::runtime_error(file + " has no face \"" + wanted + "\"");
}

// Every letter that two bytes, or one, of an encoding stand for.
void AddLettersOf(const std::string& encoding, hb_set_t* letters)
{
    const iconv_t converter = iconv_open("UTF-32LE", encoding.c_str());
    if (converter == iconv_t(-1))
        throw std::runtime_error(
            "expected ranges or the name of an encoding in \"letters\", found \"" + encoding + "\"");
    for (unsigned code = 0x20; code <= 0xFFFF; ++code) {
        char bytes[2] { static_cast<char>(code > 0xFF ? code >> 8 : code), static_cast<char>(code) };
        char32_t letter = 0;
        char* from = bytes;
        char* to = reinterpret_cast<char*>(&letter);
        std::size_t fromLeft = code > 0xFF ? 2 : 1, toLeft = sizeof letter;
        iconv(converter, nullptr, nullptr, nullptr, nullptr);
        if (iconv(converter, &from, &fromLeft, &to, &toLeft) != std::size_t(-1) && toLeft == 0)
            hb_set_add(letters, letter);
    }
    iconv_close(converter);
}

void AddLetters(const std::string& wanted, hb_set_t* letters)
{
    unsigned first = 0, last = 0;
    std::istringstream ranges(wanted);
    for (std::string range; ranges >> range;) {
        if (std::sscanf(range.c_str(), "%4x-%4x", &first, &last) == 2)
            hb_set_add_range(letters, first, last);
        else
            AddLettersOf(range, letters);
    }
}

std::string Subset(const std::string& file, int faceIndex, const std::string& letters)
{
    const std::unique_ptr<hb_blob_t, Call<hb_blob_destroy>> blob { hb_blob_create_from_file(file.c_str()) };
    const std::unique_ptr<hb_face_t, Call<hb_face_destroy>> face { hb_face_create(
        blob.get(), unsigned(faceIndex)) };
    const std::unique_ptr<hb_subset_input_t, Call<hb_subset_input_destroy>> input {
        hb_subset_input_create_or_fail()
    };
    AddLetters(letters, hb_subset_input_unicode_set(input.get()));
    hb_set_t* names = hb_subset_input_set(input.get(), HB_SUBSET_SETS_NAME_ID);
    hb_set_add_range(names, 13, 14); // the licence, which goes with the letters
    hb_set_add_range(names, 16, 17); // the family's name without its weight, by which it is asked for
    const std::unique_ptr<hb_face_t, Call<hb_face_destroy>> subset { hb_subset_or_fail(
        face.get(), input.get()) };
    const std::unique_ptr<hb_set_t, Call<hb_set_destroy>> kept { hb_set_create() };
    if (subset) // too many make a font whose table of letters is empty
        hb_face_collect_unicodes(subset.get(), kept.get());
    if (hb_set_is_empty(kept.get()))
        throw std::runtime_error(file + " cannot be reduced to the letters \"" + letters + "\"");
    const std::unique_ptr<hb_blob_t, Call<hb_blob_destroy>> result { hb_face_reference_blob(subset.get()) };
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(result.get(), &size);
    return { bytes, size };
}
}

Fonts::Fonts(const std::vector<fs::path>& folders)
{
    for (const fs::path& folder : folders)
        if (fs::exists(folder))
            for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
                files.try_emplace(entry.path().filename().string(), entry.path().string());
}

std::string Fonts::FileNamed(const std::string& name) const
{
    const auto found = files.find(name);
    if (found == files.end())
        throw std::runtime_error("there is no font file \"" + name + "\"; npm ci brings them");
    return found->second;
}

std::vector<std::string> Fonts::Make(const Json& recipe) const
{
    Json families = Json::array();
    std::vector<std::string> parts { "" };
    for (const Json& entry : recipe) {
        const Json font = entry.is_string() ? Json { { "file", entry } } : entry;
        const std::string file = FileNamed(font.at("file"));
        const Face face = FindFace(file, font.value("face", ""));
        const std::string letters = font.value("letters", "");
        families.push_back(face.family);
        parts.push_back(
            BundleWriter::Pack(letters.empty() ? ReadFile(file) : Subset(file, face.index, letters)));
    }
    parts[0] = BundleWriter::Pack(families.dump());
    return parts;
}

std::string Fonts::FamiliesOf(const Json& recipe) const
{
    std::string families;
    for (const Json& entry : recipe) {
        const Json font = entry.is_string() ? Json { { "file", entry } } : entry;
        const Face face = FindFace(FileNamed(font.at("file")), font.value("face", ""));
        families += (families.empty() ? "'" : ", '") + face.drawnFamily + "'";
    }
    return families;
}

Fonts::Extents Fonts::Measure(const std::string& text, const std::string& families) const
{
    constexpr int Size = 100;
    // Each thread has its own: bundles are made side by side.
    const std::unique_ptr<PangoFontMap, Call<g_object_unref>> fonts { pango_ft2_font_map_new() };
    const std::unique_ptr<PangoContext, Call<g_object_unref>> context { pango_font_map_create_context(
        fonts.get()) };
    const std::unique_ptr<PangoLayout, Call<g_object_unref>> layout { pango_layout_new(context.get()) };
    const std::unique_ptr<PangoFontDescription, Call<pango_font_description_free>> font {
        pango_font_description_new()
    };
    std::string names = families;
    std::erase(names, '\'');
    pango_font_description_set_family(font.get(), names.c_str());
    pango_font_description_set_weight(font.get(), PANGO_WEIGHT_SEMIBOLD);
    pango_font_description_set_absolute_size(font.get(), Size * PANGO_SCALE);
    pango_layout_set_font_description(layout.get(), font.get());
    pango_layout_set_text(layout.get(), text.data(), static_cast<int>(text.size()));
    PangoRectangle ink;
    pango_layout_get_pixel_extents(layout.get(), &ink, nullptr);
    const int baseline = PANGO_PIXELS(pango_layout_get_baseline(layout.get()));
    return { float(ink.width) / Size, float(baseline - ink.y) / Size,
        float(ink.y + ink.height - baseline) / Size };
}

void Fonts::UseForDrawing(const std::string& fileName) const
{
    const std::string file = FileNamed(fileName);
    FcConfigAppFontAddFile(FcConfigGetCurrent(), reinterpret_cast<const FcChar8*>(file.c_str()));
}

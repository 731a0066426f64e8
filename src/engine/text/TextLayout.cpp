/*
 * Turns a string into placed letters, pictures and lines, with Pango doing the shaping and line
 * breaking. Compute prepares the string in a fixed order: it repairs the UTF-8, adds direction
 * marks and Korean joiners, and reads the markup last, since spans and pictures are byte positions
 * in the final text. The Compositor loads that text into one shared Pango layout and copies the
 * lines out in shares of the font size. PlaceIn may follow only once for each Compute, because it
 * scales the same letters and pictures in place.
 */
#include "engine/text/TextLayout.h"

#include "engine/core/Log.h"
#include "engine/scene/Asset.h"
#include "engine/text/Font.h"
#include "engine/text/FontLibrary.h"
#include "engine/text/Markup.h"

#include <pango/pango.h>

namespace {
// Fonts are looked up once, at this size in Pango's units, whatever size a text has.
constexpr int UnitsPerSize = 64 * PANGO_SCALE;

// So that a text fits into a width that was made for it.
constexpr int RoundingSlack = PANGO_SCALE / 8;

// A picture in a line is a bit higher than the letters, around their middle.
constexpr float PictureHeight = 1.25f;
// The middle lies 0.35 above the baseline, so a picture reaches from -0.275 to 0.975.
constexpr float PictureBottom = 0.35f - PictureHeight / 2;
constexpr float PictureGap = 0.06f; // on both sides

// Some fonts, such as Arabic ones, ask for lines twice as high as their letters.
constexpr float HighestAscent = 1.1f;
constexpr float DeepestDescent = 0.45f;

float ToShare(int units)
{
    return static_cast<float>(units) / UnitsPerSize;
}
int ToUnits(float share)
{
    return static_cast<int>(std::lround(share * UnitsPerSize));
}

// Width over height: 2 for a sprite of 200 by 100. A null sprite or one without height answers 0
// and so takes no width beyond its gaps.
float AspectOf(const Sprite* sprite)
{
    return sprite && sprite->Size().y > 0 ? sprite->Size().x / sprite->Size().y : 0;
}

// Colours are looked up letter by letter; Pango only needs what changes shapes and widths.
PangoAttribute* ToAttribute(const MarkedText::Span& span, float fontSize)
{
    switch (span.kind) {
    case MarkedText::Span::Coloured:
        return nullptr;
    case MarkedText::Span::Sized:
        // Sizes count relative to the text's own: 60 in a text of size 40 is 1.5, or 98304 units.
        return pango_attr_size_new_absolute(ToUnits(span.size / fontSize));
    case MarkedText::Span::Bold:
        return pango_attr_weight_new(PANGO_WEIGHT_BOLD);
    case MarkedText::Span::Italic:
        return pango_attr_style_new(PANGO_STYLE_ITALIC);
    }
    return nullptr;
}

// The range is in bytes and leaves out `end`. The list owns the attribute from here on, so the
// caller must not free it.
void Insert(PangoAttrList* list, PangoAttribute* attribute, std::size_t start, std::size_t end)
{
    if (!attribute)
        return;
    attribute->start_index = static_cast<guint>(start);
    attribute->end_index = static_cast<guint>(end);
    pango_attr_list_insert(list, attribute);
}

// The first bytes of Arabic and of Korean letters.
constexpr std::string_view ArabicStarts = "\xD8\xD9\xDA\xDB", KoreanStarts = "\xEA\xEB\xEC\xED";

// A text with Arabic letters runs from right to left, whatever it begins with; but a number in it stays as it
// is, with its sign: "+5", "3/10", "$2.99". Marks that nobody sees say so.
std::string MarkDirections(std::string_view text)
{
    constexpr std::string_view RightToLeft = "\u200F", LeftToRight = "\u200E";
    constexpr std::string_view Signs[] { "+", "-", "−", "×", "$", "€" };
    std::string marked { RightToLeft };
    for (std::size_t i = 0; i < text.size(); ++i) {
        const bool isTag
            = text[i] == '<' && i + 1 < text.size() && (text[i + 1] == '/' || g_ascii_isalpha(text[i + 1]));
        if (const std::size_t end = text.find('>', i); isTag && end != text.npos) {
            // Tags are copied unchanged, since a mark before the digits of a size would end up
            // inside the markup.
            marked += text.substr(i, end - i);
            // Only the first digit of a run gets a mark, placed before a sign that stands directly
            // there. "$2.99" has two runs: one mark goes before the dollar sign, the other between
            // the point and 99.
            i = end;
        } else if (g_ascii_isdigit(text[i]) && (i == 0 || !g_ascii_isdigit(text[i - 1]))) {
            std::size_t start = marked.size();
            for (std::string_view sign : Signs)
                if (marked.ends_with(sign))
                    start = marked.size() - sign.size();
            marked.insert(start, LeftToRight);
        }
        marked += text[i];
        // Pango takes the direction of each paragraph from its first strong character, so each new
        // line needs its own mark.
        if (text[i] == '\n')
            marked += RightToLeft;
    }
    return marked;
}

// Korean lines end between words, while the general rule allows it after every syllable.
std::string KeepKoreanWords(std::string_view text)
{
    std::string joined;
    bool isAfterSyllable = false;
    const char* const end = text.data() + text.size();
    for (const char* c = text.data(); c < end;) {
        const gunichar letter = g_utf8_get_char(c);
        const bool isSyllable = letter >= 0xAC00 && letter <= 0xD7A3;
        // The word joiner goes only between two neighbouring syllables. A space between them
        // resets the flag, so the line can still break there.
        if (isSyllable && isAfterSyllable)
            joined += "\u2060";
        isAfterSyllable = isSyllable;
        const char* next = g_utf8_next_char(c);
        joined.append(c, next);
        c = next;
    }
    return joined;
}

// Thai ends its sentences with small polite words, which no line begins with.
void KeepThaiEndings(PangoAttrList* list, std::string_view text)
{
    constexpr std::string_view ThaiStart = "\xE0";
    constexpr std::size_t LetterSize = 3;
    // An ending counts only if no Thai letter follows, as it could otherwise be part of a longer
    // word. The range begins one letter earlier, because the break to prevent is the one before
    // the ending: 6 bytes found at byte 6 give the range 3 to 12. The search starts at byte 1,
    // since an ending at the very start has nothing before it.
    for (const std::string_view ending : { "ค่ะ", "คะ", "ครับ", "จ้ะ", "จ๊ะ", "จ้า", "นะ", "ไหม" })
        for (std::size_t at = text.find(ending, 1); at != text.npos; at = text.find(ending, at + 1))
            if (const std::size_t end = at + ending.size(); !text.substr(end).starts_with(ThaiStart))
                Insert(list, pango_attr_allow_breaks_new(false), at - std::min(at, LetterSize), end);
}

// The game's typeface pulls a V over the space before it.
constexpr std::string_view SwallowedSpace = " V";

void KeepSpaces(PangoAttrList* list, std::string_view text)
{
    for (std::size_t at = text.find(SwallowedSpace); at != text.npos; at = text.find(SwallowedSpace, at + 1))
        Insert(list, pango_attr_font_features_new("kern=0"), at, at + 1);
}

// The GLib and Pango calls that follow expect valid UTF-8. Broken bytes become replacement
// characters, and the rest of the text survives.
std::string Repair(std::string_view text)
{
    if (g_utf8_validate(text.data(), static_cast<gssize>(text.size()), nullptr))
        return std::string(text);
    char* valid = g_utf8_make_valid(text.data(), static_cast<gssize>(text.size()));
    std::string repaired = valid;
    g_free(valid);
    return repaired;
}

// Lays out one text after the other in the same Pango layout.
class Compositor {
public:
    Compositor(TextLayout& result_, const MarkedText& marked_, const TextLayout::Options& options_)
        : result(result_)
        , marked(marked_)
        , options(options_)
        , layout(SharedLayout())
    {
    }

    void Run()
    {
        // The sprites come first, as SetUp needs their proportions to reserve room in the lines.
        FindPictures();
        SetUp();
        float top = 0;
        for (GSList* line = pango_layout_get_lines_readonly(layout); line; line = line->next)
            top = AddLine(static_cast<PangoLayoutLine*>(line->data), top);
    }

private:
    // Made at the first use and kept. What one text sets is still there for the next, so SetUp has
    // to set each property anew, and two threads must not lay out at once.
    static PangoLayout* SharedLayout()
    {
        static PangoLayout* shared = pango_layout_new(FontLibrary::Get().Context());
        return shared;
    }

    void FindPictures()
    {
        for (const MarkedText::Picture& picture : marked.pictures) {
            Sprite* sprite = AssetSource::Current().FindSprite(picture.name);
            if (!sprite)
                Log::ErrorOnce(fmt::format("A text shows the unknown picture {}", picture.name));
            // Null is stored too, so that `sprites` and `marked.pictures` share their indices.
            sprites.push_back(sprite);
        }
    }

    void SetUp()
    {
        PangoFontDescription* description = pango_font_description_new();
        if (options.font)
            pango_font_description_merge(description, options.font->Description(), true);
        // Set after the merge, so that a size in the font's own description has no effect.
        pango_font_description_set_absolute_size(description, UnitsPerSize);
        pango_layout_set_font_description(layout, description);
        pango_font_description_free(description);

        // -1 turns wrapping off. A width of 10 font sizes becomes 655360 units plus 128 of slack.
        pango_layout_set_width(layout, options.width > 0 ? ToUnits(options.width) + RoundingSlack : -1);
        pango_layout_set_wrap(layout, options.breaksWords ? PANGO_WRAP_WORD_CHAR : PANGO_WRAP_WORD);
        pango_layout_set_text(layout, marked.text.data(), static_cast<int>(marked.text.size()));
        SetAttributes();
    }

    void SetAttributes()
    {
        const bool isThai = marked.text.find("\xE0\xB8") != marked.text.npos;
        const bool hasSwallowedSpace = marked.text.find(SwallowedSpace) != marked.text.npos;
        if (marked.spans.empty() && marked.pictures.empty() && !isThai && !hasSwallowedSpace) {
            // Null also removes what an earlier text has left in the shared layout.
            pango_layout_set_attributes(layout, nullptr);
            return;
        }
        PangoAttrList* list = pango_attr_list_new();
        if (isThai)
            KeepThaiEndings(list, marked.text);
        KeepSpaces(list, marked.text);
        for (const MarkedText::Span& span : marked.spans)
            Insert(list, ToAttribute(span, options.fontSize), span.start, span.end);
        for (std::size_t i = 0; i < marked.pictures.size(); ++i) {
            // Pango's y grows downwards from the baseline, so the box starts at -0.975. A square
            // picture reserves a width of 1.25 + 2 * 0.06 = 1.37, an unknown one just the 0.12 of
            // its gaps.
            const PangoRectangle box { 0, -ToUnits(PictureBottom + PictureHeight),
                ToUnits(PictureHeight * AspectOf(sprites[i]) + 2 * PictureGap), ToUnits(PictureHeight) };
            const std::size_t at = marked.pictures[i].at;
            Insert(list, pango_attr_shape_new(&box, &box), at, at + MarkedText::PictureMark.size());
        }
        pango_layout_set_attributes(layout, list);
        pango_attr_list_unref(list);
    }

    // Answers where the next line begins.
    float AddLine(PangoLayoutLine* line, float top)
    {
        // The baseline is known only after the runs are added, so these remember which letters and
        // pictures must still be moved to it.
        const std::size_t firstLetter = result.letters.size(), firstPicture = result.pictures.size();
        Vec2 pen;
        for (GSList* run = line->runs; run; run = run->next)
            AddRun(*static_cast<PangoGlyphItem*>(run->data), pen);

        float size = 1;
        for (std::size_t i = firstLetter; i < result.letters.size(); ++i)
            size = std::max(size, result.letters[i].size);
        PangoRectangle box;
        pango_layout_line_get_extents(line, nullptr, &box);
        // The logical box starts above the baseline, so box.y is negative. With y = -1.4 and a
        // height of 2, the ascent of 1.4 is cut to 1.1 and the descent of 0.6 to 0.45, which makes
        // a line of 1.55.
        const float ascent = std::min(ToShare(-box.y), HighestAscent * size);
        const float descent = std::min(ToShare(box.height + box.y), DeepestDescent * size);

        const float baseline = top - ascent;
        for (std::size_t i = firstLetter; i < result.letters.size(); ++i)
            result.letters[i].pen.y += baseline;
        for (std::size_t i = firstPicture; i < result.pictures.size(); ++i)
            result.pictures[i].place.y += baseline;
        result.lines.push_back({ ToShare(box.width), result.letters.size(), result.pictures.size() });
        // `top` is 0 or below, so this reaches from the first line's top to this line's bottom: a
        // second line of 1.55 that starts at -1.55 gives 3.1.
        result.size = { std::max(result.size.x, ToShare(box.width)), ascent + descent - top };
        return top - (ascent + descent) * options.lineSpacing;
    }

    void AddRun(const PangoGlyphItem& run, Vec2& pen)
    {
        // Letters of a negative face are left out, but they still move the pen.
        const int face = FontLibrary::Get().FaceOf(run.item->analysis.font);
        for (int i = 0; i < run.glyphs->num_glyphs; ++i) {
            const PangoGlyphInfo& glyph = run.glyphs->glyphs[i];
            // Clusters count bytes from the start of the run's item. With its offset they become
            // positions in the marked text, which spans and pictures use as well.
            const std::size_t at = static_cast<std::size_t>(run.item->offset + run.glyphs->log_clusters[i]);
            // PlacePicture is asked first, so that a picture's mark does not become a letter as
            // well.
            if (!PlacePicture(at, pen) && glyph.glyph != PANGO_GLYPH_EMPTY && face >= 0) {
                TextLayout::Letter letter = StyleAt(at);
                letter.face = face;
                letter.glyph = glyph.glyph & PANGO_GLYPH_UNKNOWN_FLAG ? 0 : glyph.glyph;
                if (letter.glyph == 0)
                    Font::MissLetter();
                letter.pen
                    = pen + Vec2 { ToShare(glyph.geometry.x_offset), -ToShare(glyph.geometry.y_offset) };
                result.letters.push_back(letter);
            }
            // Each glyph moves the pen, drawn or not. The line's runs share one pen, so each run
            // continues where the last one ended.
            pen.x += ToShare(glyph.geometry.width);
        }
    }

    bool PlacePicture(std::size_t at, Vec2 pen)
    {
        for (std::size_t i = 0; i < marked.pictures.size(); ++i) {
            if (marked.pictures[i].at != at)
                continue;
            Sprite* sprite = sprites[i];
            const Vec2 size { PictureHeight * AspectOf(sprite), PictureHeight };
            // y is relative to the baseline until AddLine adds it. An unknown picture is stored
            // too, with a null sprite and no width.
            result.pictures.push_back(
                { { pen.x + PictureGap, pen.y + PictureBottom, size.x, size.y }, sprite });
            return true;
        }
        return false;
    }

    TextLayout::Letter StyleAt(std::size_t at) const
    {
        TextLayout::Letter letter {};
        letter.size = 1;
        // A later span wins over an earlier one for colour and size, while bold and italic add up.
        for (const MarkedText::Span& span : marked.spans) {
            if (at < span.start || at >= span.end)
                continue;
            if (span.kind == MarkedText::Span::Coloured) {
                letter.hasColor = true;
                letter.color = span.color;
            }
            if (span.kind == MarkedText::Span::Sized)
                letter.size = span.size / options.fontSize;
            letter.isBold |= span.kind == MarkedText::Span::Bold;
            letter.isItalic |= span.kind == MarkedText::Span::Italic;
        }
        return letter;
    }

    TextLayout& result;
    const MarkedText& marked;
    const TextLayout::Options& options;
    PangoLayout* layout;
    std::vector<Sprite*> sprites; // of the marked pictures
};
}

void TextLayout::Compute(std::string_view text, const Options& options)
{
    letters.clear();
    pictures.clear();
    lines.clear();
    size = {};

    std::string clean = Repair(text);
    // In valid UTF-8 these bytes occur only as the first of a letter, so a search by bytes cannot
    // hit the middle of another one.
    isRightToLeft = clean.find_first_of(ArabicStarts) != clean.npos;
    if (isRightToLeft)
        clean = MarkDirections(clean);
    if (clean.find_first_of(KoreanStarts) != clean.npos)
        clean = KeepKoreanWords(clean);
    const MarkedText marked
        = options.readsMarkup ? ReadMarkup(clean) : MarkedText { std::move(clean), {}, {} };
    Compositor(*this, marked, options).Run();
}

void TextLayout::PlaceIn(const Rect& box, Vec2 align, float fontSize)
{
    // The upper edge of the first line. In a box 100 high at y = 0, lines of 1.55 at size 40 are
    // 62 high; align.y = 0.5 leaves 19 below them, so `top` is 81.
    const float top = box.y + align.y * (box.height - size.y * fontSize) + size.y * fontSize;
    const float indent = isRightToLeft && align.x == 0 ? size.x : 0;
    std::size_t letter = 0, picture = 0;
    for (const Line& line : lines) {
        // With an indent, lines end where the widest one ends: if that is 10 wide and this one 6,
        // it begins at 160 for size 40. Otherwise each line gets its share of its own free room.
        const float left
            = indent > 0 ? (indent - line.width) * fontSize : align.x * (box.width - line.width * fontSize);
        const Vec2 start { box.x + left, top };
        for (; letter < line.letters; ++letter) {
            letters[letter].pen = start + letters[letter].pen * fontSize;
            letters[letter].size *= fontSize;
        }
        for (; picture < line.pictures; ++picture) {
            const Rect& place = pictures[picture].place;
            const Vec2 corner = start + place.Min() * fontSize;
            pictures[picture].place = { corner.x, corner.y, place.width * fontSize, place.height * fontSize };
        }
    }
    size = size * fontSize;
    place = { box.x + align.x * (box.width - size.x), top - size.y, size.x, size.y };
}

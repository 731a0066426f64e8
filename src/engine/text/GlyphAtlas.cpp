/*
 * Keeps drawn letters on texture pages and answers where to find them. A key that Find does not
 * know goes through Draw, which shapes and rasterizes the outline with FreeType, then Store, which
 * copies the picture to a page at the spot that Reserve picks in a row of similar height. When the
 * pages are used up, MakeRoom drops all letters at once and raises the version, so whoever keeps a
 * Glyph has to watch Version and find it again. Dropped textures live on until a later frame asks
 * for room.
 */
#include "engine/text/GlyphAtlas.h"

#include "engine/core/Clock.h"
#include "engine/text/FontLibrary.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace {
constexpr int PageSize = 1024;
constexpr std::size_t MostPages = 8;
constexpr int FramesBetweenDrops = 60;

// How far the slanted letters of a face without italics lean.
constexpr FT_Matrix Slant { 0x10000, 0x3333, 0, 0x10000 };

// Weights of a soft edge, from the middle outwards.
std::vector<float> BlurWeights(float radius)
{
    // Falls to about 0.14 at the radius, which must be above 0. A radius of 2 gives 1, 0.61 and
    // 0.14, divided by their sum of 2.48 to 0.40, 0.24 and 0.05.
    const float spread = radius / 2;
    std::vector<float> weights(static_cast<std::size_t>(std::ceil(radius)) + 1);
    float sum = 0;
    for (std::size_t i = 0; i < weights.size(); ++i) {
        weights[i] = std::exp(-static_cast<float>(i * i) / (2 * spread * spread));
        // All but the middle weight count twice, as they are used on both sides of it.
        sum += i ? 2 * weights[i] : weights[i];
    }
    for (float& weight : weights)
        weight /= sum;
    return weights;
}
}

// A grey picture of one letter with an empty edge around it.
struct GlyphAtlas::Bitmap {
    int left, top; // from the letter's origin to the upper left corner; y grows upwards
    int width, height;
    // Sized from width and height, so it has to be declared after them.
    std::vector<std::uint8_t> grey;

    Bitmap(const FT_BitmapGlyphRec& glyph, int margin)
        : left(glyph.left - margin)
        , top(glyph.top + margin)
        , width(static_cast<int>(glyph.bitmap.width) + 2 * margin)
        , height(static_cast<int>(glyph.bitmap.rows) + 2 * margin)
        , grey(static_cast<std::size_t>(width) * height)
    {
        for (unsigned row = 0; row < glyph.bitmap.rows; ++row) {
            const std::uint8_t* source
                = glyph.bitmap.buffer + static_cast<std::ptrdiff_t>(row) * glyph.bitmap.pitch;
            std::copy_n(source, glyph.bitmap.width, &At(margin, static_cast<int>(row) + margin));
        }
    }

    std::uint8_t& At(int x, int y) { return grey[static_cast<std::size_t>(y) * width + x]; }

    void Blur(float radius)
    {
        // Rows first, then columns: two passes soften in both directions with far less work than a
        // square of weights.
        const std::vector<float> weights = BlurWeights(radius);
        BlurAlong(weights, 1, width, width, height);
        BlurAlong(weights, width, height, 1, width);
    }

private:
    // Softens `lineCount` lines of pixels that lie `step` apart.
    void BlurAlong(const std::vector<float>& weights, int step, int length, int lineStep, int lineCount)
    {
        std::vector<float> line(length);
        const int reach = static_cast<int>(weights.size()) - 1;
        for (int i = 0; i < lineCount; ++i) {
            std::uint8_t* first = grey.data() + static_cast<std::ptrdiff_t>(i) * lineStep;
            for (int x = 0; x < length; ++x) {
                // Summed up in a separate line, since the next pixels still need the old values of
                // this one.
                line[x] = 0;
                for (int other = std::max(0, x - reach); other <= std::min(length - 1, x + reach); ++other)
                    line[x]
                        += weights[std::abs(other - x)] * first[static_cast<std::ptrdiff_t>(other) * step];
            }
            for (int x = 0; x < length; ++x)
                first[static_cast<std::ptrdiff_t>(x) * step]
                    = static_cast<std::uint8_t>(std::lround(line[x]));
        }
    }
};

GlyphAtlas& GlyphAtlas::Get()
{
    static GlyphAtlas& atlas = *new GlyphAtlas;
    return atlas;
}

std::size_t GlyphAtlas::Hash::operator()(const Key& key) const
{
    const std::uint64_t shape
        = key.glyph | std::uint64_t { key.face } << 32 | std::uint64_t { key.size } << 48;
    const std::uint64_t style = key.edge | std::uint64_t { key.blur } << 16
        | std::uint64_t { key.isBold } << 32 | std::uint64_t { key.isItalic } << 33;
    const std::uint64_t mixed = (shape ^ style * 0x9e3779b97f4a7c15u) * 0xbf58476d1ce4e5b9u;
    return mixed ^ mixed >> 32;
}

const GlyphAtlas::Glyph& GlyphAtlas::Find(const Key& key)
{
    if (auto known = glyphs.find(key); known != glyphs.end())
        return known->second;
    // Drawn before the entry is made, because Draw may reach MakeRoom, which clears the map.
    // Letters that gave nothing are stored too and not tried again until the next drop.
    const Glyph drawn = Draw(key);
    return glyphs[key] = drawn;
}

GlyphAtlas::Glyph GlyphAtlas::Draw(const Key& key)
{
    FT_Face face = FontLibrary::Get().GetFace(key.face).shapes;
    // At 72 dots per inch a point is a pixel, so a size of 2048 means 32 pixels.
    if (FT_Set_Char_Size(face, 0, key.size, 72, 72)
        || FT_Load_Glyph(face, key.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)
        || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return {};
    // Else it is drawn at four times its size, for edges inside it that nobody sees.
    face->glyph->outline.flags &= ~FT_OUTLINE_OVERLAP;
    if (key.isBold)
        FT_Outline_Embolden(&face->glyph->outline, key.size / 24);
    if (key.isItalic)
        FT_Outline_Transform(&face->glyph->outline, &Slant);

    FT_Glyph glyph;
    if (FT_Get_Glyph(face->glyph, &glyph))
        return {};
    // Only the outer border is kept, which fills to the whole letter grown by the edge. The call
    // frees the old glyph and puts the new one in its place.
    if (key.edge) {
        FT_Stroker stroker;
        FT_Stroker_New(FontLibrary::Get().FreeType(), &stroker);
        FT_Stroker_Set(stroker, key.edge, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }

    Glyph stored;
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto& drawn = *reinterpret_cast<FT_BitmapGlyph>(glyph);
        if (drawn.bitmap.width > 0 && drawn.bitmap.rows > 0) {
            const float blur = static_cast<float>(key.blur) / 64;
            // A blur of 160 is 2.5 pixels and reaches 3, so the margin is 4: one pixel stays
            // empty, which keeps neighbours out when the page is sampled between pixels.
            Bitmap bitmap(drawn, 1 + static_cast<int>(std::ceil(blur)));
            if (key.blur)
                bitmap.Blur(blur);
            stored = Store(bitmap);
        }
    }
    FT_Done_Glyph(glyph);
    return stored;
}

GlyphAtlas::Glyph GlyphAtlas::Store(const Bitmap& bitmap)
{
    if (bitmap.width > PageSize || bitmap.height > PageSize)
        return {};
    const Spot spot = Reserve(bitmap.width, bitmap.height);
    std::vector<std::uint8_t> white(bitmap.grey.size() * 4);
    for (std::size_t i = 0; i < bitmap.grey.size(); ++i)
        std::fill_n(&white[i * 4], 4, bitmap.grey[i]);
    Texture* page = pages[spot.page].get();
    page->Write(spot.x, spot.y, bitmap.width, bitmap.height, white);

    const auto share = [](int pixels) { return static_cast<float>(pixels) / PageSize; };
    // Rows on the page count downwards but uv upwards: a bitmap 32 high at y 0 begins at 1 - 32 /
    // 1024 = 0.96875.
    return { page,
        { share(spot.x), 1 - share(spot.y + bitmap.height), share(bitmap.width), share(bitmap.height) },
        { static_cast<float>(bitmap.left), static_cast<float>(bitmap.top - bitmap.height),
            static_cast<float>(bitmap.width), static_cast<float>(bitmap.height) } };
}

GlyphAtlas::Spot GlyphAtlas::Reserve(int width, int height)
{
    if (Clock::FrameCount() != dropFrame)
        droppedPages.clear();
    width = (width + 1) / 2 * 2; // so that the next letter begins where a texture can be written
    for (Row& row : rows) {
        // A row 40 high takes letters from 30 to 40, so that at most a quarter of its height is
        // wasted.
        const bool fits
            = height <= row.height && height * 4 >= row.height * 3 && row.usedWidth + width <= PageSize;
        if (!fits)
            continue;
        row.usedWidth += width;
        return { row.page, row.usedWidth - width, row.y };
    }
    if (pages.empty() || usedHeight + height > PageSize) {
        // Has to come before the new page is added, or that would be dropped as well.
        MakeRoom();
        pages.push_back(std::make_unique<Texture>(PageSize, PageSize));
        usedHeight = 0;
    }
    // A little higher, so that more letters fit in beside this one.
    const int rowHeight = std::min((height + 7) / 8 * 8, PageSize - usedHeight);
    rows.push_back({ pages.size() - 1, usedHeight, rowHeight, width });
    usedHeight += rowHeight;
    return { pages.size() - 1, 0, rows.back().y };
}

void GlyphAtlas::MakeRoom()
{
    const int frame = Clock::FrameCount();
    // Within 60 frames of a drop the pages grow beyond eight instead, so that letters are not
    // dropped and redrawn over and over.
    if (pages.size() < MostPages || frame - dropFrame < FramesBetweenDrops)
        return;
    std::move(pages.begin(), pages.end(), std::back_inserter(droppedPages));
    // Glyphs point to pages and rows hold their indexes, so all three are emptied together.
    pages.clear();
    rows.clear();
    glyphs.clear();
    dropFrame = frame;
    ++version;
}

/*
 * Builds textured quads for the letters of a placed layout and hands them to the painter. Update
 * does the work only when style, scale or atlas version differ from the last build; the layout
 * itself is not compared, so Forget has to be called after it changes. Each layer appends its
 * quads in drawing order, grouped into parts by atlas page, and bending comes last, over all
 * layers together.
 */
#include "engine/text/TextMesh.h"

#include "engine/text/FontLibrary.h"
#include "engine/text/TextLayout.h"

namespace {
// Letters that are seen larger than this, in pixels, are stretched.
constexpr float LargestSize = 300;

// As many as 16-bit indices can name.
constexpr std::size_t MostVertices = 65536;

std::uint16_t To64ths(float pixels)
{
    // The limit of 1000 pixels gives 64000, which still fits into 16 bits; 12.5 pixels give 800.
    return static_cast<std::uint16_t>(std::lround(std::min(pixels, 1000.f) * 64));
}

Color WithoutColour(const Color& color)
{
    const float light = 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;
    return { light, light, light, color.a };
}

// Two triangles for each four vertices, for as many as were ever needed.
std::span<const std::uint16_t> QuadIndices(std::size_t vertexCount)
{
    static std::vector<std::uint16_t> indices;
    const std::size_t count = vertexCount / 4 * 6;
    // Grows by whole quads, the second being 4, 5, 6, 4, 6, 7. Growing may move the memory, so a
    // span must be used before the next call.
    while (indices.size() < count) {
        const std::size_t first = indices.size() / 6 * 4;
        for (std::size_t corner : { 0, 1, 2, 0, 2, 3 })
            indices.push_back(static_cast<std::uint16_t>(first + corner));
    }
    return { indices.data(), count };
}
}

void TextMesh::Update(const TextLayout& layout, const Style& newStyle, float newScale)
{
    const int newVersion = GlyphAtlas::Get().Version();
    if (scale == newScale && style == newStyle && atlasVersion == newVersion)
        return;
    style = newStyle;
    scale = newScale;
    // The version was read before the letters are looked up: if that changes the atlas, the next
    // Update builds again.
    atlasVersion = newVersion;
    vertices.clear();
    parts.clear();
    if (style.shadowColor.a > 0)
        Add(layout, Layer::Shadow);
    if (style.outlineWidth > 0)
        Add(layout, Layer::Outline);
    Add(layout, Layer::Letter);
    if (style.bendRadius > 0)
        Bend();
}

// The middle stays where it is.
void TextMesh::Bend()
{
    Vec2 sum;
    for (const PaintVertex& vertex : vertices)
        sum += vertex.position;
    const Vec2 middle = sum / static_cast<float>(std::max<std::size_t>(vertices.size(), 1));
    for (PaintVertex& vertex : vertices) {
        const Vec2 way = vertex.position - middle;
        // With a radius of 200, a corner 100 to the right of the middle turns by 0.5 and lands at
        // about (95.9, -24.5), so the ends sink.
        const float angle = way.x / style.bendRadius, distance = style.bendRadius + way.y;
        vertex.position
            = middle + Vec2 { std::sin(angle) * distance, std::cos(angle) * distance - style.bendRadius };
    }
}

void TextMesh::Add(const TextLayout& layout, Layer layer)
{
    const FontLibrary& fonts = FontLibrary::Get();
    for (const TextLayout::Letter& letter : layout.letters) {
        const FontLibrary::Face& face = fonts.GetFace(letter.face);
        const float pixels = std::min(letter.size * scale, LargestSize);
        // A letter of 40 at scale 10 would have 400 pixels. It is drawn with 300, at 7.5 pixels
        // per unit, so its quad keeps its size in the node.
        const float pixelsPerUnit = pixels / letter.size;
        GlyphAtlas::Key key {
            .glyph = letter.glyph,
            .face = static_cast<std::uint16_t>(letter.face),
            .size = To64ths(pixels),
            .isBold = letter.isBold && !face.isBold,
            .isItalic = letter.isItalic && !face.isItalic,
        };
        Color color = letter.hasColor ? letter.color : style.color.WithAlpha(1);
        Vec2 origin = letter.pen;
        if (layer != Layer::Letter) {
            // Shadows come through here too and are widened by the outline; their colour is
            // replaced below.
            key.edge = To64ths(style.outlineWidth * pixelsPerUnit);
            color = style.outlineColor;
        }
        if (layer == Layer::Shadow) {
            key.blur = To64ths(std::min(style.shadowOffset.Length() * pixelsPerUnit, 30.f));
            color = style.shadowColor;
            origin += style.shadowOffset;
        }
        const GlyphAtlas::Glyph& glyph = GlyphAtlas::Get().Find(key);
        if (glyph.page)
            AddQuad(glyph, origin, style.isGrey ? WithoutColour(color) : color, pixelsPerUnit);
    }
}

void TextMesh::AddQuad(const GlyphAtlas::Glyph& glyph, Vec2 origin, const Color& color, float pixelsPerUnit)
{
    // A part has one page and at most 65536 vertices. Letters keep their order, so a page can
    // occur in several parts.
    if (parts.empty() || parts.back().page != glyph.page || parts.back().vertexCount + 4 > MostVertices)
        parts.push_back({ glyph.page, vertices.size(), 0 });
    parts.back().vertexCount += 4;

    // Whole pixels, where letters are sharp.
    const Vec2 corner = Vec2 { std::round(origin.x * pixelsPerUnit), std::round(origin.y * pixelsPerUnit) }
        + glyph.place.Min();
    const Vec2 min = corner / pixelsPerUnit;
    const Vec2 max = (corner + glyph.place.Size()) / pixelsPerUnit;
    const Vec2 uvMin = glyph.uv.Min(), uvMax = glyph.uv.Max();
    // The corners go round in the order that QuadIndices expects.
    vertices.push_back({ min, uvMin, color });
    vertices.push_back({ { max.x, min.y }, { uvMax.x, uvMin.y }, color });
    vertices.push_back({ max, uvMax, color });
    vertices.push_back({ { min.x, max.y }, { uvMin.x, uvMax.y }, color });
}

void TextMesh::Draw(Painter& painter, const Look& look) const
{
    // Indices start at 0 for each part, counted from its own first vertex.
    for (const Part& part : parts)
        painter.Mesh(*part.page, std::span(vertices).subspan(part.firstVertex, part.vertexCount),
            QuadIndices(part.vertexCount), look);
}

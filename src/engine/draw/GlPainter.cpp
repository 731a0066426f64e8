/*
 * Collects a frame as vertices in viewport pixels, indices and batches of equal state, then sends
 * it to OpenGL. BeginFrame comes first, then SetView, then SetSpace and SetClip, which calculate
 * with the viewport and the view. Picture and Mesh add vertices, drop those outside the clip and
 * let Begin open a batch when the state changes. Draw swaps the collected frame with the drawn one
 * and keeps it, so IsSameAsDrawn has to be asked after collecting and before Draw.
 */
#include "engine/draw/GlPainter.h"

#include <SDL.h>
#include <cstddef>
#include <epoxy/gl.h>

namespace {
// Mesa's software renderer is twice as fast with upright rectangles (more in Shader.cpp), but finds them only
// in calls of no more than this many indices, all in pairs of triangles.
constexpr std::size_t MostIndicesInCall = 1020;
// 1020 is 170 times this, so a long batch is cut between pairs of triangles and not inside one.
constexpr std::size_t IndicesInQuad = 6;

// From how many of its pixels on one of the screen a texture is drawn from its smaller copy. On phones that are 720
// pixels wide, most have 1.5.
constexpr float SmallFrom = 1.6f;

// From how many pixels on a side a solid part of a picture is drawn by itself, without blending.
constexpr float SolidFrom = 160;

// A bound sampler overrules the filters of the texture itself, so the same texture can be drawn
// sharp in one batch and from its smaller copies in the next.
unsigned MakeSampler(int minifying)
{
    unsigned sampler = 0;
    glGenSamplers(1, &sampler);
    glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, minifying);
    glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return sampler;
}

// Red lies in the lowest byte and alpha in the highest, which in little-endian memory is the order
// r, g, b, a that the vertex attribute reads. White with an alpha of 0.5 gives 128 in all four
// bytes.
std::uint32_t Premultiplied(const Color& color)
{
    auto byte = [](float value) { return static_cast<std::uint32_t>(Clamp01(value) * 255 + 0.5f); };
    const float a = Clamp01(color.a);
    return byte(color.r * a) | byte(color.g * a) << 8 | byte(color.b * a) << 16 | byte(a) << 24;
}

Shader::Kind ShaderFor(const Texture& texture, const Look& look)
{
    if (&texture == &Texture::White())
        return Shader::Kind::Plain;
    return look.grey > 0 ? Shader::Kind::Grey : Shader::Kind::Color;
}

// From shares of a texture to shares of the storage that it lies in.
Rect InStorage(const Texture::Place& place, const Rect& uv)
{
    // `uv` counts from below, `part` from above, hence the turn of y. With a part of { 0, 0, 0.5,
    // 0.25 }, the whole picture { 0, 0, 1, 1 } becomes { 0, 0.75, 0.5, 0.25 }, still counted from
    // below; AddCorners turns it round at the end.
    const Rect& part = place.part;
    return { part.x + uv.x * part.width, 1 - part.Max().y + uv.y * part.height, uv.width * part.width,
        uv.height * part.height };
}

// Others lie against the edges of a part.
bool IsWhole(const Texture& texture, const Rect& uv)
{
    // At a width of 100 pixels, a uv width of 0.95 leaves out 5 and counts as whole, 0.9 leaves
    // out 10 and doesn't.
    constexpr float MostAround = 6; // pixels that a texture has around its picture, on both sides together
    return (1 - uv.width) * static_cast<float>(texture.Width()) < MostAround
        && (1 - uv.height) * static_cast<float>(texture.Height()) < MostAround;
}

// Twice the triangle's area, in fact. It is only used to compare two triangles, where the factor
// cancels out.
float Area(Vec2 a, Vec2 b, Vec2 c)
{
    return std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y));
}
}

GlPainter::GlPainter()
    : sharpSampler(MakeSampler(GL_LINEAR))
    , smallSampler(MakeSampler(GL_LINEAR_MIPMAP_LINEAR))
{
    glGenVertexArrays(1, &vertexArray);
    glBindVertexArray(vertexArray);
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    // Both are bound before the attributes are described: the vertex array keeps the index
    // buffer's binding, and each attribute keeps the vertex buffer that is bound at that moment.
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    auto attribute = [](unsigned index, int size, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(index);
        // Bytes are normalized, so 255 reaches the shader as 1, while floats arrive as they are.
        glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
            reinterpret_cast<const void*>(offset)); // NOLINT: an offset by OpenGL's tradition
    };
    attribute(0, 2, GL_FLOAT, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
}

GlPainter::~GlPainter()
{
    // GL calls need a current context, so nothing is deleted when it has gone before the painter.
    if (!SDL_GL_GetCurrentContext())
        return;
    for (unsigned sampler : { sharpSampler, smallSampler })
        glDeleteSamplers(1, &sampler);
    for (unsigned buffer : { vertexBuffer, indexBuffer })
        glDeleteBuffers(1, &buffer);
    glDeleteVertexArrays(1, &vertexArray);
}

void GlPainter::BeginFrame(const Rect& newViewport)
{
    frame.viewport = newViewport;
    // Clearing keeps the memory of the vectors, so frames of similar size need no new allocations.
    frame.vertices.clear();
    frame.indices.clear();
    frame.batches.clear();
    Texture::BeginPicture();
}

void GlPainter::SetView(const Rect& world)
{
    view = world;
    // Counted from the viewport's corner, as the vertices are, not from the window's. Apply adds
    // the viewport's place.
    clip = { 0, 0, frame.viewport.width, frame.viewport.height };
}

// Subtracts first: worlds lie so far from the origin that pixels would be lost otherwise.
void GlPainter::SetSpace(const Affine& toWorld)
{
    // The view must have a width and a height, since they are divided by here and in SetClip.
    const Vec2 scale { frame.viewport.width / view.width, frame.viewport.height / view.height };
    toPixels = { toWorld.a * scale.x, toWorld.b * scale.y, toWorld.c * scale.x, toWorld.d * scale.y,
        (toWorld.tx - view.x) * scale.x, (toWorld.ty - view.y) * scale.y };
}

void GlPainter::SetClip(const Rect& world)
{
    const Vec2 scale { frame.viewport.width / view.width, frame.viewport.height / view.height };
    // Limited to the view but not to the clip before it: each call replaces the last one, and
    // SetView opens the clip to the whole viewport again.
    const Rect seen = world.Intersect(view);
    clip = Rect::Between((seen.Min() - view.Min()) * scale, (seen.Max() - view.Min()) * scale);
}

// Needs at least one vertex from `firstVertex` on. Unseen ones can simply be cut off because they
// are the last and no index points to them yet. Callers tell by the number of vertices whether any
// are left.
Rect GlPainter::Cover(std::size_t firstVertex)
{
    Vec2 min = frame.vertices[firstVertex].position, max = min;
    for (std::size_t i = firstVertex + 1; i < frame.vertices.size(); ++i) {
        const Vec2 position = frame.vertices[i].position;
        min = { std::min(min.x, position.x), std::min(min.y, position.y) };
        max = { std::max(max.x, position.x), std::max(max.y, position.y) };
    }
    const Rect covered = Rect::Between(min, max);
    if (covered.Overlaps(clip))
        return covered;
    frame.vertices.resize(firstVertex);
    return {};
}

void GlPainter::Begin(const Rect& covered, State state)
{
    // What lies wholly inside the clip is drawn without one, so that items under different masks
    // can still share a batch.
    if (covered.Intersect(clip) != covered) {
        state.isClipped = true;
        // Rounds both edges, not the place and the size, so that clips that meet still meet in
        // whole pixels. From 10.4 to 20.6 becomes 10 to 21, a width of 11, where the rounded width
        // would be 10.
        const Vec2 from { std::round(clip.x), std::round(clip.y) };
        const Vec2 to { std::round(clip.Max().x), std::round(clip.Max().y) };
        state.clip = { static_cast<int>(from.x), static_cast<int>(from.y), static_cast<int>(to.x - from.x),
            static_cast<int>(to.y - from.y) };
    }
    // The new batch is empty and starts at the end of the indices. The caller has to add its
    // indices next and count them in.
    if (frame.batches.empty() || frame.batches.back().state != state)
        frame.batches.push_back({ state, frame.indices.size(), 0 });
}

Rect GlPainter::SolidPlace(const Texture& texture, const Rect& place, const Rect& uv, const Look& look) const
{
    // Without blending, each pixel replaces what is behind it, so anything see-through is ruled
    // out here. Turned, grey or small pictures get an empty answer too, and Picture then draws
    // them in one piece.
    const bool isUpright = toPixels.b == 0 && toPixels.c == 0;
    if (!isUpright || look.color.a < 1 || look.grey > 0 || place.width * std::abs(toPixels.a) < SolidFrom
        || place.height * std::abs(toPixels.d) < SolidFrom)
        return {};
    const Vec2 size { static_cast<float>(texture.Width()), static_cast<float>(texture.Height()) };
    // From shares counted from below to texture pixels counted from above: at a height of 100, the
    // lowest quarter (y 0, height 0.25) is the rows from 75 to 100.
    const Rect pixels { uv.x * size.x, (1 - uv.Max().y) * size.y, uv.width * size.x, uv.height * size.y };
    const Rect solid = texture.SolidPart(pixels);
    const Vec2 scale { place.width / pixels.width, place.height / pixels.height };
    // Back to counting from below. If rows 20 to 70 of 100 are solid and the place is 200 high,
    // the solid part starts (100 - 70) * 2 = 60 above its lower edge and is 100 high.
    return { place.x + (solid.x - pixels.x) * scale.x, place.y + (pixels.Max().y - solid.Max().y) * scale.y,
        solid.width * scale.x, solid.height * scale.y };
}

void GlPainter::Picture(Texture& texture, const Rect& place, const Rect& uv, const Look& look)
{
    if (look.color.a <= 0 || !IsSeen(place))
        return;
    const Texture::Place& onCard = texture.Show();
    // Without storage there is nothing to draw from, and the picture is left out of this frame.
    if (!onCard.storage)
        return;
    // The lengths of the node's axes in pixels, which hold for turned pictures as well.
    const Vec2 pixels { std::abs(place.width) * std::hypot(toPixels.a, toPixels.b),
        std::abs(place.height) * std::hypot(toPixels.c, toPixels.d) };
    // 300 texture pixels on 150 of the screen are 2 to 1, above 1.6, and come from the smaller
    // copy; on 200 they are 1.5 to 1 and stay sharp. One direction is enough.
    const bool isSmall = std::abs(uv.width) * static_cast<float>(texture.Width()) > pixels.x * SmallFrom
        || std::abs(uv.height) * static_cast<float>(texture.Height()) > pixels.y * SmallFrom;
    const State clear { onCard.storage, ShaderFor(texture, look), false, isSmall };
    const std::uint32_t color = Premultiplied(look.color);
    const Rect stored = InStorage(onCard, uv);
    // A faded edge would show as a seam where a piece of a picture meets the next, so only whole
    // ones get it. The area above 1 also keeps out sizes and scales of 0, by which SmoothQuad
    // divides.
    if (pixels.x * pixels.y > 1 && IsTilted(place) && IsWhole(texture, uv))
        return SmoothQuad(place, stored, color, clear);
    const Rect solid = SolidPlace(texture, place, uv, look);
    // Measured again, because a large picture can have a small solid part: one that is 400 pixels
    // wide with 100 solid ones stays a single quad. The empty answer of SolidPlace ends here as
    // well.
    if (solid.width * std::abs(toPixels.a) < SolidFrom || solid.height * std::abs(toPixels.d) < SolidFrom)
        return Quad(place, stored, color, clear);

    // Draws the piece between two corners in the node's space and gives it the same share of the
    // stored rectangle. Pieces without a size are skipped, as when the solid part reaches the
    // picture's edge.
    auto part = [&](Vec2 min, Vec2 max, const State& state) {
        if (min.x >= max.x || min.y >= max.y)
            return;
        const Vec2 scale { stored.width / place.width, stored.height / place.height };
        Quad(Rect::Between(min, max),
            Rect::Between(
                stored.Min() + (min - place.Min()) * scale, stored.Min() + (max - place.Min()) * scale),
            color, state);
    };
    State hiding = clear;
    hiding.isSolid = true;
    const Vec2 min = place.Min(), max = place.Max(), solidMin = solid.Min(), solidMax = solid.Max();
    // The five pieces don't overlap: the solid middle, strips of full width below and above it,
    // and what is left on both sides. So their order doesn't show, and with the solid one first
    // the other four can share a batch.
    part(solidMin, solidMax, hiding);
    part(min, { max.x, solidMin.y }, clear);
    part({ min.x, solidMax.y }, max, clear);
    part({ min.x, solidMin.y }, { solidMin.x, solidMax.y }, clear);
    part({ solidMax.x, solidMin.y }, { max.x, solidMax.y }, clear);
}

// Pictures outside the screen need not come to the graphics card.
bool GlPainter::IsSeen(const Rect& place) const
{
    // All four corners are needed, as any of them can be the outermost once the node is turned.
    // The box around them can touch the clip when the picture itself doesn't; that only costs a
    // quad.
    const Vec2 a = toPixels(place.Min()), b = toPixels(place.Max()), c = toPixels({ place.x, place.Max().y }),
               d = toPixels({ place.Max().x, place.y });
    return Rect::Between({ std::min({ a.x, b.x, c.x, d.x }), std::min({ a.y, b.y, c.y, d.y }) },
        { std::max({ a.x, b.x, c.x, d.x }), std::max({ a.y, b.y, c.y, d.y }) })
        .Overlaps(clip);
}

bool GlPainter::IsTilted(const Rect& place) const
{
    // Upright or after a quarter turn, one of the two factors is 0. Otherwise the smaller one
    // tells how far an edge strays over its length: 0.01 over a width of 200 is 2 pixels and
    // counts, over 50 it is half a pixel and doesn't.
    return std::min(std::abs(toPixels.a), std::abs(toPixels.b)) * place.width > 1
        || std::min(std::abs(toPixels.c), std::abs(toPixels.d)) * place.height > 1;
}

void GlPainter::AddCorners(const Rect& place, const Rect& uv, std::uint32_t color)
{
    const Vec2 min = place.Min(), max = place.Max();
    // Turns y to count from above, as the stored rows do. The corners go round from the lower left
    // over the lower right and the upper right to the upper left, and the index tables of Quad and
    // SmoothQuad rely on that.
    const float left = uv.x, right = uv.x + uv.width, bottom = 1 - uv.y, top = 1 - uv.y - uv.height;
    frame.vertices.push_back({ toPixels(min), { left, bottom }, color });
    frame.vertices.push_back({ toPixels({ max.x, min.y }), { right, bottom }, color });
    frame.vertices.push_back({ toPixels(max), { right, top }, color });
    frame.vertices.push_back({ toPixels({ min.x, max.y }), { left, top }, color });
}

void GlPainter::Quad(const Rect& place, const Rect& uv, std::uint32_t color, const State& state)
{
    const std::size_t first = frame.vertices.size();
    AddCorners(place, uv, color);
    AddPairs(first, state, std::array<std::uint8_t, 6> { 0, 1, 2, 0, 2, 3 });
}

void GlPainter::SmoothQuad(const Rect& place, const Rect& uv, std::uint32_t color, const State& state)
{
    const std::size_t first = frame.vertices.size();
    // Half a pixel of the screen in the node's units, 0.25 at a scale of 2. The fade runs from
    // half a pixel inside the edge to half a pixel outside, one pixel in all.
    const Vec2 half { 0.5f / std::hypot(toPixels.a, toPixels.b), 0.5f / std::hypot(toPixels.c, toPixels.d) };
    // No more than half the size, or the inner corners of a thin picture would pass each other.
    const Vec2 inset { std::min(half.x, place.width / 2), std::min(half.y, place.height / 2) };
    const Vec2 uvInset = inset * Vec2 { uv.width / place.width, uv.height / place.height };
    AddCorners(Rect::Between(place.Min() + inset, place.Max() - inset),
        Rect::Between(uv.Min() + uvInset, uv.Max() - uvInset), color);
    // A colour of 0 is fully transparent when premultiplied, and blending between the corners
    // makes the fade. Vertices 0 to 3 are the inner corners, 4 to 7 the outer ones, and each side
    // of the ring between them takes two triangles.
    AddCorners(Rect::Between(place.Min() - half, place.Max() + half), uv, 0);
    AddPairs(first, state,
        std::array<std::uint8_t, 30> { 0, 1, 2, 0, 2, 3, // inside
            0, 1, 5, 0, 5, 4, 1, 2, 6, 1, 6, 5, 2, 3, 7, 2, 7, 6, 3, 0, 4, 3, 4, 7 });
}

// Draws the newest vertices, unless nobody sees them. The indices count from the first one.
void GlPainter::AddPairs(std::size_t firstVertex, const State& state, std::span<const std::uint8_t> indices)
{
    // Before Begin, so that unseen vertices open no batch. `indices` must come in sixes, as the
    // tables of 6 and 30 do, or DrawBatches would cut through a pair.
    const Rect covered = Cover(firstVertex);
    if (frame.vertices.size() == firstVertex)
        return;
    Begin(covered, state);
    for (const std::uint8_t index : indices)
        frame.indices.push_back(static_cast<std::uint32_t>(firstVertex) + index);
    frame.batches.back().indexCount += indices.size();
}

void GlPainter::Mesh(Texture& texture, std::span<const PaintVertex> meshVertices,
    std::span<const std::uint16_t> meshIndices, const Look& look)
{
    if (look.color.a <= 0 || meshVertices.empty() || meshIndices.size() < 3)
        return;
    const std::size_t first = frame.vertices.size();
    for (const PaintVertex& vertex : meshVertices)
        frame.vertices.push_back(
            { toPixels(vertex.position), vertex.uv, Premultiplied(vertex.color * look.color) });
    // Looked at before Show, so that an unseen mesh doesn't bring its texture to the card.
    const Rect covered = Cover(first);
    if (frame.vertices.size() == first)
        return;
    const Texture::Place& onCard = texture.Show();
    if (!onCard.storage)
        return frame.vertices.resize(first);

    const Vertex &a = frame.vertices[first + meshIndices[0]], &b = frame.vertices[first + meshIndices[1]],
                 &c = frame.vertices[first + meshIndices[2]];
    // The first triangle speaks for the whole mesh. Areas are compared, so the limit is squared:
    // 300 texture pixels on 100 of the screen are 3, above 2.56, and come from the smaller copy.
    // This has to happen before the loop below, while uv still means shares of the texture.
    const float texels = Area(a.uv, b.uv, c.uv) * static_cast<float>(texture.Width() * texture.Height());
    const bool isSmall = texels > Area(a.position, b.position, c.position) * SmallFrom * SmallFrom;
    for (std::size_t i = first; i < frame.vertices.size(); ++i) {
        // A rectangle without a size carries a single point through InStorage; the turn of y
        // afterwards is the one that AddCorners makes.
        const Vec2 uv = InStorage(onCard, { frame.vertices[i].uv.x, frame.vertices[i].uv.y, 0, 0 }).Min();
        frame.vertices[i].uv = { uv.x, 1 - uv.y };
    }
    Begin(covered, { onCard.storage, ShaderFor(texture, look), false, isSmall });
    const auto base = static_cast<std::uint32_t>(first);
    for (std::uint16_t index : meshIndices)
        frame.indices.push_back(base + index);
    // What follows stays in pairs of triangles.
    while ((frame.indices.size() - frame.batches.back().firstIndex) % IndicesInQuad != 0)
        frame.indices.push_back(base);
    // The padding repeats one vertex and so draws nothing: 9 indices become 12. Counting from the
    // batch's start takes in the mesh, its padding and what the batch held before.
    frame.batches.back().indexCount = frame.indices.size() - frame.batches.back().firstIndex;
}

bool GlPainter::IsSameAsDrawn() const
{
    // A texture can change while the vertices stay equal, so both are compared, the cheap number
    // first.
    return drawnTextures == Texture::Changes() && frame == drawn;
}

void GlPainter::Draw()
{
    drawnTextures = Texture::Changes();
    // From here on `drawn` is the new frame. `frame` holds the one before until BeginFrame clears
    // it.
    std::swap(frame, drawn);

    const Rect& area = drawn.viewport;
    glViewport(static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(area.width),
        static_cast<int>(area.height));
    // The scissor limits glClear too; left on by the last batch, it would keep the rest of the
    // window from being cleared.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    drawCalls = 0;
    if (!drawn.batches.empty())
        DrawBatches();
}

void GlPainter::DrawBatches()
{
    // This brings back the attributes and the index buffer. The binding of GL_ARRAY_BUFFER is not
    // part of a vertex array, so it follows by hand.
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<std::ptrdiff_t>(drawn.vertices.size() * sizeof(Vertex)),
        drawn.vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER,
        static_cast<std::ptrdiff_t>(drawn.indices.size() * sizeof(std::uint32_t)), drawn.indices.data(),
        GL_STREAM_DRAW);
    // The colours have their alpha multiplied in already, so the source counts in full.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (const Shader& shader : shaders)
        shader.SetSize(drawn.viewport.width, drawn.viewport.height);
    for (const Batch& batch : drawn.batches) {
        Apply(batch.state);
        // 2400 indices take three calls, of 1020, 1020 and 360.
        for (std::size_t done = 0; done < batch.indexCount; done += MostIndicesInCall) {
            const std::size_t count = std::min(MostIndicesInCall, batch.indexCount - done);
            const std::size_t offset = (batch.firstIndex + done) * sizeof(std::uint32_t);
            glDrawElements(GL_TRIANGLES, static_cast<int>(count), GL_UNSIGNED_INT,
                reinterpret_cast<const void*>(offset)); // NOLINT: an offset by OpenGL's tradition
            ++drawCalls;
        }
    }
}

void GlPainter::Apply(const State& state)
{
    // Sets everything anew, on or off, because GL keeps what the batch before has set.
    glBindTexture(GL_TEXTURE_2D, state.texture);
    glBindSampler(0, state.isSmall ? smallSampler : sharpSampler);
    shaders[static_cast<std::size_t>(state.shader)].Use();
    (state.isSolid ? glDisable : glEnable)(GL_BLEND);
    if (!state.isClipped)
        return glDisable(GL_SCISSOR_TEST);
    glEnable(GL_SCISSOR_TEST);
    // GL counts the scissor from the window's corner, the clip counts from the viewport's.
    glScissor(static_cast<int>(drawn.viewport.x) + state.clip.x,
        static_cast<int>(drawn.viewport.y) + state.clip.y, state.clip.width, state.clip.height);
}

#include "engine/draw/GlPainter.h"

#include <SDL.h>
#include <cstddef>
#include <epoxy/gl.h>

namespace {
// Mesa's software renderer is twice as fast with upright rectangles (more in Shader.cpp), but finds them only
// in calls of no more than this many indices, all in pairs of triangles.
constexpr std::size_t MostIndicesInCall = 1020;
constexpr std::size_t IndicesInQuad = 6;

// From how many of its pixels on one of the screen a texture is drawn from its smaller copy.
constexpr float SmallFrom = 1.5f;

// From how many pixels on a side a solid part of a picture is drawn by itself, without blending.
constexpr float SolidFrom = 160;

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
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    auto attribute = [](unsigned index, int size, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
            reinterpret_cast<const void*>(offset)); // NOLINT: an offset by OpenGL's tradition
    };
    attribute(0, 2, GL_FLOAT, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
}

GlPainter::~GlPainter()
{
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
    frame.vertices.clear();
    frame.indices.clear();
    frame.batches.clear();
}

void GlPainter::SetView(const Rect& world)
{
    view = world;
    clip = { 0, 0, frame.viewport.width, frame.viewport.height };
}

// Subtracts first: worlds lie so far from the origin that pixels would be lost otherwise.
void GlPainter::SetSpace(const Affine& toWorld)
{
    const Vec2 scale { frame.viewport.width / view.width, frame.viewport.height / view.height };
    toPixels = { toWorld.a * scale.x, toWorld.b * scale.y, toWorld.c * scale.x, toWorld.d * scale.y,
        (toWorld.tx - view.x) * scale.x, (toWorld.ty - view.y) * scale.y };
}

void GlPainter::SetClip(const Rect& world)
{
    const Vec2 scale { frame.viewport.width / view.width, frame.viewport.height / view.height };
    const Rect seen = world.Intersect(view);
    clip = Rect::Between((seen.Min() - view.Min()) * scale, (seen.Max() - view.Min()) * scale);
}

bool GlPainter::Begin(std::size_t firstVertex, State state)
{
    Vec2 min = frame.vertices[firstVertex].position, max = min;
    for (std::size_t i = firstVertex + 1; i < frame.vertices.size(); ++i) {
        const Vec2 position = frame.vertices[i].position;
        min = { std::min(min.x, position.x), std::min(min.y, position.y) };
        max = { std::max(max.x, position.x), std::max(max.y, position.y) };
    }
    const Rect covered = Rect::Between(min, max);
    if (!covered.Overlaps(clip)) {
        frame.vertices.resize(firstVertex);
        return false;
    }
    if (covered.Intersect(clip) != covered) {
        state.isClipped = true;
        const Vec2 from { std::round(clip.x), std::round(clip.y) };
        const Vec2 to { std::round(clip.Max().x), std::round(clip.Max().y) };
        state.clip = { static_cast<int>(from.x), static_cast<int>(from.y), static_cast<int>(to.x - from.x),
            static_cast<int>(to.y - from.y) };
    }
    if (frame.batches.empty() || frame.batches.back().state != state)
        frame.batches.push_back({ state, frame.indices.size(), 0 });
    return true;
}

Rect GlPainter::SolidPlace(const Texture& texture, const Rect& place, const Rect& uv, const Look& look) const
{
    const bool isUpright = toPixels.b == 0 && toPixels.c == 0;
    if (!isUpright || look.color.a < 1 || look.grey > 0 || place.width * std::abs(toPixels.a) < SolidFrom
        || place.height * std::abs(toPixels.d) < SolidFrom)
        return {};
    const Vec2 size { static_cast<float>(texture.Width()), static_cast<float>(texture.Height()) };
    const Rect pixels { uv.x * size.x, (1 - uv.Max().y) * size.y, uv.width * size.x, uv.height * size.y };
    const Rect solid = texture.SolidPart(pixels);
    const Vec2 scale { place.width / pixels.width, place.height / pixels.height };
    return { place.x + (solid.x - pixels.x) * scale.x, place.y + (pixels.Max().y - solid.Max().y) * scale.y,
        solid.width * scale.x, solid.height * scale.y };
}

void GlPainter::Picture(Texture& texture, const Rect& place, const Rect& uv, const Look& look)
{
    if (look.color.a <= 0)
        return;
    const Rect solid = SolidPlace(texture, place, uv, look);
    if (solid.width * std::abs(toPixels.a) < SolidFrom || solid.height * std::abs(toPixels.d) < SolidFrom)
        return Quad(texture, place, uv, look, false);

    auto part = [&](Vec2 min, Vec2 max, bool isSolid) {
        if (min.x >= max.x || min.y >= max.y)
            return;
        const Vec2 scale { uv.width / place.width, uv.height / place.height };
        Quad(texture, Rect::Between(min, max),
            Rect::Between(uv.Min() + (min - place.Min()) * scale, uv.Min() + (max - place.Min()) * scale),
            look, isSolid);
    };
    const Vec2 min = place.Min(), max = place.Max(), solidMin = solid.Min(), solidMax = solid.Max();
    part(solidMin, solidMax, true);
    part(min, { max.x, solidMin.y }, false);
    part({ min.x, solidMax.y }, max, false);
    part({ min.x, solidMin.y }, { solidMin.x, solidMax.y }, false);
    part({ solidMax.x, solidMin.y }, { max.x, solidMax.y }, false);
}

void GlPainter::Quad(Texture& texture, const Rect& place, const Rect& uv, const Look& look, bool isSolid)
{
    const std::size_t first = frame.vertices.size();
    const std::uint32_t color = Premultiplied(look.color);
    const Vec2 min = place.Min(), max = place.Max();
    const float left = uv.x, right = uv.x + uv.width, bottom = 1 - uv.y, top = 1 - uv.y - uv.height;
    frame.vertices.push_back({ toPixels(min), { left, bottom }, color });
    frame.vertices.push_back({ toPixels({ max.x, min.y }), { right, bottom }, color });
    frame.vertices.push_back({ toPixels(max), { right, top }, color });
    frame.vertices.push_back({ toPixels({ min.x, max.y }), { left, top }, color });

    const float texels
        = std::abs(uv.width * uv.height) * static_cast<float>(texture.Width() * texture.Height());
    const float pixels = Area(frame.vertices[first].position, frame.vertices[first + 1].position,
        frame.vertices[first + 3].position);
    const bool isSmall = texels > pixels * SmallFrom * SmallFrom;
    if (!Begin(first, { &texture, ShaderFor(texture, look), isSolid, isSmall }))
        return;
    const auto base = static_cast<std::uint32_t>(first);
    frame.indices.insert(frame.indices.end(), { base, base + 1, base + 2, base, base + 2, base + 3 });
    frame.batches.back().indexCount += IndicesInQuad;
}

void GlPainter::Mesh(Texture& texture, std::span<const PaintVertex> meshVertices,
    std::span<const std::uint16_t> meshIndices, const Look& look)
{
    if (look.color.a <= 0 || meshVertices.empty() || meshIndices.size() < 3)
        return;
    const std::size_t first = frame.vertices.size();
    for (const PaintVertex& vertex : meshVertices)
        frame.vertices.push_back({ toPixels(vertex.position), { vertex.uv.x, 1 - vertex.uv.y },
            Premultiplied(vertex.color * look.color) });

    const Vertex &a = frame.vertices[first + meshIndices[0]], &b = frame.vertices[first + meshIndices[1]],
                 &c = frame.vertices[first + meshIndices[2]];
    const float texels = Area(a.uv, b.uv, c.uv) * static_cast<float>(texture.Width() * texture.Height());
    const bool isSmall = texels > Area(a.position, b.position, c.position) * SmallFrom * SmallFrom;
    if (!Begin(first, { &texture, ShaderFor(texture, look), false, isSmall }))
        return;
    const auto base = static_cast<std::uint32_t>(first);
    for (std::uint16_t index : meshIndices)
        frame.indices.push_back(base + index);
    // What follows stays in pairs of triangles.
    while ((frame.indices.size() - frame.batches.back().firstIndex) % IndicesInQuad != 0)
        frame.indices.push_back(base);
    frame.batches.back().indexCount = frame.indices.size() - frame.batches.back().firstIndex;
}

bool GlPainter::IsSameAsDrawn() const
{
    return drawnTextures == Texture::Changes() && frame == drawn;
}

void GlPainter::Draw()
{
    Texture::BeginDrawing();
    // Uploads of textures come first, so that none of them interrupts the drawing, or takes the place of what
    // is drawn as well.
    for (const Batch& batch : frame.batches)
        batch.state.texture->Keep();
    for (const Batch& batch : frame.batches)
        batch.state.texture->Handle();
    drawnTextures = Texture::Changes();
    std::swap(frame, drawn);

    const Rect& area = drawn.viewport;
    glViewport(static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(area.width),
        static_cast<int>(area.height));
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    drawCalls = 0;
    if (!drawn.batches.empty())
        DrawBatches();
}

void GlPainter::DrawBatches()
{
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<std::ptrdiff_t>(drawn.vertices.size() * sizeof(Vertex)),
        drawn.vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER,
        static_cast<std::ptrdiff_t>(drawn.indices.size() * sizeof(std::uint32_t)), drawn.indices.data(),
        GL_STREAM_DRAW);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (const Shader& shader : shaders)
        shader.SetSize(drawn.viewport.width, drawn.viewport.height);
    for (const Batch& batch : drawn.batches) {
        if (!batch.state.texture->Handle())
            continue; // too large for this device
        Apply(batch.state);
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
    glBindTexture(GL_TEXTURE_2D, state.texture->Handle());
    glBindSampler(0, state.isSmall ? smallSampler : sharpSampler);
    shaders[static_cast<std::size_t>(state.shader)].Use();
    (state.isSolid ? glDisable : glEnable)(GL_BLEND);
    if (!state.isClipped)
        return glDisable(GL_SCISSOR_TEST);
    glEnable(GL_SCISSOR_TEST);
    glScissor(static_cast<int>(drawn.viewport.x) + state.clip.x,
        static_cast<int>(drawn.viewport.y) + state.clip.y, state.clip.width, state.clip.height);
}

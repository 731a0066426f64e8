#include "engine/draw/GlPainter.h"

#include "engine/core/Log.h"

#include <SDL.h>
#include <cstddef>
#include <epoxy/gl.h>

namespace {
// Mesa's software renderer has a way for upright rectangles that is twice as fast. It takes it as long as a call
// has no more than this many indices, all in pairs of triangles, and the fragment shader only multiplies. The
// texture coordinates must come as two parts of a larger vector, in full precision, and after the colour.
constexpr std::size_t MostIndicesInCall = 1020;
constexpr std::size_t IndicesInQuad = 6;

// From how many of its pixels on one of the screen a texture needs its smaller copies.
constexpr float SmallFrom = 1.5f;

constexpr const char* VertexShader = R"(#version 300 es
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform vec2 toClip;
out vec4 tint;
out vec4 place;
void main()
{
    gl_Position = vec4(position * toClip - 1.0, 0.0, 1.0);
    place = vec4(uv, 0.0, 0.0);
    tint = color;
}
)";

constexpr const char* ColorShader = R"(#version 300 es
precision highp float;
uniform highp sampler2D picture;
in vec4 tint;
in vec4 place;
out vec4 result;
void main()
{
    result = texture(picture, vec2(place.x, place.y)) * tint;
}
)";

constexpr const char* GreyShader = R"(#version 300 es
precision highp float;
uniform highp sampler2D picture;
in vec4 tint;
in vec4 place;
out vec4 result;
void main()
{
    vec4 color = texture(picture, place.xy);
    float light = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    result = vec4(light, light, light, color.a) * tint;
}
)";

unsigned Compile(GLenum kind, const char* source)
{
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    return shader;
}

unsigned Link(const char* fragmentShader)
{
    const unsigned program = glCreateProgram();
    for (unsigned shader : { Compile(GL_VERTEX_SHADER, VertexShader), Compile(GL_FRAGMENT_SHADER, fragmentShader) }) {
        glAttachShader(program, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    int linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (!linked) {
        std::string why(1000, '\0');
        int length = 0;
        glGetProgramInfoLog(program, static_cast<int>(why.size()), &length, why.data());
        Log::Error("A shader does not work here: {}", why.substr(0, static_cast<std::size_t>(length)));
    }
    return program;
}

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

float Area(Vec2 a, Vec2 b, Vec2 c)
{
    return std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y));
}
}

GlPainter::GlPainter()
    : colorProgram(Link(ColorShader))
    , greyProgram(Link(GreyShader))
    , sharpSampler(MakeSampler(GL_LINEAR))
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
    glDeleteProgram(colorProgram);
    glDeleteProgram(greyProgram);
    for (unsigned sampler : { sharpSampler, smallSampler })
        glDeleteSamplers(1, &sampler);
    for (unsigned buffer : { vertexBuffer, indexBuffer })
        glDeleteBuffers(1, &buffer);
    glDeleteVertexArrays(1, &vertexArray);
}

void GlPainter::BeginFrame(const Rect& newViewport)
{
    viewport = newViewport;
    vertices.clear();
    indices.clear();
    batches.clear();
}

void GlPainter::SetView(const Rect& world)
{
    view = world;
    clip = { 0, 0, viewport.width, viewport.height };
}

// Subtracts first: worlds lie so far from the origin that pixels would be lost otherwise.
void GlPainter::SetSpace(const Affine& toWorld)
{
    const Vec2 scale { viewport.width / view.width, viewport.height / view.height };
    toPixels = { toWorld.a * scale.x, toWorld.b * scale.y, toWorld.c * scale.x, toWorld.d * scale.y,
        (toWorld.tx - view.x) * scale.x, (toWorld.ty - view.y) * scale.y };
}

void GlPainter::SetClip(const Rect& world)
{
    const Vec2 scale { viewport.width / view.width, viewport.height / view.height };
    const Rect seen = world.Intersect(view);
    clip = Rect::Between((seen.Min() - view.Min()) * scale, (seen.Max() - view.Min()) * scale);
}

bool GlPainter::Begin(Texture& texture, std::size_t firstVertex, bool isSmall, const Look& look)
{
    Vec2 min = vertices[firstVertex].position, max = min;
    for (std::size_t i = firstVertex + 1; i < vertices.size(); ++i) {
        const Vec2 position = vertices[i].position;
        min = { std::min(min.x, position.x), std::min(min.y, position.y) };
        max = { std::max(max.x, position.x), std::max(max.y, position.y) };
    }
    const Rect covered = Rect::Between(min, max);
    if (!covered.Overlaps(clip)) {
        vertices.resize(firstVertex);
        return false;
    }
    State state { .texture = &texture, .isGrey = look.grey > 0, .isSmall = isSmall, .isClipped = false, .clip = {} };
    if (covered.Intersect(clip) != covered) {
        state.isClipped = true;
        const Vec2 from { std::round(clip.x), std::round(clip.y) };
        const Vec2 to { std::round(clip.Max().x), std::round(clip.Max().y) };
        state.clip = { static_cast<int>(from.x), static_cast<int>(from.y), static_cast<int>(to.x - from.x),
            static_cast<int>(to.y - from.y) };
    }
    if (batches.empty() || batches.back().state != state)
        batches.push_back({ state, indices.size(), 0 });
    return true;
}

void GlPainter::Picture(Texture& texture, const Rect& place, const Rect& uv, const Look& look)
{
    if (look.color.a <= 0)
        return;
    const std::size_t first = vertices.size();
    const std::uint32_t color = Premultiplied(look.color);
    const Vec2 min = place.Min(), max = place.Max();
    const float left = uv.x, right = uv.x + uv.width, bottom = 1 - uv.y, top = 1 - uv.y - uv.height;
    vertices.push_back({ toPixels(min), { left, bottom }, color });
    vertices.push_back({ toPixels({ max.x, min.y }), { right, bottom }, color });
    vertices.push_back({ toPixels(max), { right, top }, color });
    vertices.push_back({ toPixels({ min.x, max.y }), { left, top }, color });

    const float texels = std::abs(uv.width * uv.height) * static_cast<float>(texture.Width() * texture.Height());
    const float pixels = Area(vertices[first].position, vertices[first + 1].position, vertices[first + 3].position);
    if (!Begin(texture, first, texels > pixels * SmallFrom * SmallFrom, look))
        return;
    const auto base = static_cast<std::uint32_t>(first);
    indices.insert(indices.end(), { base, base + 1, base + 2, base, base + 2, base + 3 });
    batches.back().indexCount += IndicesInQuad;
}

void GlPainter::Mesh(Texture& texture, std::span<const PaintVertex> meshVertices,
    std::span<const std::uint16_t> meshIndices, const Look& look)
{
    if (look.color.a <= 0 || meshVertices.empty() || meshIndices.size() < 3)
        return;
    const std::size_t first = vertices.size();
    for (const PaintVertex& vertex : meshVertices)
        vertices.push_back({ toPixels(vertex.position), { vertex.uv.x, 1 - vertex.uv.y },
            Premultiplied(vertex.color * look.color) });

    const Vertex &a = vertices[first + meshIndices[0]], &b = vertices[first + meshIndices[1]],
                 &c = vertices[first + meshIndices[2]];
    const float texels = Area(a.uv, b.uv, c.uv) * static_cast<float>(texture.Width() * texture.Height());
    const bool isSmall = texels > Area(a.position, b.position, c.position) * SmallFrom * SmallFrom;
    if (!Begin(texture, first, isSmall, look))
        return;
    const auto base = static_cast<std::uint32_t>(first);
    for (std::uint16_t index : meshIndices)
        indices.push_back(base + index);
    // What follows stays in pairs of triangles.
    while ((indices.size() - batches.back().firstIndex) % IndicesInQuad != 0)
        indices.push_back(base);
    batches.back().indexCount = indices.size() - batches.back().firstIndex;
}

void GlPainter::EndFrame()
{
    drawCalls = 0;
    glViewport(static_cast<int>(viewport.x), static_cast<int>(viewport.y), static_cast<int>(viewport.width),
        static_cast<int>(viewport.height));
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    if (!batches.empty())
        DrawAll();
}

void GlPainter::DrawAll()
{
    // Uploads of textures come first, so that none of them interrupts the drawing.
    for (const Batch& batch : batches)
        if (batch.state.isSmall)
            batch.state.texture->PrepareSmallCopies();
        else
            batch.state.texture->Handle();

    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<std::ptrdiff_t>(vertices.size() * sizeof(Vertex)), vertices.data(),
        GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<std::ptrdiff_t>(indices.size() * sizeof(std::uint32_t)),
        indices.data(), GL_STREAM_DRAW);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (unsigned program : { greyProgram, colorProgram }) {
        glUseProgram(program);
        glUniform2f(glGetUniformLocation(program, "toClip"), 2 / viewport.width, 2 / viewport.height);
    }
    for (const Batch& batch : batches) {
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
    glUseProgram(state.isGrey ? greyProgram : colorProgram);
    if (!state.isClipped)
        return glDisable(GL_SCISSOR_TEST);
    glEnable(GL_SCISSOR_TEST);
    glScissor(static_cast<int>(viewport.x) + state.clip.x, static_cast<int>(viewport.y) + state.clip.y,
        state.clip.width, state.clip.height);
}

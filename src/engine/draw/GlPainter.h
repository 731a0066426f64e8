#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Texture.h"

#include <array>
#include <vector>

// Draws with OpenGL ES 3. Everything of a frame is collected first, then sent in one go and drawn with one
// call for each run of equal textures.
class GlPainter final : public Painter {
public:
    GlPainter();
    ~GlPainter() override;

    // A new frame, into this part of the window's pixels.
    void BeginFrame(const Rect& viewport);
    // The part of the world that fills the viewport from now on.
    void SetView(const Rect& world);
    // Whether this frame looks as the one drawn last.
    bool IsSameAsDrawn() const;
    void Draw();

    int DrawCalls() const { return drawCalls; }

    void SetSpace(const Affine& toWorld) override;
    Affine ToPixels() const override { return toPixels; }
    void SetClip(const Rect& world) override;
    void Picture(Texture& texture, const Rect& place, const Rect& uv, const Look& look) override;
    void Mesh(Texture& texture, std::span<const PaintVertex> meshVertices,
        std::span<const std::uint16_t> meshIndices, const Look& look) override;

private:
    struct Vertex {
        Vec2 position; // pixels of the viewport
        Vec2 uv;
        std::uint32_t color; // premultiplied
        bool operator==(const Vertex&) const = default;
    };
    struct Pixels {
        int x, y, width, height;
        bool operator==(const Pixels&) const = default;
    };
    // What one draw call has in common.
    struct State {
        unsigned texture = 0; // its GL name
        Shader::Kind shader = Shader::Kind::Color;
        bool isSolid = false; // hides all behind it
        bool isSmall = false; // drawn much smaller than it is
        bool isClipped = false;
        Pixels clip {};
        bool operator==(const State&) const = default;
    };
    struct Batch {
        State state;
        std::size_t firstIndex, indexCount;
        bool operator==(const Batch&) const = default;
    };
    struct Frame {
        Rect viewport;
        std::vector<Vertex> vertices;
        std::vector<std::uint32_t> indices;
        std::vector<Batch> batches;
        bool operator==(const Frame&) const = default;
    };

    bool IsSeen(const Rect& place) const;
    // Whether its edges run across the pixels of the screen, so that they would have steps.
    bool IsTilted(const Rect& place) const;
    void AddCorners(const Rect& place, const Rect& uv, std::uint32_t color);
    void Quad(const Rect& place, const Rect& uv, std::uint32_t color, const State& state);
    // The same with edges that fade out over a pixel.
    void SmoothQuad(const Rect& place, const Rect& uv, std::uint32_t color, const State& state);
    void AddPairs(std::size_t firstVertex, const State& state, std::span<const std::uint8_t> indices);
    // The part of a picture that hides what is behind it, if that is worth a batch of its own.
    Rect SolidPlace(const Texture& texture, const Rect& place, const Rect& uv, const Look& look) const;
    // The pixels that the newest vertices cover. Empty, and the vertices gone, when they are not seen.
    Rect Cover(std::size_t firstVertex);
    // Makes sure that the last batch suits what is added next.
    void Begin(const Rect& covered, State state);
    void Apply(const State& state);
    void DrawBatches();

    Frame frame, drawn;
    Rect view, clip;
    Affine toPixels;
    unsigned drawnTextures = 0; // how often textures had changed by then
    int drawCalls = 0;

    std::array<Shader, 3> shaders { Shader(Shader::Kind::Color), Shader(Shader::Kind::Grey),
        Shader(Shader::Kind::Plain) };
    unsigned vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
    unsigned sharpSampler = 0, smallSampler = 0;
};

/*
 * Stands in for a Painter that draws: the inherited drawing methods end in Picture and Mesh, which
 * here add to lists that a test can read.
 */
#pragma once

#include "engine/draw/Painter.h"

#include <vector>

// Remembers what it was asked to draw, in the world's space.
struct RecordingPainter final : Painter {
    struct Drawn {
        Texture* texture;
        Rect place, uv, clip;
        Look look;
    };
    std::vector<Drawn> pictures;
    std::vector<Vec2> triangles; // three corners each
    Affine space;
    Rect clip;

    void SetSpace(const Affine& toWorld) override { space = toWorld; }
    Affine ToPixels() const override { return space; }
    void SetClip(const Rect& world) override { clip = world; }
    void Picture(Texture& texture, const Rect& place, const Rect& uv, const Look& look) override
    {
        // The clip and the space are those set last, so they are stored with the picture before
        // they change.
        pictures.push_back({ &texture, space.Around(place), uv, clip, look });
    }
    void Mesh(Texture&, std::span<const PaintVertex> vertices, std::span<const std::uint16_t> indices,
        const Look&) override
    {
        // Vertices shared between triangles are written out again for each, so every three entries
        // are one triangle.
        for (std::uint16_t index : indices)
            triangles.push_back(space(vertices[index].position));
    }
};

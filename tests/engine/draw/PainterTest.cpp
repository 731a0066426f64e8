/*
 * Checks where a Painter puts a sprite and which part of the texture it takes, without drawing
 * anything. The sprites go to a RecordingPainter, which keeps the resulting rectangles and
 * triangles for the tests to compare. These lists grow with each call, so a test that draws twice
 * empties them in between.
 */
#include "RecordingPainter.h"
#include "engine/draw/Sprite.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using testing::FloatNear;

// 100 × 100 pixels, of which the atlas kept what is above the lowest 20.
class PainterTest : public testing::Test {
protected:
    static Sprite Make(const Borders& borders = {})
    {
        return { "test", &Texture::White(),
            { .uv = { 0.5f, 0, 0.5f, 0.4f },
                .size = { 100, 100 },
                .trimmed = { 0, 20, 100, 80 },
                .borders = borders } };
    }
    static void ExpectRect(const Rect& seen, const Rect& expected)
    {
        for (auto part : { &Rect::x, &Rect::y, &Rect::width, &Rect::height })
            EXPECT_NEAR(seen.*part, expected.*part, 1e-3f);
    }
    float TriangleArea() const
    {
        float area = 0;
        // Half the cross product of two sides is a triangle's area. Its sign is dropped, so the
        // order of the corners does not matter; an empty list gives 0, as a dial at 0 degrees
        // should.
        for (std::size_t i = 0; i + 2 < painter.triangles.size(); i += 3) {
            const Vec2 a = painter.triangles[i], b = painter.triangles[i + 1] - a,
                       c = painter.triangles[i + 2] - a;
            area += std::abs(b.x * c.y - b.y * c.x) / 2;
        }
        return area;
    }
    RecordingPainter painter;
};

TEST_F(PainterTest, PutsWhatTheAtlasKeptWhereItWas)
{
    painter.Sprite(Make(), { 0, 0, 200, 50 }, {});
    ASSERT_EQ(painter.pictures.size(), 1u);
    // The place is twice as wide and half as high as the sprite, so the 20 empty pixels become 10
    // and the 80 kept ones 40.
    ExpectRect(painter.pictures[0].place, { 0, 10, 200, 40 });
    ExpectRect(painter.pictures[0].uv, { 0.5f, 0, 0.5f, 0.4f });
}

TEST_F(PainterTest, KeepsTheEdgesOfASlicedSprite)
{
    painter.Sprite(Make({ 10, 30, 10, 30 }), { 0, 0, 300, 300 }, {}, true);
    ASSERT_EQ(painter.pictures.size(), 9u);
    ExpectRect(painter.pictures[0].place, { 0, 20, 10, 10 }); // its lower 20 pixels are empty
    ExpectRect(painter.pictures[4].place, { 10, 30, 280, 240 });
    // The middle starts 10 pixels above the trimmed edge: 10 / 80 of 0.4 is 0.05. Across, 10 / 100
    // of 0.5 is added to 0.5.
    ExpectRect(painter.pictures[4].uv, { 0.55f, 0.05f, 0.4f, 0.2f });
    ExpectRect(painter.pictures[8].place, { 290, 270, 10, 30 });

    // In a place too small for both edges, they share it.
    painter.pictures.clear();
    // Borders of 30 and 10 share a width of 20 as 15 and 5, which leaves no middle and so two
    // pictures.
    painter.Sprite(Make({ 30, 0, 10, 0 }), { 0, 0, 20, 100 }, {}, true);
    ASSERT_EQ(painter.pictures.size(), 2u);
    ExpectRect(painter.pictures[0].place, { 0, 20, 15, 80 });
}

TEST_F(PainterTest, CutsTheLastTiles)
{
    painter.SpriteTiles(Make(), { 0, 0, 250, 100 }, {});
    ASSERT_EQ(painter.pictures.size(), 3u);
    ExpectRect(painter.pictures[2].place, { 200, 20, 50, 80 });
    // Half a tile is left, so half the texture's width is taken and the picture is not squeezed.
    ExpectRect(painter.pictures[2].uv, { 0.5f, 0, 0.25f, 0.4f });
}

TEST_F(PainterTest, ShowsAShareOfADialClockwiseFromTheTop)
{
    const Sprite whole { "dial", &Texture::White(), { { 0, 0, 1, 1 }, { 100, 100 }, { 0, 0, 100, 100 } } };
    for (float degrees : { 0.f, 30.f, 90.f, 135.f, 180.f, 300.f, 359.f }) {
        painter.triangles.clear();
        painter.Sprite(whole, { 0, 0, 100, 100 }, { .pieAngle = degrees });
        // A quarter of the square has a quarter of its area; between the diagonals it is a tangent.
        const float rest = std::fmod(degrees, 90.f);
        const float inQuarter = rest <= 45 ? std::tan(rest * DegreesToRadians) / 2
                                           : 1 - std::tan((90 - rest) * DegreesToRadians) / 2;
        // For 300 degrees that is three quarters and tan(30°) / 2, or 0.289, of the fourth: about
        // 8222 of 10000.
        EXPECT_NEAR(TriangleArea(), 2500 * (std::floor(degrees / 90) + inQuarter), 1) << degrees;
    }
    painter.triangles.clear();
    painter.Sprite(whole, { 0, 0, 100, 100 }, { .pieAngle = 90 });
    for (Vec2 corner : painter.triangles)
        EXPECT_TRUE(corner.x >= 49.9f && corner.y >= 49.9f) << corner.x << ", " << corner.y;
}
}

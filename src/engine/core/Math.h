/*
 * Defines small value types for geometry and colour, whose arithmetic works member by member and
 * returns new values. Rect gives its corners, size and centre as Vec2. Affine maps points, and its
 * product chains two transforms; Around uses both types to bound a transformed rectangle. Lerp
 * needs no more than +, - and multiplication by a float, so it blends numbers, vectors and colours
 * alike.
 */
#pragma once

#include <algorithm>
#include <cmath>

constexpr float Pi = 3.14159265358979f;
// Multiply degrees by it: 90 becomes about 1.5708.
constexpr float DegreesToRadians = Pi / 180;

struct Vec2 {
    float x = 0, y = 0;

    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return { a.x + b.x, a.y + b.y }; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return { a.x - b.x, a.y - b.y }; }
    // Scales each axis by its own factor, (2, 3) * (4, 5) = (8, 15); it is not a dot product.
    friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return { a.x * b.x, a.y * b.y }; }
    friend constexpr Vec2 operator*(Vec2 a, float f) { return { a.x * f, a.y * f }; }
    friend constexpr Vec2 operator/(Vec2 a, float f) { return { a.x / f, a.y / f }; }
    constexpr Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    constexpr Vec2& operator-=(Vec2 b) { return *this = *this - b; }
    constexpr bool operator==(const Vec2&) const = default;
    // hypot keeps the squares from overflowing: with x at 1e20 the length is still finite.
    float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x_, float y_, float z_ = 0)
        : x(x_)
        , y(y_)
        , z(z_)
    {
    }
    // Not explicit, so a Vec2 can be passed where a Vec3 is wanted and lies at z = 0.
    constexpr Vec3(Vec2 v, float z_ = 0)
        : Vec3(v.x, v.y, z_)
    {
    }
    constexpr Vec2 XY() const { return { x, y }; }

    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return { a.x + b.x, a.y + b.y, a.z + b.z }; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return { a.x - b.x, a.y - b.y, a.z - b.z }; }
    friend constexpr Vec3 operator*(Vec3 a, float f) { return { a.x * f, a.y * f, a.z * f }; }
    constexpr Vec3& operator+=(Vec3 b) { return *this = *this + b; }
    constexpr bool operator==(const Vec3&) const = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

constexpr Vec3 OneVec { 1, 1, 1 };

// The share is not clamped: from 10 to 20, a share of 0.5 gives 15 and one of 1.5 gives 25.
template <class T> constexpr T Lerp(T from, T to, float share)
{
    return from + (to - from) * share;
}

constexpr float Clamp01(float value)
{
    return std::clamp(value, 0.f, 1.f);
}

// Red, green, blue and alpha from 0 to 1, not premultiplied.
struct Color {
    // The default is opaque white, which changes nothing when another colour is multiplied by it.
    float r = 1, g = 1, b = 1, a = 1;

    // Sums and differences may leave 0 to 1; that lets Lerp work with negative steps. ColorText
    // clamps when it writes.
    friend constexpr Color operator+(Color x, Color y)
    {
        return { x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a };
    }
    friend constexpr Color operator-(Color x, Color y)
    {
        return { x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a };
    }
    friend constexpr Color operator*(Color x, float f) { return { x.r * f, x.g * f, x.b * f, x.a * f }; }
    friend constexpr Color operator*(Color x, Color y)
    {
        return { x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a };
    }
    constexpr bool operator==(const Color&) const = default;
    constexpr Color WithAlpha(float alpha) const { return { r, g, b, alpha }; }
};

// An upright rectangle: its lower left corner and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr Vec2 Min() const { return { x, y }; }
    constexpr Vec2 Max() const { return { x + width, y + height }; }
    constexpr Vec2 Size() const { return { width, height }; }
    constexpr Vec2 Center() const { return { x + width / 2, y + height / 2 }; }
    constexpr bool Contains(Vec2 p) const
    {
        // The left and lower edges belong to the rectangle, the right and upper ones do not, so a
        // point on the border of two neighbours is in one of them. A rectangle without size
        // contains nothing.
        return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height;
    }
    constexpr bool operator==(const Rect&) const = default;

    // Expects min to be the lower left corner; swapped corners give a negative size.
    static constexpr Rect Between(Vec2 min, Vec2 max)
    {
        return { min.x, min.y, max.x - min.x, max.y - min.y };
    }
    constexpr bool Overlaps(const Rect& o) const
    {
        // The comparisons are strict, so rectangles that only touch do not overlap.
        return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
    }
    // The part that two rectangles share; its size is 0 when they share none.
    constexpr Rect Intersect(const Rect& o) const
    {
        // The spans 0 to 4 and 3 to 8 share 3 to 4. For 0 to 2 and 5 to 6 the start is 5 and the
        // end would be 2; the outer max lifts it to 5, so the width is 0 and not negative.
        const Vec2 min { std::max(x, o.x), std::max(y, o.y) };
        return Between(min,
            { std::max(min.x, std::min(Max().x, o.Max().x)), std::max(min.y, std::min(Max().y, o.Max().y)) });
    }
};

// Where a point of one space lies in another: x' = a*x + c*y + tx, y' = b*x + d*y + ty.
struct Affine {
    // The default is the identity, which leaves points where they are.
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr bool operator==(const Affine&) const = default;
    constexpr Vec2 operator()(Vec2 p) const { return { a * p.x + c * p.y + tx, b * p.x + d * p.y + ty }; }
    // The upright rectangle around what a rectangle becomes.
    Rect Around(const Rect& r) const
    {
        const Vec2 center = (*this)(r.Center());
        // Absolute values add up the reach of both sides whatever their direction, which spares
        // mapping four corners. A quarter turn (a = 0, b = 1, c = -1, d = 0) of a 4 by 2 rectangle
        // gives half sizes 1 and 2, so 2 by 4.
        const Vec2 half { (std::abs(a) * r.width + std::abs(c) * r.height) / 2,
            (std::abs(b) * r.width + std::abs(d) * r.height) / 2 };
        return Rect::Between(center - half, center + half);
    }
    // First the right one, then the left.
    friend constexpr Affine operator*(const Affine& l, const Affine& r)
    {
        // The offset of r passes through l as well. If l moves by (5, 0) and r doubles, (1, 0)
        // becomes (2, 0) and then (7, 0); the other order would give (12, 0).
        return { l.a * r.a + l.c * r.b, l.b * r.a + l.d * r.b, l.a * r.c + l.c * r.d, l.b * r.c + l.d * r.d,
            l.a * r.tx + l.c * r.ty + l.tx, l.b * r.tx + l.d * r.ty + l.ty };
    }
    // A flattened transform has no way back; its inverse maps everything to the origin.
    constexpr Affine Inverse() const
    {
        const float det = a * d - b * c;
        if (det == 0)
            return { 0, 0, 0, 0, 0, 0 };
        const Affine r { d / det, -b / det, -c / det, a / det, 0, 0 };
        // The offset has to be undone in the source space: for x' = 2x + 6 the factor is 0.5 and
        // t.x is 3, so the inverse is 0.5x' - 3.
        const Vec2 t = r({ tx, ty });
        return { r.a, r.b, r.c, r.d, -t.x, -t.y };
    }
};

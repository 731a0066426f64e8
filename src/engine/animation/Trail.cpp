#include "engine/animation/Particles.h"
#include "engine/core/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"

namespace {
// As a share of the width: closer points would only cost time.
constexpr float ShortestStep = 0.1f;

float ScaleOf(const Affine& toWorld)
{
    return Vec2 { toWorld.a, toWorld.b }.Length();
}
}

void Trail::Clear()
{
    points.clear();
}

void Trail::OnDisable()
{
    Clear();
}

void Trail::OnUpdate()
{
    const float now = Clock::GameTime();
    std::erase_if(points, [&](const Point& point) { return now - point.time > lifetime; });
    const Affine& toWorld = GetNode().ToWorld();
    const Vec2 here = toWorld({});
    if (points.empty() || (points.back().position - here).Length() > width * ScaleOf(toWorld) * ShortestStep)
        points.push_back({ here, now });
}

Rect Trail::Bounds() const
{
    const Affine& toWorld = GetNode().ToWorld();
    Vec2 min = toWorld({}), max = min;
    for (const Point& point : points) {
        min = { std::min(min.x, point.position.x), std::min(min.y, point.position.y) };
        max = { std::max(max.x, point.position.x), std::max(max.y, point.position.y) };
    }
    const float half = width * ScaleOf(toWorld) / 2;
    return toWorld.Inverse().Around(Rect::Between(min - Vec2 { half, half }, max + Vec2 { half, half }));
}

// From the oldest point, where it is thin and clear, to the node.
void Trail::Draw(Painter& painter, const Look& shown)
{
    const Affine& toWorld = GetNode().ToWorld();
    const Vec2 here = toWorld({});
    const float now = Clock::GameTime();
    const std::size_t count = points.size() + 1;
    Texture* texture = sprite ? sprite->GetTexture() : &Texture::White();
    const Rect uv = sprite ? sprite->GetShape().uv : Rect { 0, 0, 1, 1 };
    if (count < 3 || !texture)
        return;

    vertices.clear();
    indices.clear();
    auto place = [&](std::size_t i) { return i < points.size() ? points[i].position : here; };
    Vec2 aside;
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 way = place(std::min(i + 1, count - 1)) - place(i == 0 ? 0 : i - 1);
        if (const float length = way.Length(); length > 0)
            aside = Vec2 { -way.y, way.x } / length;
        const float age = i < points.size() ? (now - points[i].time) / std::max(lifetime, 0.001f) : 0;
        const float strength = Clamp01(1 - age);
        const Vec2 half = aside * (width * ScaleOf(toWorld) * strength / 2);
        const float along = uv.x + uv.width * strength;
        vertices.push_back({ place(i) + half, { along, uv.Max().y }, Color { 1, 1, 1, strength } });
        vertices.push_back({ place(i) - half, { along, uv.y }, Color { 1, 1, 1, strength } });
    }
    for (std::size_t i = 0; i + 1 < count; ++i)
        for (std::size_t corner : { 0, 1, 3, 0, 3, 2 })
            indices.push_back(static_cast<std::uint16_t>(i * 2 + corner));
    painter.SetSpace({});
    painter.Mesh(*texture, vertices, indices, shown);
}

void Trail::Describe(Fields& field)
{
    Drawable::Describe(field);
    field("sprite", sprite);
    field("lifetime", lifetime);
    field("width", width);
}

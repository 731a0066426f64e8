#include "engine/draw/Camera.h"

#include "engine/draw/Screen.h"
#include "engine/scene/Fields.h"
#include "engine/scene/LayerNames.h"

#include <algorithm>

namespace {
std::vector<Camera*> cameras;

unsigned Bit(Layer layer)
{
    return 1u << static_cast<unsigned>(layer);
}
}

template <class AnyJson> void from_json(const AnyJson& json, Camera::Layers& layers)
{
    layers.bits = 0;
    for (Layer layer : json.template get<std::vector<Layer>>())
        layers.bits |= Bit(layer);
}

const std::vector<Camera*>& Camera::All()
{
    return cameras;
}

void Camera::OnEnable()
{
    auto later = [](int itsOrder, const Camera* other) { return itsOrder < other->order; };
    cameras.insert(std::upper_bound(cameras.begin(), cameras.end(), order, later), this);
}

void Camera::OnDisable()
{
    std::erase(cameras, this);
}

void Camera::SetLayers(std::initializer_list<Layer> seen)
{
    layers.bits = 0;
    for (Layer layer : seen)
        layers.bits |= Bit(layer);
}

Rect Camera::SeenArea() const
{
    const Vec2 half { size * static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height()),
        size };
    const Vec2 center = GetNode().Position().XY();
    return Rect::Between(center - half, center + half);
}

Vec3 Camera::WorldToViewport(Vec3 world) const
{
    const Rect area = SeenArea();
    const Vec2 offset = world.XY() - area.Min();
    return { offset.x / area.width, offset.y / area.height, world.z - GetNode().Position().z };
}

Vec3 Camera::WorldToScreen(Vec3 world) const
{
    const Vec3 share = WorldToViewport(world);
    return { share.x * static_cast<float>(Screen::Width()), share.y * static_cast<float>(Screen::Height()),
        share.z };
}

Vec3 Camera::ScreenToWorld(Vec3 screen) const
{
    const Rect area = SeenArea();
    const Vec2 share { screen.x / static_cast<float>(Screen::Width()),
        screen.y / static_cast<float>(Screen::Height()) };
    return { area.Min() + share * area.Size(), GetNode().Position().z + screen.z };
}

void Camera::Describe(Fields& field)
{
    field("size", size);
    field("order", order);
    field("layers", layers);
}

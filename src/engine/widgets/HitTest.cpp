#include "engine/widgets/HitTest.h"

#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/ImageForCollider.h"

namespace {
bool IsWidgetLayer(Layer layer)
{
    return layer == Layer::UI || layer == Layer::MapUI;
}

struct Hit {
    Graphic* graphic = nullptr;
    int order = 0;

    // What comes later in the tree lies above its equals.
    void Offer(Graphic* candidate, int itsOrder)
    {
        if (candidate && (!graphic || itsOrder >= order))
            *this = { candidate, itsOrder };
    }
};

// What a node's own components mean for a touch on it and on what is below it.
struct TouchParts {
    const SortingGroup* group = nullptr;
    const ImageForCollider* polygon = nullptr;
    Graphic* graphic = nullptr;
    bool clips = false;
    bool isClosed = false;

    explicit TouchParts(const Node& node)
    {
        for (const auto& component : node.Components()) {
            if (!component->IsActiveAndEnabled())
                continue;
            if (auto* picture = dynamic_cast<Graphic*>(component.get()))
                graphic = picture->TakesTouches() ? picture : graphic;
            else if (auto* sorting = dynamic_cast<const SortingGroup*>(component.get()))
                group = sorting;
            else if (auto* alpha = dynamic_cast<const AlphaGroup*>(component.get()))
                isClosed |= !alpha->TakesTouches();
            else if (auto* shape = dynamic_cast<const ImageForCollider*>(component.get()))
                polygon = shape;
            else if (dynamic_cast<const Mask*>(component.get()))
                clips = true;
        }
    }
};

// Looks through the scene for the top-most picture under one point of a camera.
class Search {
public:
    Search(const Camera& through, Vec2 screen)
        : camera(through)
        , world(through.ScreenToWorld(screen).XY())
    {
    }

    void Look(const Node& node, Hit& best) const
    {
        if (!node.IsActive())
            return;
        const TouchParts parts(node);
        if (parts.isClosed || (parts.clips && !IsInside(node)))
            return;
        if (!parts.group)
            return LookThrough(node, parts, best);
        Hit inGroup;
        LookThrough(node, parts, inGroup);
        best.Offer(inGroup.graphic, parts.group->SortingOrder());
    }

private:
    void LookThrough(const Node& node, const TouchParts& parts, Hit& best) const
    {
        if (parts.graphic && IsHit(node, parts))
            best.Offer(parts.graphic, parts.graphic->SortingOrder());
        for (const auto& child : node.Children())
            Look(*child, best);
    }

    bool IsHit(const Node& node, const TouchParts& parts) const
    {
        if (!IsWidgetLayer(node.GetLayer()) || !camera.Sees(node.GetLayer()) || !IsInside(node))
            return false;
        const Vec2 local = node.ToWorld().Inverse()(world);
        return parts.graphic->IsHit(local) && (!parts.polygon || parts.polygon->Contains(local));
    }

    bool IsInside(const Node& node) const
    {
        const Affine& toWorld = node.ToWorld();
        const bool isFlat = toWorld.a * toWorld.d == toWorld.b * toWorld.c;
        return !isFlat && node.LocalRect().Contains(toWorld.Inverse()(world));
    }

    const Camera& camera;
    Vec2 world;
};
}

Graphic* TouchedGraphic(Vec2 screen)
{
    const std::vector<Camera*>& cameras = Camera::All();
    for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
        if (!(*camera)->Sees(Layer::UI) && !(*camera)->Sees(Layer::MapUI))
            continue;
        Hit hit;
        const Search search(**camera, screen);
        for (const auto& root : Scene::Roots())
            search.Look(*root, hit);
        if (hit.graphic)
            return hit.graphic;
    }
    return nullptr;
}

Vec2 ScreenToLocal(const Node& node, Vec2 screen)
{
    for (const Camera* camera : Camera::All())
        if (camera->Sees(node.GetLayer()))
            return node.WorldToLocal(camera->ScreenToWorld(screen)).XY();
    return {};
}

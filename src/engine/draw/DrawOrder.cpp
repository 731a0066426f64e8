#include "engine/draw/DrawOrder.h"

#include "engine/core/Guard.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Graphic.h"

#include <algorithm>
#include <typeinfo>

namespace {
constexpr Rect Everywhere { -1e9f, -1e9f, 2e9f, 2e9f };

unsigned changes = 0;

template <class T> const T* As(const Component& component)
{
    return typeid(component) == typeid(T) ? static_cast<const T*>(&component) : nullptr;
}
}

void DrawOrder::Changed()
{
    ++changes;
}

void DrawOrder::Update()
{
    if (isNew || treeVersion != Scene::TreeVersion() || orderVersion != changes) {
        isNew = false;
        treeVersion = Scene::TreeVersion();
        orderVersion = changes;
        surroundings.assign(1, {});
        surroundings.front().clip = Everywhere;
        items.clear();
        blocks.clear();
        for (const auto& root : Scene::Roots())
            Collect(*root, 0);
        Join(0, 0);
    }
    for (std::size_t i = 1; i < surroundings.size(); ++i) {
        Surroundings& here = surroundings[i];
        const Surroundings& around = surroundings[here.parent];
        here.alpha = here.alphaGroup ? around.alpha * here.alphaGroup->Alpha() : around.alpha;
        here.clip = here.mask ? around.clip.Intersect(here.mask->ToWorld().Around(here.mask->LocalRect()))
                              : around.clip;
    }
}

void DrawOrder::Collect(const Node& node, std::size_t around)
{
    if (!node.IsActive())
        return;
    const SortingGroup* group = nullptr;
    Surroundings own { .parent = around };
    const std::size_t firstBlock = blocks.size();
    for (const auto& component : node.Components()) {
        if (!component->IsActiveAndEnabled())
            continue;
        if (const auto* alphaGroup = As<AlphaGroup>(*component))
            own.alphaGroup = alphaGroup;
        else if (As<Mask>(*component))
            own.mask = &node;
        else if (const auto* sorting = As<SortingGroup>(*component))
            group = sorting;
    }
    if (own.alphaGroup || own.mask) {
        around = surroundings.size();
        surroundings.push_back(own);
    }
    for (const auto& component : node.Components())
        if (component->IsActiveAndEnabled())
            if (auto* drawable = dynamic_cast<Drawable*>(component.get()))
                AddBlock(drawable->SortingOrder(), { drawable, around });
    for (const auto& child : node.Children())
        Collect(*child, around);
    if (group)
        Join(firstBlock, group->SortingOrder());
}

void DrawOrder::AddBlock(int order, const Item& item)
{
    blocks.push_back({ order, items.size(), 1 });
    items.push_back(item);
}

void DrawOrder::Join(std::size_t firstBlock, int order)
{
    if (firstBlock == blocks.size())
        return;
    const auto begin = blocks.begin() + static_cast<std::ptrdiff_t>(firstBlock);
    const auto isEarlier = [](const Block& a, const Block& b) { return a.order < b.order; };
    const std::size_t firstItem = begin->first;
    if (!std::is_sorted(begin, blocks.end(), isEarlier)) {
        std::stable_sort(begin, blocks.end(), isEarlier);
        joined.clear();
        for (auto block = begin; block != blocks.end(); ++block)
            for (std::size_t i = 0; i < block->count; ++i)
                joined.push_back(items[block->first + i]);
        std::copy(joined.begin(), joined.end(), items.begin() + static_cast<std::ptrdiff_t>(firstItem));
    }
    blocks.erase(begin, blocks.end());
    blocks.push_back({ order, firstItem, items.size() - firstItem });
}

int DrawOrder::Draw(const Camera& camera, Painter& painter)
{
    const Rect seen = camera.SeenArea();
    std::size_t clippedBy = 0;
    int count = 0;
    painter.SetClip(Everywhere);
    for (const Item& item : items) {
        Drawable& drawable = *item.drawable;
        const Node& node = drawable.GetNode();
        const Surroundings& around = surroundings[item.surroundings];
        if (!camera.Sees(node.GetLayer()) || around.alpha <= 0)
            continue;
        const Affine& toWorld = node.ToWorld();
        if (!toWorld.Around(drawable.Bounds()).Overlaps(seen.Intersect(around.clip)))
            continue;
        if (item.surroundings != clippedBy) {
            painter.SetClip(around.clip);
            clippedBy = item.surroundings;
        }
        painter.SetSpace(toWorld);
        Guarded("Drawing", [&] { drawable.Draw(painter, drawable.Shown(around.alpha)); });
        ++count;
    }
    return count;
}

#include "engine/draw/Foresight.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Graphic.h"

#include <algorithm>

namespace {
constexpr int FramesBetweenLooks = 60;

const Sprite* SpriteOf(const Component& component)
{
    if (const auto* image = dynamic_cast<const Image*>(&component))
        return image->GetSprite();
    const auto* sprite = dynamic_cast<const SpriteRenderer*>(&component);
    return sprite ? sprite->GetSprite() : nullptr;
}
}

void Foresight::Update()
{
    while (!waiting.empty()) {
        Texture* next = waiting.back();
        waiting.pop_back();
        if (!next || !next->CanLoadAhead())
            continue;
        if (!next->LoadAhead())
            waiting.clear(); // the card is full
        return;
    }
    if (++frames < FramesBetweenLooks || treeVersion == Scene::TreeVersion())
        return;
    frames = 0;
    treeVersion = Scene::TreeVersion();
    for (const auto& root : Scene::Roots())
        Look(*root, false);
    std::ranges::reverse(waiting); // boards and rooms come before windows
}

void Foresight::Look(const Node& node, bool isHidden)
{
    isHidden |= !node.IsActive();
    if (isHidden)
        for (const auto& component : node.Components())
            if (const Sprite* sprite = SpriteOf(*component))
                if (Texture* texture = sprite->GetTexture(); texture && texture->CanLoadAhead())
                    waiting.emplace_back(texture);
    for (const auto& child : node.Children())
        Look(*child, isHidden);
}

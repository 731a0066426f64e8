/*
 * Walks the scene a little each frame and loads the textures of inactive nodes ahead, at most one
 * per call. `toVisit` is a stack that Update takes nodes from and Add puts their children on. A
 * new walk begins when the last one is over, 60 frames have passed since it began, and the tree or
 * the count of departed textures is another one.
 */
#include "engine/draw/Foresight.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Graphic.h"

#include <ranges>
#include <typeinfo>

namespace {
constexpr int FramesBetweenLooks = 60;
constexpr int NodesInFrame = 500;

const Sprite* SpriteOf(const Component& component)
{
    const std::type_info& type = typeid(component);
    if (type == typeid(Image))
        return static_cast<const Image&>(component).GetSprite();
    return type == typeid(SpriteRenderer) ? static_cast<const SpriteRenderer&>(component).GetSprite()
                                          : nullptr;
}

// Null when it has none that could come ahead.
Texture* TextureToLoad(const Node& node)
{
    for (const auto& component : node.Components())
        if (const Sprite* sprite = SpriteOf(*component))
            if (Texture* texture = sprite->GetTexture(); texture && texture->CanLoadAhead())
                return texture;
    return nullptr;
}
}

void Foresight::Update()
{
    ++frames;
    const bool isNew = treeVersion != Scene::TreeVersion() || departures != Texture::Departures();
    if (toVisit.empty() && isNew && frames >= FramesBetweenLooks)
        BeginToLook();
    for (int i = 0; i < NodesInFrame && !toVisit.empty(); ++i) {
        const Ref<Node> node = toVisit.back();
        if (Texture* texture = node && !node->IsActiveInHierarchy() ? TextureToLoad(*node) : nullptr) {
            // Clearing ends this walk; the next one waits until the tree or the departures change.
            if (!texture->LoadAhead())
                toVisit.clear(); // the card is full
            return; // this node may have another
        }
        toVisit.pop_back();
        if (node)
            Add(node->Children());
    }
}

// Boards and rooms come before windows.
void Foresight::BeginToLook()
{
    frames = 0;
    treeVersion = Scene::TreeVersion();
    departures = Texture::Departures();
    Add(Scene::Roots());
}

void Foresight::Add(const std::vector<std::unique_ptr<Node>>& nodes)
{
    // The stack is read from its end: children A, B go on as B, A, so A and all below it come
    // first.
    for (const auto& node : std::views::reverse(nodes))
        toVisit.emplace_back(node.get());
}

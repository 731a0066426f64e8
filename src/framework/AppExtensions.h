#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/Node.h"

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Image;
class Sprite;
class SpriteRenderer;

// Small operations on scene objects, texts, dates and lists that screens and views use everywhere. What Node,
// Drawable and Button offer themselves is not repeated here.
namespace AppExtensions {
// --- Scene objects ---
// A child by its name or path, else the first found below the children, depth first. Null when there is none.
Ref<Node> FindTransform(const Node* parent, std::string_view name);

// The component on the node or, failing that, on its first descendant that has one.
template <class T> Found<T> FindComponent(const Node* node)
{
    return node ? node->GetInChildren<T>() : nullptr;
}
// The component on the descendant of that name.
template <class T> Ref<T> FindComponent(const Node* node, std::string_view name)
{
    const Ref<Node> found = FindTransform(node, name);
    return found ? found->Get<T>() : nullptr;
}
// Appends the components of every node of that name at or below this one.
template <class T> void FindComponents(const Node* node, std::string_view name, std::vector<T*>& list)
{
    node->VisitTree(true, [&](const Node& visited) {
        if (visited.Name() == name)
            for (const auto& component : visited.Components())
                if (T* found = dynamic_cast<T*>(component.get()))
                    list.push_back(found);
        return true;
    });
}

void SetLayer(Node* node, Layer layer);
void SetActive(Component* component, bool isActive);
// Lays out at once what is at and below the node.
void ForceRebuildLayout(Node* node);
void DestroyChildren(Node* node);
void DestroyChildren(Node* node, std::initializer_list<std::string_view> except);

// Moves a node under another parent, where it stays in its place on the screen, until ResetMemoryParent
// brings it back. The first parent is the one remembered.
void SetMemoryParent(Node* node, Node* parent);
void ResetMemoryParent(Node* node);

void PositionX(Node* node, float value);
void PositionY(Node* node, float value);
void PositionZ(Node* node, float value);
void LocalPositionX(Node* node, float value);
void LocalPositionY(Node* node, float value);
void LocalPositionZ(Node* node, float value);
void LocalScaleX(Node* node, float value);
void LocalScaleY(Node* node, float value);
void LocalScaleZ(Node* node, float value);

// By the sprite's name in the loaded bundles. A blank name clears it; the one already shown is not looked up
// again.
void SetSprite(const Ref<SpriteRenderer>& renderer, std::string_view name);
void SetSprite(const Ref<Image>& image, std::string_view name);

// --- Texts and dates. A text that is no number reads as 0, with a logged line ---
int ToInt(std::string_view text);
std::int64_t ToInt64(std::string_view text);
float ToSingle(std::string_view text);
// "2024-03-07 12:30:00", "2024/3/7", or with a "T" between date and time. 0 for anything else.
Ticks ToDate(std::string_view text);
std::string DateText(Ticks date); // "12/24/2026 18:30:00"
Ticks ToMongoDate(Ticks date); // whole seconds
std::string ToChallengeDay(Ticks date); // "2024_03_07"
int WeekOfYear(Ticks date); // weeks start on Monday, the first one holds 1 January
std::string ToFirstUper(std::string_view text);
bool IsNullOrWhiteSpace(std::string_view text); // nothing but spaces; a tab counts as text
// "1d 5h", "2h 5m", "04:07"; "00:00:00" for a span that is over.
std::string GetCountdownStr(Ticks span);

// --- Lists ---
int Sum(std::span<const int> numbers);

template <class T> void Swap(std::vector<T>& list, std::size_t i, std::size_t j)
{
    std::swap(list[i], list[j]);
}
// A copy in random order.
template <class T> std::vector<T> Shuffle(std::vector<T> list)
{
    for (std::size_t i = list.size(); i-- > 1;)
        Swap(list, i, static_cast<std::size_t>(Random::Range(0, static_cast<int>(i) + 1)));
    return list;
}
}

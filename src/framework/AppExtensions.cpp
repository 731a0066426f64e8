/*
 * Turns small repeated jobs into free functions: finding and changing scene nodes, parsing and
 * formatting texts and dates, and adding up numbers. Most calls stand alone. SetMemoryParent and
 * ResetMemoryParent work as a pair through one map, the only state kept here, and a reset needs a
 * move before it. Parsers log a text they cannot read and return zero instead of throwing.
 */
#include "framework/AppExtensions.h"

#include "engine/core/Contains.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Layout.h"
#include "framework/GameDebug.h"
#include "framework/tools/FilledText.h"

#include <cctype>
#include <cstdio>
#include <numeric>
#include <unordered_map>

namespace {
struct ParentIndexGroup {
    Ref<Node> parent;
    int index;
};
// An entry lasts from the first SetMemoryParent of a node to its ResetMemoryParent.
std::unordered_map<int, ParentIndexGroup> rememberedParents; // by the node's id

// Trims the text and drops one leading plus before parsing, so " +5 " is parsed as "5". The log
// shows the text as it was passed in.
template <class T> T ToNumber(std::string_view text)
{
    std::string_view digits = Strings::Trim(text);
    if (digits.starts_with('+'))
        digits.remove_prefix(1);
    if (const auto number = Strings::ToNumber<T>(digits))
        return *number;
    Log::Error("\"{}\" is no number", text);
    return {};
}

// Shared by the renderer and image overloads. The early return needs a sprite with a texture: one
// that has lost its texture is looked up again even under the same name.
template <class Shown> void SetSpriteByName(const Ref<Shown>& shown, std::string_view name)
{
    const Sprite* current = shown->GetSprite();
    if (current && current->GetTexture() && current->Name() == name)
        return;
    shown->SetSprite(
        AppExtensions::IsNullOrWhiteSpace(name) ? nullptr : AssetSource::Current().FindSprite(name));
}

// These three return a changed copy. The position and scale setters below read the whole vector,
// swap one axis and write it back.
Vec3 WithX(Vec3 v, float x)
{
    return { x, v.y, v.z };
}
Vec3 WithY(Vec3 v, float y)
{
    return { v.x, y, v.z };
}
Vec3 WithZ(Vec3 v, float z)
{
    return { v.x, v.y, z };
}
}

namespace AppExtensions {

// --- Scene objects ---

Ref<Node> FindTransform(const Node* parent, std::string_view name)
{
    if (!parent)
        return nullptr;
    // A match by FindPath at this level wins over deeper ones. After that each child's subtree is
    // searched to its end before the next: with A/B/Icon and C/Icon, "Icon" gives the one under A,
    // though the other lies higher.
    if (Node* found = parent->FindPath(name))
        return found;
    for (const auto& child : parent->Children())
        if (child->ChildCount() > 0)
            if (Node* found = FindTransform(child.get(), name))
                return found;
    return nullptr;
}

void SetLayer(Node* node, Layer layer)
{
    if (node->GetLayer() != layer)
        node->SetLayer(layer);
}

void SetActive(Component* component, bool isActive)
{
    if (component)
        component->GetNode().SetActive(isActive);
}

void ForceRebuildLayout(Node* node)
{
    if (node)
        Layout::Rebuild(node);
}

void DestroyChildren(Node* node)
{
    if (node)
        node->DestroyChildren();
    else
        GameDebug::Log("AppExtensions", "要销毁子物体的对象为null");
}

void DestroyChildren(Node* node, std::initializer_list<std::string_view> except)
{
    // Collected first, because destroying a child may change the list that is being walked. Unlike
    // the overload without exceptions, this one needs a node that is not null.
    std::vector<Node*> leaving;
    for (const auto& child : node->Children())
        if (!Contains(except, child->Name()))
            leaving.push_back(child.get());
    for (Node* child : leaving)
        child->Destroy();
}

void SetMemoryParent(Node* node, Node* parent)
{
    // try_emplace leaves an existing entry alone, so a second move does not overwrite the first
    // parent. It has to run before the move, while the node still reports its old parent and
    // index.
    rememberedParents.try_emplace(
        node->InstanceId(), ParentIndexGroup { node->Parent(), node->SiblingIndex() });
    node->SetParentKeepingWorld(parent);
}

void ResetMemoryParent(Node* node)
{
    // Taking the entry out ends the memory: the next SetMemoryParent records afresh, and a second
    // reset in a row ends in the error below.
    const auto memory = rememberedParents.extract(node->InstanceId());
    if (!memory) {
        GameDebug::LogError("Extensions", "没有通过SetMemoryParent修改父级的Transform不可以调用这个方法!");
        return;
    }
    node->SetParentKeepingWorld(memory.mapped().parent);
    // The index counts among the children of the old parent, so it is set after the node is back
    // there.
    node->SetSiblingIndex(memory.mapped().index);
}

void PositionX(Node* node, float value)
{
    node->SetPosition(WithX(node->Position(), value));
}
void PositionY(Node* node, float value)
{
    node->SetPosition(WithY(node->Position(), value));
}
void PositionZ(Node* node, float value)
{
    node->SetPosition(WithZ(node->Position(), value));
}
void LocalPositionX(Node* node, float value)
{
    node->SetLocalPosition(WithX(node->LocalPosition(), value));
}
void LocalPositionY(Node* node, float value)
{
    node->SetLocalPosition(WithY(node->LocalPosition(), value));
}
void LocalPositionZ(Node* node, float value)
{
    node->SetLocalPosition(WithZ(node->LocalPosition(), value));
}
void LocalScaleX(Node* node, float value)
{
    node->SetLocalScale(WithX(node->LocalScale(), value));
}
void LocalScaleY(Node* node, float value)
{
    node->SetLocalScale(WithY(node->LocalScale(), value));
}
void LocalScaleZ(Node* node, float value)
{
    node->SetLocalScale(WithZ(node->LocalScale(), value));
}

void SetSprite(const Ref<SpriteRenderer>& renderer, std::string_view name)
{
    SetSpriteByName(renderer, name);
}
void SetSprite(const Ref<Image>& image, std::string_view name)
{
    SetSpriteByName(image, name);
}

// --- Texts and dates ---

int ToInt(std::string_view text)
{
    return ToNumber<int>(text);
}
std::int64_t ToInt64(std::string_view text)
{
    return ToNumber<std::int64_t>(text);
}
float ToSingle(std::string_view text)
{
    return ToNumber<float>(text);
}

Ticks ToDate(std::string_view text)
{
    DateTime date;
    int first = 0, second = 0, third = 0;
    // The starred parts skip separators without being counted, so a date alone gives 3 and leaves
    // the time fields as they were. A time that breaks off early is accepted as well.
    const int parts = std::sscanf(std::string(text).c_str(), "%d%*[-/.]%d%*[-/.]%d%*[ T]%d:%d:%d", &first,
        &second, &third, &date.hour, &date.minute, &date.second);
    // No day exceeds 31, so a larger third number must be the year. "12/24/2026" reads as month
    // 12, day 24, which lets DateText's output be read back; "2024-03-07" has 7 there and starts
    // with the year.
    const bool endsWithYear = third > 31;
    date.year = endsWithYear ? third : first;
    date.month = endsWithYear ? first : second;
    date.day = endsWithYear ? second : third;
    const bool hasDate = parts >= 3 && date.year >= 1 && date.year <= 9999 && date.month >= 1
        && date.month <= 12 && date.day >= 1 && date.day <= 31;
    const bool hasTime = date.hour >= 0 && date.hour < 24 && date.minute >= 0 && date.minute < 60
        && date.second >= 0 && date.second < 60;
    // The 30th of February would read as a day of March.
    if (hasDate && hasTime && DateTime::FromTicks(date.ToTicks()).day == date.day)
        return date.ToTicks();
    Log::Error("\"{}\" is no date", text);
    return 0;
}

std::string DateText(Ticks date)
{
    const DateTime t = DateTime::FromTicks(date);
    return fmt::format(
        "{:02}/{:02}/{:04} {:02}:{:02}:{:02}", t.month, t.day, t.year, t.hour, t.minute, t.second);
}

Ticks ToMongoDate(Ticks date)
{
    // Integer division cuts the fraction off instead of rounding it.
    return date / TicksPerSecond * TicksPerSecond;
}

std::string ToChallengeDay(Ticks date)
{
    const DateTime day = DateTime::FromTicks(date);
    return fmt::format("{:04}_{:02}_{:02}", day.year, day.month, day.day);
}

int WeekOfYear(Ticks date)
{
    const DateTime day = DateTime::FromTicks(date);
    // Shifts the week to begin on Monday: 1 becomes 0, and Sunday's 0 becomes 6.
    const int daysSinceMonday = (day.dayOfWeek + 6) % 7;
    // With 1 January on a Wednesday, that day gives (0 + 6 - 2) / 7 + 1 = 1. Sunday the 5th gives
    // (4 + 6 - 6) / 7 + 1 = 1, and Monday the 6th (5 + 6 - 0) / 7 + 1 = 2.
    return (day.dayOfYear - 1 + 6 - daysSinceMonday) / 7 + 1;
}

std::string ToFirstUper(std::string_view text)
{
    std::string result { text };
    // toupper is undefined for negative values, which a plain char can hold, hence the cast.
    if (!result.empty())
        result[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(result[0])));
    return result;
}

bool IsNullOrWhiteSpace(std::string_view text)
{
    // An empty text has no such character either and counts as blank.
    return text.find_first_not_of(' ') == text.npos;
}

std::string GetCountdownStr(Ticks span)
{
    // Only a negative span is over; exactly 0 goes on and reads "00:00".
    if (span < 0)
        return "00:00:00";
    const Ticks seconds = span / TicksPerSecond;
    const Ticks minutes = seconds / 60;
    const Ticks hours = minutes / 60;
    // The two largest units are shown and the rest is cut off: 29 hours give 29 / 24 = 1 and 29 %
    // 24 = 5, so "1d 5h".
    if (hours >= 24)
        return FilledText("{0}d {1}h", hours / 24, hours % 24);
    if (hours >= 1)
        return FilledText("{0}h {1}m", hours, minutes % 60);
    return fmt::format("{:02}:{:02}", minutes, seconds % 60);
}

int Sum(std::span<const int> numbers)
{
    // The int 0 makes the total an int as well, so it must fit one. An empty span gives 0.
    return std::accumulate(numbers.begin(), numbers.end(), 0);
}
}

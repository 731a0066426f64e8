#include "Sight.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/HitTest.h"

#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

namespace {
bool IsNamed(const Node& node, std::string_view name)
{
    if (name.find('/') == name.npos)
        return node.Name() == name;
    const std::string path = "/" + node.Path();
    return path.ends_with(name.starts_with('/') ? std::string(name) : "/" + std::string(name));
}

std::vector<const Node*> FindAll(std::string_view name, bool withHidden = true)
{
    std::vector<const Node*> found;
    for (const auto& root : Scene::Roots())
        root->VisitTree(withHidden, [&](const Node& node) {
            if (IsNamed(node, name))
                found.push_back(&node);
            return true;
        });
    return found;
}

// The last to draw it is the one whose picture is on top.
const Camera* CameraOf(const Node& node)
{
    const Camera* found = nullptr;
    for (const Camera* camera : Camera::All())
        if (camera->Sees(node.GetLayer()) && camera->SeenArea().Contains(node.Position().XY()))
            found = camera;
    return found;
}

Rect PlaceOf(const Node& node)
{
    if (node.HasRect())
        return node.LocalRect();
    const auto drawable = node.Get<Drawable>();
    return drawable ? drawable->Bounds() : Rect {};
}

std::optional<Vec2> OnScreen(const Node& node, Vec2 local)
{
    const Camera* camera = CameraOf(node);
    if (!camera)
        return std::nullopt;
    return camera->WorldToScreen(node.LocalToWorld(local)).XY();
}

bool IsOnScreen(Vec2 point)
{
    return Rect { 0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height()) }.Contains(
        point);
}

// What takes the touches at a point in place of a node; null when nothing does.
const Node* CoverAt(const Node& node, Vec2 point)
{
    const Graphic* touched = TouchedGraphic(point);
    if (!touched)
        return nullptr;
    const Node& top = touched->GetNode();
    // A label's touches go to the button that it lies on.
    const bool isOwn = top.IsInside(&node) || node.IsInside(&top);
    return isOwn ? nullptr : &top;
}

bool IsClipped(const Node& node, Vec2 point)
{
    for (const Node* around = node.Parent(); around; around = around->Parent())
        if (around->Get<Mask>() && !around->LocalRect().Contains(ScreenToLocal(*around, point)))
            return true;
    return false;
}

struct Attempt {
    std::optional<Vec2> point;
    std::string obstacle;
};

// Its middle, or when something small lies on that, a place around it.
Attempt TryToTouch(const Node& node)
{
    if (!node.IsActiveInHierarchy())
        return { {}, "it is hidden" };
    std::string obstacle = "no camera sees it";
    for (Vec2 share : { Vec2 { 0.5f, 0.5f }, Vec2 { 0.25f, 0.5f }, Vec2 { 0.75f, 0.5f }, Vec2 { 0.5f, 0.25f },
             Vec2 { 0.5f, 0.75f } }) {
        const Rect place = PlaceOf(node);
        const std::optional<Vec2> point = OnScreen(node, place.Min() + place.Size() * share);
        if (!point)
            continue;
        if (!IsOnScreen(*point))
            obstacle = "it is outside the screen";
        else if (IsClipped(node, *point))
            obstacle = "it is scrolled out of sight";
        else if (const Node* cover = CoverAt(node, *point))
            obstacle = fmt::format("{} covers it", cover->Path());
        else
            return { point, "" };
    }
    return { {}, obstacle };
}

// Whoever always tries again what has failed never gets on.
std::optional<Vec2> ButtonIn(const Node& windows, std::string_view picture)
{
    std::optional<Vec2> place;
    windows.VisitTree(false, [&](const Node& node) {
        const auto face = node.Get<Image>();
        if (face && face->GetSprite() && face->GetSprite()->Name() == picture && node.Name() != "ButtonRetry")
            if (const Attempt attempt = TryToTouch(node); attempt.point)
                place = attempt.point;
        return true;
    });
    return place;
}

std::string DescribeContent(const Node& node)
{
    std::string content;
    for (const auto& component : node.Components()) {
        content += fmt::format(" {}", component->TypeName());
        if (!component->IsEnabled())
            content += " (off)";
        if (const auto* text = dynamic_cast<const Text*>(component.get()))
            content += fmt::format(" \"{}\"", text->Value());
        const Sprite* sprite = nullptr;
        if (const auto* image = dynamic_cast<const Image*>(component.get()))
            sprite = image->GetSprite();
        else if (const auto* renderer = dynamic_cast<const SpriteRenderer*>(component.get()))
            sprite = renderer->GetSprite();
        if (sprite)
            content += fmt::format(" \"{}\"", sprite->Name());
    }
    return content;
}

void Describe(const Node& node, int depth, std::string& lines)
{
    lines += fmt::format("{:{}}{}", "", depth * 2, node.Name());
    if (!node.IsActive())
        lines += " (hidden)";
    const Rect place = PlaceOf(node);
    if (const std::optional<Vec2> middle = OnScreen(node, place.Center())) {
        const Vec2 point = Sight::FromPicture(*middle);
        lines += fmt::format(" at {:.0f} {:.0f}", point.x, point.y);
    }
    if (place.width != 0 || place.height != 0)
        lines += fmt::format(", {:.4g} x {:.4g}", place.width, place.height);
    const std::string content = DescribeContent(node);
    lines += (content.empty() ? "" : ":" + content) + "\n";
    for (const auto& child : node.Children())
        Describe(*child, depth + 1, lines);
}
}

namespace Sight {
Vec2 FromPicture(Vec2 place)
{
    return { place.x, static_cast<float>(Screen::Height()) - place.y };
}

Vec2 FindTouchable(std::string_view name)
{
    const std::vector<const Node*> nodes = FindAll(name);
    if (nodes.empty())
        throw std::runtime_error("there is no such object");
    std::string obstacle;
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) {
        const Attempt attempt = TryToTouch(**node);
        if (attempt.point)
            return *attempt.point;
        // Of several, what is in the way of one that can be seen tells more.
        if (obstacle.empty() || (*node)->IsActiveInHierarchy())
            obstacle = attempt.obstacle;
    }
    throw std::runtime_error(obstacle);
}

bool IsTouchable(std::string_view name)
{
    return std::ranges::any_of(
        FindAll(name), [](const Node* node) { return TryToTouch(*node).point.has_value(); });
}

std::string ReadText(std::string_view name)
{
    std::vector<std::string> texts;
    for (const Node* node : FindAll(name))
        if (const Text* text = node->IsActiveInHierarchy() ? node->GetInChildren<Text>(false) : nullptr)
            texts.push_back(text->Value());
    return fmt::format("{}", fmt::join(texts, " "));
}

std::optional<Request> FindRequest()
{
    for (const auto& [name, kind] : { std::pair { "FingerClick(Clone)", Request::Kind::Tap },
             std::pair { "FingerDoubleClick(Clone)", Request::Kind::DoubleTap },
             std::pair { "FingerDrag(Clone)", Request::Kind::Drag },
             std::pair { "ClaimText", Request::Kind::Tap }, std::pair { "Continue", Request::Kind::Tap },
             std::pair { "Effect_UIBuild_Icon", Request::Kind::Tap }, // furniture that he can pay for
             std::pair { "TextButtonBegin", Request::Kind::Tap },
             std::pair { "TextButtonContinue", Request::Kind::Tap },
             std::pair { "TextContinue", Request::Kind::Tap } })
        for (const Node* node : FindAll(name, false))
            if (const auto place = OnScreen(*node, PlaceOf(*node).Center()))
                return Request { kind, *place };
    // A window's green button is the one to go on with; one without is an offer that he leaves.
    for (const char* picture : { "button_green", "button_close" })
        for (const Node* windows : FindAll("PopUp"))
            if (const auto place = ButtonIn(*windows, picture))
                return Request { Request::Kind::Tap, *place };
    return std::nullopt;
}

std::string DescribeTree(std::string_view name)
{
    std::string lines;
    if (name.empty()) {
        for (const auto& root : Scene::Roots())
            Describe(*root, 0, lines);
        return lines;
    }
    const std::vector<const Node*> nodes = FindAll(name);
    if (nodes.empty())
        throw std::runtime_error("there is no such object");
    const Node* last = nullptr;
    for (const Node* node : nodes)
        if (!last || !node->IsInside(last))
            Describe(*(last = node), 0, lines);
    return lines;
}
}

#include "engine/widgets/ScrollView.h"

#include "engine/core/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/widgets/HitTest.h"
#include "engine/widgets/Layout.h"

namespace {
constexpr float SpeedKeptEachSecond = 0.135f;
constexpr float SlowestGlide = 10; // units a second
constexpr float SpringRate = 12; // of the way back from beyond an end
constexpr float Stretch = 0.55f; // how far a finger can pull beyond an end
constexpr float CatchSpeed = 200; // above it a finger stops the list instead of pressing what is in it

// A rubber band: the further it is pulled, the less it gives.
float Rubber(float pull, float room)
{
    if (pull == 0 || room <= 0)
        return 0;
    const float stretched = room * (1 - 1 / (std::abs(pull) * Stretch / room + 1));
    return std::copysign(stretched, pull);
}
}

struct ScrollView::Span {
    float contentStart, contentSize;
    float windowStart, windowSize;

    float Hidden() const { return std::max(0.f, contentSize - windowSize); }
    // A content smaller than the window lies where its pivot puts it.
    float WayBack(float pivot) const
    {
        const float gap = windowSize - contentSize;
        if (gap > 0)
            return windowStart + gap * pivot - contentStart;
        const float atStart = windowStart - contentStart;
        const float atEnd = atStart + gap;
        return atStart < 0 ? atStart : std::max(0.f, atEnd);
    }
};

ScrollView::Span ScrollView::Across(float Vec2::*axis) const
{
    const Rect inner = ContentRect(), window = GetNode().LocalRect();
    return { inner.Min().*axis, inner.Size().*axis, window.Min().*axis, window.Size().*axis };
}

Rect ScrollView::ContentRect() const
{
    if (!content)
        return {};
    const Vec2 scale = content->LocalScale().XY();
    const Rect own = content->LocalRect();
    Vec2 place = content->LocalPosition().XY();
    for (const Node* between = content->Parent(); between && between != &GetNode();
         between = between->Parent())
        place += between->LocalPosition().XY();
    return Rect::Between(place + own.Min() * scale, place + own.Max() * scale);
}

void ScrollView::MoveContent(Vec2 by)
{
    if (!content || by == Vec2 {})
        return;
    content->SetAnchoredPosition(content->AnchoredPosition() + by);
    if (dragging) {
        contentStart += by;
        contentBefore += by;
    }
}

void ScrollView::MoveIntoSight(const Node& part)
{
    StopMovement();
    MoveContent(WayIntoSight(part));
}

Vec2 ScrollView::WayIntoSight(const Node& part) const
{
    const Node& view = GetNode();
    const Rect window = view.LocalRect(), own = part.LocalRect();
    const Vec2 before = window.Min() - view.WorldToLocal(part.LocalToWorld(own.Min())).XY();
    const Vec2 behind = window.Max() - view.WorldToLocal(part.LocalToWorld(own.Max())).XY();
    return { horizontal ? std::max(0.f, before.x) + std::min(0.f, behind.x) : 0,
        vertical ? std::max(0.f, before.y) + std::min(0.f, behind.y) : 0 };
}

Vec2 ScrollView::NormalizedPosition() const
{
    const auto along = [this](float Vec2::*axis) {
        const Span span = Across(axis);
        return span.Hidden() > 0 ? (span.windowStart - span.contentStart) / span.Hidden() : 0;
    };
    return { along(&Vec2::x), along(&Vec2::y) };
}

void ScrollView::SetNormalizedPosition(Vec2 position)
{
    if (!content)
        return;
    StopMovement();
    Layout::Settle(&GetNode());
    Vec2 way;
    for (float Vec2::*axis : { &Vec2::x, &Vec2::y }) {
        const Span span = Across(axis);
        if (span.Hidden() > 0)
            way.*axis = span.windowStart - span.contentStart - position.*axis * span.Hidden();
    }
    MoveContent(way);
}

Vec2 ScrollView::WayBack() const
{
    const Vec2 pivot = content->GetRectLayout().pivot;
    return { horizontal ? Across(&Vec2::x).WayBack(pivot.x) : 0,
        vertical ? Across(&Vec2::y).WayBack(pivot.y) : 0 };
}

bool ScrollView::CatchesFinger()
{
    const bool isFast = !dragging && velocity.Length() > CatchSpeed;
    StopMovement();
    return isFast;
}

void ScrollView::OnBeginDrag(const PointerEvent& event)
{
    if (dragging || !content)
        return;
    dragging = true;
    finger = event.finger;
    fingerStart = ScreenToLocal(GetNode(), event.screen);
    contentStart = contentBefore = content->AnchoredPosition();
    StopMovement();
}

void ScrollView::OnDrag(const PointerEvent& event)
{
    if (!dragging || event.finger != finger || !content)
        return;
    const Vec2 way = ScreenToLocal(GetNode(), event.screen) - fingerStart;
    const Vec2 place = contentStart + Vec2 { horizontal ? way.x : 0, vertical ? way.y : 0 };
    content->SetAnchoredPosition(place);
    if (movement == Movement::Free)
        return;
    Vec2 back = WayBack();
    if (movement == Movement::Elastic) {
        const Vec2 window = GetNode().LocalRect().Size();
        back -= { Rubber(back.x, window.x), Rubber(back.y, window.y) };
    }
    content->SetAnchoredPosition(place + back);
}

void ScrollView::OnEndDrag(const PointerEvent& event)
{
    if (event.finger == finger)
        EndDrag();
}

void ScrollView::EndDrag()
{
    dragging = false;
    if (!inertia)
        StopMovement();
}

void ScrollView::OnLateUpdate()
{
    const float seconds = Clock::DeltaTime();
    if (!content || seconds <= 0)
        return;
    if (dragging) {
        // Smoothed, so that the last jerk of a finger does not decide the throw.
        const Vec2 present = (content->AnchoredPosition() - contentBefore) / seconds;
        velocity = Lerp(velocity, present, std::min(1.f, seconds * 20));
    } else {
        if (horizontal)
            Glide(&Vec2::x, seconds);
        if (vertical)
            Glide(&Vec2::y, seconds);
    }
    TellMovement();
}

void ScrollView::Glide(float Vec2::*axis, float seconds)
{
    float& speed = velocity.*axis;
    const float back = movement == Movement::Free ? 0 : WayBack().*axis;
    if (back == 0 && speed == 0)
        return;
    Vec2 way;
    if (back != 0 && movement == Movement::Elastic) {
        // A spring that comes to rest without swinging, whatever the frame rate.
        const float kept = std::exp(-SpringRate * seconds);
        const float pull = (speed - SpringRate * back) * seconds;
        const float left = (pull - back) * kept;
        speed = (speed - SpringRate * pull) * kept;
        way.*axis = left + back;
        if (std::abs(left) < 0.1f && std::abs(speed) < SlowestGlide) {
            way.*axis = back;
            speed = 0;
        }
    } else {
        speed *= std::pow(SpeedKeptEachSecond, seconds);
        if (std::abs(speed) < SlowestGlide)
            speed = 0;
        way.*axis = speed * seconds;
    }
    MoveContent(way);
    if (movement == Movement::Clamped)
        StopAtEnd(axis);
}

void ScrollView::StopAtEnd(float Vec2::*axis)
{
    Vec2 back;
    back.*axis = WayBack().*axis;
    if (back == Vec2 {})
        return;
    MoveContent(back);
    velocity.*axis = 0;
}

void ScrollView::TellMovement()
{
    const Vec2 present = content->AnchoredPosition();
    if (present == contentBefore)
        return;
    contentBefore = present;
    if (moved.Count() > 0)
        moved(NormalizedPosition());
}

void ScrollView::Describe(Fields& field)
{
    field("content", content);
    field("horizontal", horizontal);
    field("vertical", vertical);
    field("movement", movement, { "free", "elastic", "clamped" });
    field("inertia", inertia);
}

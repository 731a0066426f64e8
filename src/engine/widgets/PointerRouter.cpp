#include "engine/widgets/PointerRouter.h"

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/input/Input.h"
#include "engine/widgets/FindHandler.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/HitTest.h"
#include "engine/widgets/ScrollViewPageDragger.h"

#include <map>

namespace {
struct Press {
    PointerEvent event;
    Ref<Node> pressed; // its handlers wait for the release
    Ref<Node> dragged; // its handlers follow the finger
};

std::map<int, Press> presses;

struct Click {
    Ref<Node> node;
    Vec2 screen;
    float time = -1;
} lastClick;

PointerHandler* AsHandler(Component& component)
{
    return dynamic_cast<PointerHandler*>(&component);
}

Node* FindPressHandler(Node* from)
{
    return FindHandler(from, [](const PointerHandler& handler) { return handler.WantsPress(); });
}

using Call = void (PointerHandler::*)(const PointerEvent&);

// Calls the handlers of a node. A call may destroy the node or change its components.
template <class Hears>
void TellThose(const Ref<Node>& node, Call call, const PointerEvent& event, const Hears& hears)
{
    for (std::size_t i = 0; node && i < node->Components().size(); ++i) {
        Component& component = *node->Components()[i];
        if (PointerHandler* handler = AsHandler(component); handler && hears(component))
            Guarded("A touch", [&] { (handler->*call)(event); });
    }
}

void Tell(Ref<Node> node, Call call, const PointerEvent& event)
{
    TellThose(node, call, event, [](const Component& component) { return component.IsActiveAndEnabled(); });
}

// The end of a press or drag is also told to those hidden meanwhile: a button that is held must let go.
void TellEnd(Ref<Node> node, Call call, const PointerEvent& event)
{
    TellThose(node, call, event, [](const Component&) { return true; });
}

// Asks everyone at and above the touched picture.
bool IsCaught(const PointerEvent& event)
{
    bool isCaught = false;
    for (Node* node = event.target; node; node = node->Parent())
        for (const auto& component : node->Components())
            if (component->IsActiveAndEnabled())
                if (PointerHandler* handler = AsHandler(*component))
                    isCaught |= handler->CatchesFinger();
    return isCaught;
}

void MoveTo(PointerEvent& event, Vec2 screen)
{
    event.delta = screen - event.screen;
    event.screen = screen;
}

void TryToBeginDrag(Press& press)
{
    press.dragged
        = ScrollViewPageDragger::FindView(press.event.target, press.event.screen - press.event.start);
    if (!press.dragged)
        return;
    press.event.dragged = true;
    if (press.pressed != press.dragged)
        TellEnd(std::exchange(press.pressed, nullptr), &PointerHandler::OnPointerUp, press.event);
    Tell(press.dragged, &PointerHandler::OnBeginDrag, press.event);
}

// The second tap of a double tap is meant for what took the first, and not for what has come up there meanwhile.
bool IsMeant(const Press& press)
{
    constexpr float SlowestDoubleTap = 0.5f;
    const float pause = Clock::GameTime() - lastClick.time;
    const bool isSecond = pause >= 0 && pause < SlowestDoubleTap
        && (press.event.screen - lastClick.screen).Length() < 2 * Input::TapRange();
    return !isSecond || press.pressed == lastClick.node;
}

// Takes the finger out of the list first, so that whatever a handler does, it ends once.
void End(int finger, Vec2 screen, bool mayClick)
{
    auto found = presses.find(finger);
    if (found == presses.end())
        return;
    Press press = std::move(found->second);
    presses.erase(found);
    MoveTo(press.event, screen);

    TellEnd(press.dragged, &PointerHandler::OnEndDrag, press.event);
    // Before looking what is under the finger: a button is back at its full size then.
    TellEnd(press.pressed, &PointerHandler::OnPointerUp, press.event);
    if (!mayClick || press.event.dragged || !press.pressed)
        return;
    Graphic* under = TouchedGraphic(screen);
    if (!under || FindPressHandler(&under->GetNode()) != press.pressed || !IsMeant(press))
        return;
    lastClick = { press.pressed, screen, Clock::GameTime() };
    Tell(press.pressed, &PointerHandler::OnPointerClick, press.event);
}
}

bool PointerRouter::Down(int finger, Vec2 screen)
{
    Cancel(finger);
    Graphic* touched = TouchedGraphic(screen);
    if (!touched)
        return false;
    Press press;
    press.event = { .finger = finger, .screen = screen, .start = screen, .target = &touched->GetNode() };
    if (!IsCaught(press.event))
        press.pressed = FindPressHandler(press.event.target);
    presses[finger] = press;
    Tell(press.pressed, &PointerHandler::OnPointerDown, press.event);
    return true;
}

void PointerRouter::Move(int finger, Vec2 screen)
{
    auto found = presses.find(finger);
    if (found == presses.end())
        return;
    Press& press = found->second;
    MoveTo(press.event, screen);
    if (!press.event.dragged)
        TryToBeginDrag(press);
    if (press.event.dragged)
        Tell(press.dragged, &PointerHandler::OnDrag, press.event);
}

void PointerRouter::Up(int finger, Vec2 screen)
{
    End(finger, screen, true);
}

void PointerRouter::Cancel(int finger)
{
    if (auto found = presses.find(finger); found != presses.end())
        End(finger, found->second.event.screen, false);
}

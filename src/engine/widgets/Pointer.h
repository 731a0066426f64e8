#pragma once

#include "engine/core/Math.h"
#include "engine/core/Object.h"

class Node;

// A finger or the mouse on the screen.
struct PointerEvent {
    int finger = 0;
    Vec2 screen; // pixels from the lower left corner
    Vec2 delta; // since the last event of this finger
    Vec2 start; // where it came down
    Ref<Node> target; // the top-most picture that it came down on
    bool dragged = false; // a drag has begun, so there will be no click
};

// What a widget may hear of fingers. A component derives from it in addition to Component. The nearest node
// at or above the touched picture whose handlers want the touch gets it, with all of them; a scroll view
// above it may take over the drag, and then the press ends without a click.
class PointerHandler {
public:
    virtual ~PointerHandler() = default;
    virtual bool WantsPress() const { return false; } // down, up and click
    // Asked with the way the finger has gone, along one axis: what it can't follow is left to those further
    // up.
    virtual bool WantsDrag(Vec2 way) const { return false; }
    // A finger has come down here or below. With true it presses nothing: a list in motion stops and swallows
    // it.
    virtual bool CatchesFinger() { return false; }
    virtual void OnPointerDown(const PointerEvent& event) { }
    virtual void OnPointerUp(const PointerEvent& event) { } // also when released elsewhere
    virtual void OnPointerClick(const PointerEvent& event) { }
    virtual void OnBeginDrag(const PointerEvent& event) { }
    virtual void OnDrag(const PointerEvent& event) { }
    virtual void OnEndDrag(const PointerEvent& event) { }
};

#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"

#include <string>

// What a finger does, for those who listen to the whole screen, such as the boards. Widgets hear of it on
// their own (engine/widgets/Pointer.h).
struct Touch {
    int finger = 0;
    Vec2 position; // pixels from the lower left corner
    Vec2 delta;
    bool overUI = false; // decided once, when the touch starts
};

namespace Gestures {
Event<const Touch&>& TouchStart();
Event<const Touch&>& Swipe(); // every move once the finger has left the spot
Event<const Touch&>& TouchUp();
Event<const Touch&>& Tap(); // released without having left the spot
}

enum class Key { Back = 27, Tab = 9 };

namespace Input {
// How far a finger may slip from its spot, in pixels, before it is no tap but a drag.
float TapRange();
// The longest stretch of game time since then in which no touch began.
float LongestPauseSince(float gameTime);
bool WentDown(Key key); // in this frame
// The text typed since the last frame; Backspace is '\b', return is '\n'.
const std::string& TypedText();
void ShowKeyboard(bool shown);

// What the window hands in, or a tool in its place. It is delivered at the start of the next frame.
void FingerDown(int finger, Vec2 screen);
void FingerMove(int finger, Vec2 screen);
void FingerUp(int finger, Vec2 screen);
void CancelFingers(); // the phone took the screen away
void PressKey(Key key);
void TypeText(std::string_view utf8);

void RunFrame(); // delivers it
}

#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"

// The phone's screen. A desktop window only shows it scaled; everything that speaks of pixels means these.
namespace Screen {
int Width();
int Height();
// The part that no notch or rounded corner covers, in pixels from the lower left corner.
Rect SafeArea();
void SetSize(int width, int height);
void SetSafeArea(const Rect& area);
// After the size or the safe area has changed.
Event<>& Changed();
}

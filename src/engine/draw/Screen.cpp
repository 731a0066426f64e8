/*
 * Keeps the screen's size and safe area, and raises one event after either has really changed.
 */
#include "engine/draw/Screen.h"

#include "engine/core/Log.h"

namespace Screen {
namespace {
int width = 1080;
int height = 2400;
Rect safeArea { 0, 0, 1080, 2400 };
}

int Width()
{
    return width;
}
int Height()
{
    return height;
}
Rect SafeArea()
{
    return safeArea;
}

void SetSize(int newWidth, int newHeight)
{
    if (newWidth <= 0 || newHeight <= 0)
        return Log::Error("A screen of {} × {} pixels is none", newWidth, newHeight);
    if (newWidth == width && newHeight == height)
        return;
    width = newWidth;
    height = newHeight;
    // A new size resets the safe area, so SetSafeArea has to follow SetSize.
    safeArea = { 0, 0, static_cast<float>(width), static_cast<float>(height) };
    Changed()();
}

void SetSafeArea(const Rect& area)
{
    if (area == safeArea)
        return;
    safeArea = area;
    Changed()();
}

Event<>& Changed()
{
    // Made on first use, so it exists however early someone asks.
    static Event<> event;
    return event;
}
}

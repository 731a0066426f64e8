#pragma once

#include "board/Position.h"
#include "engine/core/Math.h"

#include <functional>
#include <optional>
#include <random>

class UIWindow;

// Plays by chance, with fingers and keys alone: it presses buttons, drags items, also onto their like, and
// now and then does something that makes no sense at all.
class Monkey {
public:
    Monkey(unsigned seed, std::function<void(double seconds)> playOn)
        : chance(seed)
        , play(std::move(playOn))
    {
    }

    void DoSomething();

private:
    static const UIWindow* TopWindow();
    void TapButton();
    void Merge();
    void UseBag();
    void TapCell();
    void DragAnything();
    void UseTwoFingers();

    void Tap(Vec2 place);
    void Drag(Vec2 from, Vec2 to);
    Vec2 AnyPlace();
    Vec2 PlaceOf(Position cell) const;
    static Vec2 OnScreen(Vec3 widget);
    int Below(int end) { return static_cast<int>(chance() % static_cast<unsigned>(end)); }

    std::mt19937 chance;
    std::function<void(double)> play;
};

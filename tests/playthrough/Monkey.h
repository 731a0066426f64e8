#pragma once

#include "engine/core/Math.h"
#include "merging/Position.h"

#include <functional>
#include <optional>
#include <random>
#include <string>
#include <vector>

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

    // Tries the back key and each button, patiently.
    bool CanLeave(const UIWindow& window);

    void Tap(Vec2 place);
    void Drag(Vec2 from, Vec2 to);
    static Vec2 PlaceOf(Position cell);
    static Vec2 OnScreen(Vec3 widget);

    // Where it neither touches nor drops anything.
    std::function<bool(Vec2)> avoids = [](Vec2) { return false; };

private:
    static const UIWindow* TopWindow();
    static std::vector<Vec2> PlacesOfButtons();
    void TapButton();
    void Merge();
    void UseBag();
    void TapCell();
    void DragAnything();
    void UseTwoFingers();

    Vec2 AnyPlace();
    int Below(int end) { return static_cast<int>(chance() % static_cast<unsigned>(end)); }

    std::mt19937 chance;
    std::function<void(double)> play;
};

// Lets a sensible player reach a level. The game that starts next with this save goes on from there.
void ReachLevel(int level, const std::string& contentFolder, const std::string& save);

#pragma once

#include "engine/core/Action.h"

class Text;

// Numbers that run up or down to their value.
class NumberEffect {
public:
    NumberEffect() = delete;

    static void DONumber(Text* text, float target, float seconds, Action onComplete = nullptr);
    static void OnUpdate() { } // every frame
};

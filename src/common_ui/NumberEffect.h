#pragma once

#include "engine/core/Action.h"

#include <string>
#include <string_view>

class Text;

// Numbers that run up or down to their value: one at a time for each text. They have separators: "1,240".
class NumberEffect {
public:
    NumberEffect() = delete;

    // From the number that the text shows now. What ran for the text before ends without its callback; for 0
    // seconds there is no callback either.
    static void DONumber(Text* text, double target, float seconds, Action onComplete = nullptr);
    static void OnUpdate(); // every frame

    static std::string ToText(double number);
    static double FromText(std::string_view text); // 0 for what is no number
};

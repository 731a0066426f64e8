#pragma once

#include "engine/core/Clock.h"
#include "ui/UIPopUp.h"

class Text;

// The way to the hats: tells what a play costs today, what the odds are, and begins it.
class UIHatLotteryEntry final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;

    void Buy();
    static void Play(int price);

    Ref<Text> time;
    Ticks day = 0; // whose price it shows; it closes when that is over
};

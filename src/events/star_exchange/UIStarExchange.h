#pragma once

#include "framework/tools/EverySecond.h"
#include "ui/UIPopUp.h"

class Text;

// The star market: plus and minus, which go on while they are held, say how many diamonds the player buys.
class UIStarExchange final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnPreHide() override;
    void OnUpdate() override;

    void RefreshView(bool animate) const;
    void Tip(float degrees) const; // the scales
    void OnExchange();

    void StartAddLongPress();
    void StartReduceLongPress();
    void StopAddLongPress();
    void StopReduceLongPress();
    void StopLongPress();
    void StartLongPress(int newDirection);
    int GetCurCost() const; // diamonds for each step of a hold: more and more
    void ChangeCount(int by);

    Ref<Text> starCount, diamondCount, timeText;
    EverySecond second;
    Ref<Button> exchangeBtn;
    int count = 0; // diamonds
    int direction = 0; // 1 while plus is held, -1 while minus is
    float m_time = 0; // of the last step
    int m_timeCount = 0; // steps after the first one
};

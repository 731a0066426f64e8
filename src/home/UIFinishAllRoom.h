#pragma once

#include "ui/UIPopUp.h"

class Text;

// The end of the last room. The first time, it can't be left for some seconds.
class UIFinishAllRoom final : public UIPopUp {
public:
    static void ComeLate(); // when the game was left just before it

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnUpdate() override;
    void OnBackKey() override;

    void SetCanQuit(bool can);

    Ref<Node> btnGo, gray;
    Ref<Text> countDown;
    bool canQuit = true;
    float endTime = 0; // of the countdown; 0: it has not begun
};

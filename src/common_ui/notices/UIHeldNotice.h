#pragma once

#include "ui/UIPopUp.h"

class Image;
class Text;

// News that is to be read: its button, which is the whole panel, waits three seconds.
class UIHeldNotice : public UIPopUp {
protected:
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnUpdate() override;

private:
    void SetHeld(bool isHeld);

    Ref<Image> button;
    Ref<Text> textBtn, countDown;
    Ref<Node> countObj;
    float lockTime = 0;
    bool locked = false;
};

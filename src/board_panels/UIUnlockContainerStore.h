#pragma once

#include "ui/UIPopUp.h"

// Shows that the store of retired producers has opened, while the tutorial tells about it.
class UIUnlockContainerStore final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnPreHide() override;

    Ref<Node> effect;
};

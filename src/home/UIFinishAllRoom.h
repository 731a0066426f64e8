#pragma once

#include "ui/UIPopUp.h"

// The end of the last room. The first time, it can't be left for some seconds.
class UIFinishAllRoom final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnUpdate() override;
    void OnBackKey() override;
};

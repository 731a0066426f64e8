#pragma once

#include "framework/Adaptation.h"

// The boards' camera: a board fills the width of every phone.
class AdaptationGameCamera final : public AdaptationBase {
public:
    void OnEnable() override { OnScreenChange(); }

protected:
    void OnScreenChange() override;
};

#pragma once

#include "framework/QVSetting.h"

// How endless orders grow with the player.
struct NewInfiniteTaskSettingData : QVSetting {
    static inline std::shared_ptr<NewInfiniteTaskSettingData> Instance;

    // How much more is asked for now.
    float GetDifficultTime() const { return 1; }

    JSON_NO_FIELDS(NewInfiniteTaskSettingData)
};

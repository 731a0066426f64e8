#pragma once

#include "framework/QVSetting.h"

// Switches for developers; all off in releases.
struct DebugSwitch : QVSetting {
    static inline std::shared_ptr<DebugSwitch> Instance;

    bool TestRepeatBubble = false; // logs how often bubbles drop
    bool OpenBubbleTest = false; // every merge drops all that it can
    bool DebugDecoRoom = false; // the newest room has all but one of its pieces

    JSON_FIELDS_DERIVED(DebugSwitch, QVSetting, TestRepeatBubble, OpenBubbleTest, DebugDecoRoom)
};

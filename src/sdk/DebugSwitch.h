#pragma once

#include "engine/scene/Component.h"

// Switches for developers, on the start scene; all off in releases.
class DebugSwitch final : public Component {
public:
    static inline Ref<DebugSwitch> Instance; // the first one

    bool TestRepeatBubble = false; // logs how often bubbles drop
    bool OpenBubbleTest = false; // every merge drops all that it can
    bool DebugDecoRoom = false; // the newest room has all but one of its pieces
    bool ShowThinkAnalyticsLog = false; // logs what game analytics hear

    void OnCreate() override;
    void Describe(Fields& field) override;
};

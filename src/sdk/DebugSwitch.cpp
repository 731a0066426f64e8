/*
 * Lists the switches by name for the scene, and keeps the first one created as the shared
 * Instance.
 */
#include "sdk/DebugSwitch.h"

#include "engine/scene/Fields.h"

void DebugSwitch::OnCreate()
{
    if (!Instance)
        Instance = this;
}

void DebugSwitch::Describe(Fields& field)
{
    field("TestRepeatBubble", TestRepeatBubble);
    field("OpenBubbleTest", OpenBubbleTest);
    field("DebugDecoRoom", DebugDecoRoom);
    field("ShowThinkAnalyticsLog", ShowThinkAnalyticsLog);
}

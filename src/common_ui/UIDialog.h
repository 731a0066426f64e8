#pragma once

#include "engine/core/Action.h"
#include "shell/settings/DialogSettingData.h"

// The window in which the characters talk.
class UIDialog {
public:
    UIDialog() = delete;

    // Shows one dialogue of a group, line by line. `onComplete` runs when it has been read to its end.
    static void ShowDialog(const DialogSettingData::DialogGroup* group, int index, Action onComplete);
    // All lines at once, for reading it again.
    static void ShowWholeDialog(const DialogSettingData::DialogGroup& group, int index);
};

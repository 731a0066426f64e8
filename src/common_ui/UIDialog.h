#pragma once

#include "shell/DialogSettingData.h"
#include "ui/UIPopUp.h"

// The window in which the characters talk: a line for each tap, and at the end of a finished room its
// picture.
class UIDialog final : public UIPopUp {
public:
    // Shows one dialogue of a group, after those before it. `onComplete` runs once the window has gone,
    // however it was closed; never when there is no such dialogue.
    static void ShowDialog(const DialogSettingData::DialogGroup* group, int index, Action onComplete);
    // All lines at once, for reading it again.
    static void ShowWholeDialog(const DialogSettingData::DialogGroup& group, int index);
};

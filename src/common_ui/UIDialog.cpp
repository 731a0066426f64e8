#include "common_ui/UIDialog.h"

#include "common_ui/PlannedWindow.h"

void UIDialog::ShowDialog(const DialogSettingData::DialogGroup*, int, Action)
{
    SkipPlannedWindow("UIDialog");
}

void UIDialog::ShowWholeDialog(const DialogSettingData::DialogGroup&, int)
{
    SkipPlannedWindow("UIDialog");
}

/*
 * Makes the button GetBtn do the same as the back key.
 */
#include "economy_windows/UIUpgradeGift.h"

void UIUpgradeGift::OnCreate()
{
    AddClickEvent("GetBtn", [this] { OnBackKey(); });
}

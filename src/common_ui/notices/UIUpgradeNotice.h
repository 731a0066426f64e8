#pragma once

#include "common_ui/notices/UIHeldNotice.h"

// Tells once a day that there is a newer version of the game, and leads to the store.
class UIUpgradeNotice final : public UIHeldNotice {
public:
    static bool ShowNotice(); // in a quiet moment; false when there is none to tell of

private:
    void OnPreShow() override;
    void OnBackKey() override;
};

#pragma once

#include "common_ui/notices/UIHeldNotice.h"
#include "common_ui/notices/UINoticeData.h"

// News that the game's makers have put into the remote configuration, in the player's language.
class UINotice final : public UIHeldNotice {
public:
    static void ShowNotice(); // in a quiet moment, if there is one for him

private:
    void OnBackKey() override;
    void SetData(const UINoticeData& notice);

    UINoticeData data;
};

#pragma once

#include "board/MergeRewards.h"
#include "common_ui/notices/UINoticeData.h"
#include "ui/UIPopUp.h"

// News with presents in it, which the player gets when he closes it: once for each save.
class UIMail final : public UIPopUp {
public:
    struct UIMailData : UINoticeData {
        MergeRewards rewards;

        JSON_FIELDS_DERIVED(UIMailData, UINoticeData, rewards)
    };

    static void ShowOnce(const UIMailData& notice);

private:
    void OnPreShow() override;
    void OnBackKey() override;

    UIMailData config;
};

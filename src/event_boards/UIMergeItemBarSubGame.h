#pragma once

#include "board_panels/UIItemBar.h"

// The item bar under the board of a sub game. Nothing is sold there.
class UIMergeItemBarSubGame final : public UIItemBar {
    void OnPreShow() override;
    MergeBoard* FindBoard() const override;
    int GetBuyBubblePrice(int group, int level) const override;
    bool IsBubbleForAds(int group) const override;
    std::string SkipCdPoint() const override;
    TipOffer ChooseTip(BtnType type) const override;
    bool WouldHideItems() const; // the bubble at the selected cell
};

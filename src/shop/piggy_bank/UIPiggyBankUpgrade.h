#pragma once

#include "ui/UIPopUp.h"

// After the purchase of a piggy bank: it is broken open, the diamonds are taken, and the next one comes.
class UIPiggyBankUpgrade final : public UIPopUp {
    void OnPreShow() override;
    void OnBackKey() override;

    void ShowPig(int level);
    void Break();
    void TakeDiamonds();
    void ShowNewPig();

    int clickCount = 0;
    int oldLevel = 0;
};

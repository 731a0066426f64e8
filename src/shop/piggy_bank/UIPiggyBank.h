#pragma once

#include "shop/piggy_bank/PiggyBankOffer.h"

// Shows how full the piggy bank is, and sells it at its top level.
class UIPiggyBank final : public PiggyBankOffer {
    void OnCreate() override;
    void OnPreShow() override;

    void ShowContents() const;
    void ShowButtons() const;
    void ShowNewDiamonds() const;
};

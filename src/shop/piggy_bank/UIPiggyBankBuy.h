#pragma once

#include "shop/piggy_bank/PiggyBankOffer.h"

// Sells the piggy bank below its top level, and shows the next one.
class UIPiggyBankBuy final : public PiggyBankOffer {
    void OnPreShow() override;
    std::string_view AbandonKey() const override;
};

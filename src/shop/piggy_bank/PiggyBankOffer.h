#pragma once

#include "ui/UIPopUp.h"

// Base of the windows that sell the piggy bank. When its time is over, this is the last chance, and the
// player is asked before he lets it go.
class PiggyBankOffer : public UIPopUp {
protected:
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
    void OnBackKey() override;

    virtual std::string_view AbandonKey() const { return "PiggyBankWillEmpty"; } // what will happen then

private:
    void ShowPrice() const;
};

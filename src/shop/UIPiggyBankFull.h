#pragma once

#include "ui/UIPopUp.h"

// Tells that the piggy bank is full, and leads to its window.
class UIPiggyBankFull final : public UIPopUp {
public:
    // Runs once that window has closed, too.
    void SetNextWindowHideOver(Action callback) { nextWindowHideOver = std::move(callback); }

private:
    Action nextWindowHideOver;
};

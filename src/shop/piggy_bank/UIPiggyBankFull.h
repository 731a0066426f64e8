#pragma once

#include "ui/UIPopUp.h"

// Tells that the piggy bank is full, and leads to its window.
class UIPiggyBankFull final : public UIPopUp {
public:
    // Runs once that window has closed, too, or when something else has taken its place.
    void SetNextWindowHideOver(Action callback) { nextWindowHideOver = std::move(callback); }

private:
    void OnPreShow() override;
    void OnShowOver() override;
    void OnHideOver() override;
    void OnDestroy() override;
    void OnBackKey() override;

    Action nextWindowHideOver;
};

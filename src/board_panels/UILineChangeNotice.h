#pragma once

#include "ui/UIPopUp.h"

// Tells players of an earlier version, once, that the item chains have changed, with some diamonds for it.
class UILineChangeNotice final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override;
};

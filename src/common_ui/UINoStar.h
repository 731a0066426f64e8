#pragma once

#include "ui/UIPopUp.h"

// Tells a player who has too few stars where there are more: on the board.
class UINoStar final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
};

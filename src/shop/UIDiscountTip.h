#pragma once

#include "ui/UIPopUp.h"

// Tells the player that everything is cheaper for him just now.
class UIDiscountTip final : public UIPopUp { };

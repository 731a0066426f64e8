#pragma once

#include "ui/UIPopUp.h"

// Sells diamonds and energy.
class UIEnergyGift final : public UIPopUp { };

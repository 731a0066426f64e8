#pragma once

#include "ui/UIPopUp.h"

// Sells the piggy bank below its top level, and shows the next one.
class UIPiggyBankBuy final : public UIPopUp { };

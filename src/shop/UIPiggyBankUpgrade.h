#pragma once

#include "ui/UIPopUp.h"

// After the purchase of a piggy bank: it is broken open, the diamonds are taken, and the next one comes.
class UIPiggyBankUpgrade final : public UIPopUp { };

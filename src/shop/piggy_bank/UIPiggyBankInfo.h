#pragma once

#include "ui/UIPopUp.h"

// Explains the piggy bank.
class UIPiggyBankInfo final : public UIPopUp { };

#pragma once

#include "ui/UIPopUp.h"

// Shows how full the piggy bank is, and sells it at its top level.
class UIPiggyBank final : public UIPopUp { };

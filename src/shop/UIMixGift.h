#pragma once

#include "ui/UIPopUp.h"

// The weekday gift with a bit of everything.
class UIMixGift final : public UIPopUp { };

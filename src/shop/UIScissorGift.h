#pragma once

#include "ui/UIPopUp.h"

// The weekday gift of scissors.
class UIScissorGift final : public UIPopUp { };

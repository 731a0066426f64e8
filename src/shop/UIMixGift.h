#pragma once

#include "shop/UIWeeklyGift.h"

// The weekday gift that has a bit of everything.
class UIMixGift final : public UIWeeklyGift { };

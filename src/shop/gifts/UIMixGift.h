#pragma once

#include "shop/gifts/UIWeeklyGift.h"

// The weekday gift that has a bit of everything.
class UIMixGift final : public UIWeeklyGift { };

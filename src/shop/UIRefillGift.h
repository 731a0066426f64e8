#pragma once

#include "shop/UIWeeklyGift.h"

// The weekday gift that refills producers.
class UIRefillGift final : public UIWeeklyGift { };

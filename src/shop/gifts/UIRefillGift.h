#pragma once

#include "shop/gifts/UIWeeklyGift.h"

// The weekday gift that refills producers.
class UIRefillGift final : public UIWeeklyGift { };

#pragma once

#include "ui/UIPopUp.h"

// The weekday gift that refills producers.
class UIRefillGift final : public UIPopUp { };

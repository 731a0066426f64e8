#pragma once

#include "ui/UIPopUp.h"

// The starter gift, outside the shop.
class UIStarterGift final : public UIPopUp { };

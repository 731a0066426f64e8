#pragma once

#include "ui/UIPopUp.h"

// The rules of the race; a tap anywhere closes it.
class UIMergeRaceHelp final : public UIPopUp { };

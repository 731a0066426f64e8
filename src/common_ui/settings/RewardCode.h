#pragma once

#include "cloud/GameInfo.h"

// Gives the player what a code stands for, and shows it.
void GiveCodeReward(const CloudReward& reward);

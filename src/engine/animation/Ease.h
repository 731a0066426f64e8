#pragma once

#include "engine/animation/Tween.h"

// The share of the way gone after a share of the time, both from 0 to 1.
float Eased(Ease ease, float share);

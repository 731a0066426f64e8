#pragma once

#include "engine/animation/Curve.h"

#include <string>

// A curve written as a row of "time:value", with soft turns between them; straight after the word "linear".
// Throws std::runtime_error when it is none.
Curve ReadCurve(const std::string& text);

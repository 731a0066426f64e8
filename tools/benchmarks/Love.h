#pragma once

// LÖVE 11 showing the busy screen, also without a window and without a graphics card.
namespace Love {
// Processor time. 0 when it is not installed or does not run.
double SecondsForFrame();
}

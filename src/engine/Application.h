#pragma once

// The part of Application (engine/Engine.h) that only the engine itself uses.
namespace Application {
bool IsQuitting();
// Forgets that an earlier engine of this process was paused or quit.
void Start();
}

#pragma once

// Makes the engine's components known to templates. Call it once, at start.
void RegisterEngineComponents();

#pragma once

// Called once at start: the component types of the game itself.
void RegisterGameComponents();

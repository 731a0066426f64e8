#pragma once

// Called once at start: the component types of this library, and how a state gets its windows.
void RegisterUIComponents();

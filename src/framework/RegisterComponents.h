#pragma once

// Makes the framework's components known to templates. Call it once, at start.
void RegisterFrameworkComponents();

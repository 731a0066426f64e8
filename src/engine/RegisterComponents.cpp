#include "engine/RegisterComponents.h"

#include "engine/scene/Component.h"

// One line for each type, ordered by folder.
void RegisterEngineComponents() { }

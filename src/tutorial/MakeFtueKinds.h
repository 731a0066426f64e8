#pragma once

#include "engine/core/Json.h"
#include "tutorial/IFtueBehaviour.h"

#include <memory>

// From an element of the data, { "kind": "ShowDragFinger", … } with the kind's fields. They throw for a kind
// that there is none of.
std::unique_ptr<IFtueTrigger> MakeFtueTrigger(const Json& element);
std::unique_ptr<IFtueBehaviour> MakeFtueBehaviour(const Json& element); // null for a separator

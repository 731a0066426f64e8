#pragma once

#include "engine/scene/Node.h"
#include "engine/widgets/Pointer.h"

// The nearest node, from this one upwards, with an enabled handler that answers yes; null for none.
template <class Wants> Node* FindHandler(Node* from, const Wants& wants)
{
    for (Node* node = from; node; node = node->Parent())
        for (const auto& component : node->Components())
            if (component->IsActiveAndEnabled())
                if (const auto* handler = dynamic_cast<const PointerHandler*>(component.get());
                    handler && wants(*handler))
                    return node;
    return nullptr;
}

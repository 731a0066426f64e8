#pragma once

#include "engine/scene/Component.h"

// Shows one of two objects exactly while the other is hidden.
class MutualExclusionObject final : public Component {
public:
    void OnUpdate() override;
    void Describe(Fields& field) override;

private:
    Ref<Node> objectVariable, objectDependentVariable;
};

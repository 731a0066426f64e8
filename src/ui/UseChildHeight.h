#pragma once

#include "engine/scene/Component.h"

// Keeps its node as high as a child and `heightOffset`; the width stays.
class UseChildHeight final : public Component {
public:
    void OnLateUpdate() override;
    void Describe(Fields& field) override;

private:
    Ref<Node> child;
    float heightOffset = 0;
};

#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Component.h"

// On a part of a piece of furniture: what of the growing it joins in.
class GrowAnimSelector final : public Component {
public:
    void Play(float delay, Action onStart, Action onComplete);
    void Describe(Fields& field) override;

private:
    bool alpha = true, scale = true, position = true;
};

#pragma once

#include "engine/scene/Component.h"

// Has something of the player's language, and follows when he changes it.
class LocalizedComponent : public Component {
public:
    void OnCreate() override;
    void OnDestroy() override;

protected:
    virtual void Refresh() = 0;
};

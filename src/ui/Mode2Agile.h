#pragma once

#include "ui/BaseMode.h"

// Plays on a given object, which it shows first.
class Mode2Agile final : public BaseMode {
public:
    // Plays on another object after all: in the OnStart callback.
    Mode2Agile& ChangeTarget(Node* newTarget);

private:
    friend class AgileManager;
    UIAgileObject* GetAgile() override;

    Ref<Node> target;
};

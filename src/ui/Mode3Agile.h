#pragma once

#include "ui/BaseMode.h"

// Plays on a copy of an object, which is hidden meanwhile.
class Mode3Agile final : public BaseMode {
private:
    friend class AgileManager;
    UIAgileObject* GetAgile() override;
    void OnRelease() override;

    Ref<Node> target;
};

#pragma once

#include "framework/SingleInstance.h"

// What the cloud keeps of the player's purchases.
class CloudStore : public SingleInstance<CloudStore> {
public:
    CloudStore()
        : SingleInstance(KeepFirst {})
    {
    }
};

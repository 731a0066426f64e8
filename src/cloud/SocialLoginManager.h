#pragma once

#include "framework/SingleInstance.h"

// Signs the player in with an account that he has elsewhere.
class SocialLoginManager : public SingleInstance<SocialLoginManager> {
public:
    SocialLoginManager()
        : SingleInstance(KeepFirst {})
    {
    }

    void Update() { } // every frame

    bool HasLogined() const { return false; }
};

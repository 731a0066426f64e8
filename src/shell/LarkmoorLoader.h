#pragma once

#include "framework/AppLoader.h"

// The component of the start scene that starts the game.
class LarkmoorLoader final : public AppLoader {
public:
    void OnApplicationFocus(bool hasFocus) override;

protected:
    std::unique_ptr<App> CreateApp() override;
};

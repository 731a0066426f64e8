#pragma once

#include "engine/scene/Component.h"
#include "framework/App.h"

#include <memory>
#include <string>

// The component of the start scene that makes the application and hands it the engine's callbacks. The game
// derives its own and answers its application from CreateApp.
class AppLoader : public Component {
public:
    // --- Set in the start scene ---
    bool developPackage = false; // develop mode is then always on
    GameBundleManager::RemoteServerType bundleServerType = GameBundleManager::RemoteServerType::Release;
    bool debugLowDevice = false;
    bool disableGameObjectPoolFlag = false;
    std::string version;
    int buildVersionNum = 1;

    void OnCreate() override;
    void OnUpdate() override;
    void OnFixedUpdate() override;
    void OnLateUpdate() override;
    void OnApplicationPause(bool isPaused) override;
    void OnApplicationQuit() override;
    void Describe(Fields& field) override;

protected:
    virtual std::unique_ptr<App> CreateApp() { return nullptr; }

private:
    std::unique_ptr<App> app;
};

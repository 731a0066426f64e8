#pragma once

#include "framework/App.h"

#include <memory>
#include <vector>

class Button;
class GameManagers;
class UIWindow;

// The game as the framework sees it: its start, its frame, and what happens at a pause, at the end and on a
// new day.
class LarkmooreApp final : public App {
public:
    LarkmooreApp();
    ~LarkmooreApp() override;
    static LarkmooreApp* RealInstance() { return static_cast<LarkmooreApp*>(Instance()); }

    // Once the game's data has loaded: the settings, the windows and the cloud.
    void InitApp();

    // Put off until the home screen takes taps again: one each time that it does, the last one first.
    void AddUnExpectFlow(Action action) { unexpectedFlows.push_back(std::move(action)); }
    void ExecUpExceptFlow();

protected:
    void OnInit(AppLoader& loader) override;

    // --- In larkmoore_app/Lifecycle.cpp ---
    void OnUpdate() override;
    void OnPause(int pauseCount) override;
    void OnResume(int resumeCount) override;
    void OnQuit() override;
    void OnLoadFailed() override;
    void OnLoginDayChange(int daysSince) override;
    void OnConnectNet(NetState net, bool isFirst) override;
    void OnPing(NetState net, std::string_view pingTag, float pingDuration) override;

private:
    static void StartSdk(AppLoader& loader);
    static void StartProject();
    static Routine StartGame();
    static Routine InitGameBundleManager();

    void LeaveTrial() const; // of newer content

    // --- In larkmoore_app/Windows.cpp ---
    static void InitWindows();
    static void OnWindowStateChange(const UIWindow& window);

    std::unique_ptr<GameManagers> managers;
    bool hasLoadFailed = false; // which speaks against newer content
    bool isReady = false; // before its settings and windows are there, the game has nothing to run or to save
    std::vector<Action> unexpectedFlows;
};

// What the game does when windows come and go, and which touches they get.

#include "common_ui/LarkmoorAudioController.h"
#include "common_ui/WindowSurroundings.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "framework/GameAudioManager.h"
#include "framework/State.h"
#include "shell/LarkmooreApp.h"
#include "tutorial/FtueManager.h"
#include "ui/UIWindowManager.h"

namespace {
bool IsStateComplete(const UIWindow&)
{
    const State* state = App::Instance()->CurentState();
    return state && state->IsComplete();
}

// Messages and lessons have to be answered, not left.
bool CanGoBack(const UIWindow& window)
{
    return IsStateComplete(window) && !WindowSurroundings::AwaitsAnswer() && !FtueManager::IsRunning();
}

// A lesson that is about to begin must find everything as it is.
bool CanClick(const UIWindow& window)
{
    return (window.Name() == "UIFtue" || !FtueManager::HasCharge()) && !WindowSurroundings::Surprises(window);
}
}

void LarkmooreApp::InitWindows()
{
    UIWindowManager& windows = *UIWindowManager::Instance();
    windows.InitLayer(Scene::Find("UI"));
    windows.SetCamera(Scene::Find("UICamera")->Get<Camera>());
    windows.OnWindowStateChange.Add(OnWindowStateChange);
    windows.OnWindowStateValidate = IsStateComplete;
    windows.OnValidateWindowBackKey = CanGoBack;
    windows.OnClickValidate = CanClick;
    windows.OnWindowButtonBeforeClick.Add(
        [](UIWindow&, Button&) { GameAudioManager::PlaySound(LarkmoorAudioController::DefaultClickSound); });
}

void LarkmooreApp::OnWindowStateChange(const UIWindow& window)
{
    if (window.State() == UIWindowState::Showing)
        WindowSurroundings::OnShowing(window);
    else if (window.State() == UIWindowState::Hiding)
        WindowSurroundings::OnHiding(window);
    if (window.Name() == LarkmoorAudioController::StoryWindow)
        GameAudioManager::AutoPlayMusic();
}

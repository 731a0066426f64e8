// What the game does when windows come and go, and which touches they get.

#include "common_ui/FtueManager.h"
#include "common_ui/LarkmoorAudioController.h"
#include "common_ui/UIMask.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "events/HotAirBalloonManager.h"
#include "framework/GameAudioManager.h"
#include "framework/State.h"
#include "shell/FingerManager.h"
#include "shell/LarkmooreApp.h"
#include "ui/UIWindowAnimation.h"
#include "ui/UIWindowManager.h"

#include <algorithm>
#include <initializer_list>

namespace {
using Names = std::initializer_list<std::string_view>;

bool IsOneOf(const UIWindow& window, Names names)
{
    return std::ranges::count(names, window.Name()) > 0;
}

bool IsShown(std::string_view windowName)
{
    const UIWindow* window = UIWindowManager::Instance()->TryGetWindow(windowName);
    return window && window->Activite();
}

bool IsStateComplete(const UIWindow&)
{
    const State* state = App::Instance()->CurentState();
    return state && state->IsComplete();
}

// Messages and lessons have to be answered, not left.
bool CanGoBack(const UIWindow& window)
{
    return IsStateComplete(window) && !IsShown("UIMessageBox") && !IsShown("UIWaitting")
        && !IsShown("UIFtue");
}

// A lesson that is about to begin must find everything as it is.
bool CanClick(const UIWindow& window)
{
    return window.Name() == "UIFtue" || !FtueManager::IsWaiting();
}

constexpr Names KeepMask { "UIGameTips", "UINewItem", "UINewContainer", "UINewContainerFirst", "UIWaitting",
    "UIMessageBox", "UILoading" };

void OnShowing(const UIWindow& window)
{
    if (window.GetLayerType() == LayerType::PopUp && !IsOneOf(window, KeepMask))
        UIMask::NeedActive(!IsOneOf(window, { "UIBuild", "UIFtue" }));
    if (IsOneOf(window, { "UIGameTips", "UIMessageBox" }))
        return;
    if (auto* fingers = FingerManager::Instance())
        fingers->HideAllFinger();
    if (auto* balloons = HotAirBalloonManager::Instance())
        balloons->HideBalloon();
}

void OnHiding(const UIWindow& window)
{
    auto* balloons = HotAirBalloonManager::Instance();
    if (balloons
        && !IsOneOf(window,
            { "UIMergeMenu", "UIMergeItemBar", "UIMergeTask", "UIGameTips", "UINewItem", "UIMessageBox" }))
        balloons->RebackBalloon();
    if (!IsOneOf(window, KeepMask))
        UIMask::NeedActive(false);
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
        OnShowing(window);
    else if (window.State() == UIWindowState::Hiding)
        OnHiding(window);
}

/*
 * Takes a window through its life: bound to a node, shown, hidden, destroyed. Show and Hide set
 * the state, run a hook and start an animation; its end comes back through OnPlayOver, which picks
 * EndShow, EndHide or OnIdleOver by the state at that moment. Bind has to run first, since it
 * finds the animation and hangs OnPlayOver on it. Hooks and callbacks run inside Guard and may
 * change the state themselves, so StartShow, StartHide and EndHide look at it again afterwards.
 */
#include "ui/UIWindow.h"

#include "engine/core/Clock.h"
#include "engine/draw/Camera.h"
#include "framework/GameDebug.h"
#include "framework/TypeName.h"
#include "framework/VariantAtlasUtils.h"
#include "framework/tools/EnumName.h"
#include "ui/UIWindowAnimation.h"
#include "ui/UIWindowManager.h"

#include <stdexcept>
#include <utility>

namespace {
// One hook that fails does not keep the window from going on.
template <class Work> void Guard(const std::string& name, const Work& work)
{
    // What does not derive from std::exception passes through to the caller.
    try {
        work();
    } catch (const std::exception& e) {
        GameDebug::LogError("UIWindowManager", name + e.what());
    }
}
}

UIWindow::~UIWindow()
{
    // The callback set in Bind holds a bare this, and its component sits on the node, which may
    // outlast the window.
    if (animation)
        animation->OnWindowPlayOver = nullptr;
}

std::string UIWindow::GetUIName() const
{
    return TypeName(typeid(*this));
}

LayerType UIWindow::GetLayerType() const
{
    return animation->GetLayerType();
}

bool UIWindow::IsTestMode() const
{
    return animation && animation->IsTestMode();
}

float UIWindow::ActiveDuration() const
{
    // Both times are taken when an animation is over: fully shown at 10 and fully hidden at 14
    // gives 4, the hide animation included.
    return (Activite() ? Clock::GameTime() : endActiveTime) - startActiveTime;
}

void UIWindow::Bind(Node* object, std::string windowName, Camera* camera)
{
    uiCamera = camera;
    transform = object;
    name = std::move(windowName);
    animation = object->Get<UIWindowAnimation>();
    if (!animation)
        throw std::runtime_error("Please Add script UIWindowAnimation!");

    const UIWindowManager& manager = *UIWindowManager::Instance();
    object->SetParentKeepingLocal(
        GetLayerType() == LayerType::Normal ? manager.LayerNormal() : manager.LayerPopUp());
    object->SetActive(false);
    VariantAtlasUtils::ReloadAtlasSprites(object);
    OnCreate();
    AfterCreate();
    animation->BindWindow();
    animation->OnWindowPlayOver = [this] { OnPlayOver(); };
    LockEvent();
}

void UIWindow::SetOnPreShow(Action callback)
{
    if (std::exchange(onPreShow, std::move(callback)))
        GameDebug::LogError(
            "UIWindowManager", "{}SetOnPreShow add more than one times, only the last one available", name);
}

void UIWindow::SetOnHideOver(Action callback)
{
    if (std::exchange(onHideOver, std::move(callback)))
        GameDebug::LogError(
            "UIWindowManager", "{}SetOnHideOver add more than one times, only the last one available", name);
}

// --- Showing ---

void UIWindow::Show(bool withAnim)
{
    if (Activite() || state == UIWindowState::Destory)
        return;
    // A hook may lead others to let go of the window, so it holds on to itself until the call is
    // over.
    const auto keepAlive = shared_from_this();
    Guard(name, [&] { StartShow(withAnim); });
}

void UIWindow::StartShow(bool withAnim)
{
    transform->SetAsLastSibling();
    if (state == UIWindowState::Hiding)
        CutShort();
    state = UIWindowState::Showing;
    Guard(name, [this] { OnPreShow(); });
    TellStateChange();
    if (state != UIWindowState::Showing) // a hook has changed its mind
        return;
    LockEvent();
    transform->SetActive(true);
    animation->Play(UIWindowAnimation::UIWindowAnimationType::Show);
    if (!withAnim)
        animation->SkipToEnd();
}

void UIWindow::EndShow()
{
    ++showCount;
    startActiveTime = Clock::GameTime();
    UnLockEvent();
    // Has to come before the idle animation: one with nothing to play is over at once, and
    // OnPlayOver would run EndShow again if the state were still Showing.
    state = UIWindowState::Show;
    animation->Play(UIWindowAnimation::UIWindowAnimationType::Idle);
    Guard(name, std::exchange(onPreShow, nullptr));
    Guard(name, [this] { OnShowOver(); });
    TellStateChange();
}

// --- Hiding ---

void UIWindow::Hide(bool withAnim)
{
    // Stands outside Guard and before any change, so a wrong pairing reaches the caller as an
    // exception and leaves the window as it was.
    CheckModes();
    if (state == UIWindowState::Hide || state == UIWindowState::Hiding || state == UIWindowState::Destory)
        return;
    const auto keepAlive = shared_from_this();
    Guard(name, [&] { StartHide(withAnim); });
}

void UIWindow::CheckModes() const
{
    // Only Normal against not Normal counts: Pop may be hidden as PopSub, but Pop hidden as Normal
    // throws. A show mode of None fits every hide mode.
    const bool wasNormal = showMode == WindowMode::Normal, hidesNormal = hideMode == WindowMode::Normal;
    if (showMode == WindowMode::None || wasNormal == hidesNormal)
        return;
    throw std::logic_error(
        fmt::format("{} 的显示和隐藏不匹配 ShowMode:{} HideMode:{} 应调用App.Instance.CurentState.UI.{}",
            name, EnumName(showMode), EnumName(hideMode), wasNormal ? "Hide" : "ClosePop"));
}

void UIWindow::StartHide(bool withAnim)
{
    if (state == UIWindowState::Showing)
        CutShort();
    state = UIWindowState::Hiding;
    Guard(name, [this] { OnPreHide(); });
    TellStateChange();
    // A hook or listener may have destroyed the window, and then no hide animation may start.
    if (state != UIWindowState::Hiding)
        return;
    LockEvent();
    animation->Play(UIWindowAnimation::UIWindowAnimationType::Hide);
    if (!withAnim)
        animation->SkipToEnd();
}

void UIWindow::EndHide()
{
    // The node stays active for now: UIWindowManager::UpdateWindows switches it off when it finds
    // this state, except in test mode.
    state = UIWindowState::Hide;
    endActiveTime = Clock::GameTime();
    Guard(name, std::exchange(onHideOver, nullptr));
    Guard(name, [this] { OnHideOver(); });
    if (state == UIWindowState::Hide) { // it has not been shown again meanwhile
        // A new showing has already set its own mode and popFrom, which must not be wiped here.
        showMode = WindowMode::None;
        popFrom = nullptr;
    }
    TellStateChange();
}

void UIWindow::CutShort()
{
    const bool wasHiding = state == UIWindowState::Hiding;
    Guard(name, [&] { wasHiding ? OnPreHide() : OnPreShow(); });
    // Emptied before it is called, so it cannot run a second time when a later showing or hiding
    // ends.
    Guard(name, std::exchange(wasHiding ? onHideOver : onPreShow, nullptr));
    Guard(name, [&] { wasHiding ? OnHideOver() : OnShowOver(); });
}

void UIWindow::OnPlayOver()
{
    const auto keepAlive = shared_from_this();
    if (state == UIWindowState::Showing)
        EndShow();
    else if (state == UIWindowState::Hiding)
        EndHide();
    else if (state == UIWindowState::Show)
        Guard(name, [this] { OnIdleOver(); });
}

void UIWindow::TellStateChange()
{
    const UIWindowManager& manager = *UIWindowManager::Instance();
    if (!manager.OnWindowStateValidate || manager.OnWindowStateValidate(*this))
        Guard(name, [&] { manager.OnWindowStateChange(*this); });
}

// --- The frame and the end ---

void UIWindow::Update()
{
    if (Activite())
        Guard(name, [this] { OnUpdate(); });
    // DestoryWindow only switches the node off; it is destroyed here, in the pass over the
    // windows, and the manager then drops the window.
    if (state == UIWindowState::Destory && transform)
        transform->Destroy();
}

void UIWindow::DestoryWindow()
{
    if (state == UIWindowState::Destory)
        return;
    const auto keepAlive = shared_from_this();
    // Set before any callback runs, so that a nested DestoryWindow returns at once.
    const UIWindowState before = std::exchange(state, UIWindowState::Destory);
    if (transform)
        transform->SetActive(false);
    // Who waits for the end of a showing or hiding need not wait any longer.
    if (before == UIWindowState::Showing)
        Guard(name, std::exchange(onPreShow, nullptr));
    if (before == UIWindowState::Hiding || before == UIWindowState::Show)
        Guard(name, std::exchange(onHideOver, nullptr));
    Guard(name, [this] { OnDestroy(); });
}

bool UIWindow::IsPopFrom(std::string_view windowName) const
{
    // Starts with the window itself. The walk needs a chain without loops, which
    // UIWindowManager::PopUp sees to.
    for (const UIWindow* window = this; window; window = window->PopFrom())
        if (window->name == windowName)
            return true;
    return false;
}

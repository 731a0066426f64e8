/*
 * Keeps all windows, runs them each frame and manages the pop-ups as a stack. currentPop is the
 * one in front, and covered holds those that come back when it closes, the nearest last. PopUp and
 * ClosePop set the show and hide modes before they call Show and Hide, because UIWindow checks
 * that the two fit. Windows are made with the layers and the camera known by then, so InitLayer
 * and SetCamera come first. A destroyed window stays in the list until UpdateWindows finds its
 * node gone and drops it.
 */
#include "ui/UIWindowManager.h"

#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "framework/AppExtensions.h"
#include "framework/GameDebug.h"
#include "framework/GameObjectPool.h"

#include <algorithm>
#include <stdexcept>

UIWindowManager::UIWindowManager()
    : SingleInstance(RefuseSecond { "重复的单件UIWindowManager" })
{
    for (Event<const Touch&>* touched : { &Gestures::TouchStart(), &Gestures::TouchUp() })
        touched->Add({ this, &UIWindowManager::OnTouch });
}

UIWindowManager::~UIWindowManager()
{
    // The events hold a bare this, so both entries have to go before the object does.
    for (Event<const Touch&>* touched : { &Gestures::TouchStart(), &Gestures::TouchUp() })
        touched->Remove({ this, &UIWindowManager::OnTouch });
}

void UIWindowManager::InitLayer(const Node* root)
{
    const auto find = [root](std::string_view name) {
        Node* layer = AppExtensions::FindTransform(root, name);
        if (!layer)
            throw std::runtime_error(fmt::format("找不到UI/{}节点", name));
        return layer;
    };
    layerNormal = find("Normal");
    layerPopUp = find("PopUp");
}

void UIWindowManager::SetCamera(Camera* newCamera)
{
    // Windows get the camera once, in Make; a new one reaches only those made later.
    camera = newCamera;
}

Camera* UIWindowManager::GetCamera() const
{
    return camera;
}

Vec2 UIWindowManager::Resolution() const
{
    return layerNormal->LocalRect().Size();
}

void UIWindowManager::SetLockAllEvent(bool isLock)
{
    lockAllEvent = isLock;
    GameDebug::Log("UIWindowManager", "All UIWindow click event is {}!", isLock ? "locked" : "unlock");
}

// --- Windows ---

UIWindow* UIWindowManager::TryGetWindow(std::string_view windowName) const
{
    // A destroyed window can still be listed until its node is gone; it must not be found under
    // its name any more.
    const auto found = std::ranges::find_if(windows, [windowName](const auto& window) {
        return window->Name() == windowName && window->State() != UIWindowState::Destory;
    });
    return found == windows.end() ? nullptr : found->get();
}

bool UIWindowManager::IsNoUIWindows() const
{
    return std::ranges::none_of(windows,
        [](const auto& window) { return window->Activite() || window->State() == UIWindowState::Hiding; });
}

UIWindow& UIWindowManager::Make(
    const std::shared_ptr<UIWindow>& window, const std::string& windowName, Node* object)
{
    window->BeforeCreate();
    if (!object) {
        object = GameObjectPool::Instance().CreatePrefab(windowName);
        if (!object)
            throw std::runtime_error("Window:" + windowName + "不存在!请检查资源文件!");
        OnWindowCreate(object);
    }
    // Listed only after Bind has succeeded, so a window whose creation throws is never updated or
    // found.
    window->Bind(object, windowName, camera);
    windows.push_back(window);
    return *window;
}

void UIWindowManager::ShowPlain(UIWindow& window, bool withAnim)
{
    // Also protects the mode of an open pop-up: if it became Normal, ClosePop would make Hide
    // throw.
    if (window.Activite())
        return;
    window.SetShowMode(WindowMode::Normal);
    window.Show(withAnim);
}

void UIWindowManager::HidePlain(UIWindow* window, bool withAnim)
{
    if (!window || !window->Activite())
        return;
    // A window that was shown as a pop-up throws in Hide now, since only ClosePop brings back the
    // one below.
    window->SetHideMode(WindowMode::Normal);
    window->Hide(withAnim);
}

// --- Pop-ups ---

UIWindow& UIWindowManager::PopUp(UIWindow& window, WindowMode mode)
{
    if (window.Activite())
        return window;
    // The current one may have been hidden without ClosePop. It does not cover itself then.
    const std::shared_ptr<UIWindow> covers = currentPop.get() == &window ? nullptr : currentPop;
    if (covers) {
        // PopSub keeps the current one to come back later; Pop replaces it for good, unless it is
        // still awaited.
        if (mode == WindowMode::PopSub || covers->IsAwaited())
            covered.push_back(covers);
        covers->SetHideMode(mode);
        covers->Hide();
    }
    currentPop = window.shared_from_this();
    // One that comes again is no longer below the others.
    if (window.HideMode() == WindowMode::Pop)
        std::erase(covered, currentPop);
    // If A popped B and B now pops A, B's link to A is cut before A gets its link to B. Otherwise
    // the two would own each other, and a walk along PopFrom would never end.
    for (UIWindow* below = covers.get(); below; below = below->PopFrom())
        if (below->PopFrom() == &window)
            below->SetPopFrom(nullptr);
    window.SetPopFrom(covers);
    window.SetShowMode(mode);
    window.Show();
    return window;
}

// Those that were only kept because somebody waited for them.
void UIWindowManager::DropAnswered()
{
    std::erase_if(covered,
        [](const auto& window) { return window->HideMode() == WindowMode::Pop && !window->IsAwaited(); });
}

void UIWindowManager::ClearWindowStack()
{
    // Only the covered ones are cleared; the current pop-up stays open.
    std::erase_if(covered, [](const auto& window) { return !window->IsAwaited(); });
}

void UIWindowManager::ClosePop()
{
    const std::shared_ptr<UIWindow> closed = currentPop;
    if (!closed)
        return;
    // Comes first, because whether anything is left below decides the mode here and which window
    // comes back.
    DropAnswered();
    closed->SetHideMode(covered.empty() ? WindowMode::Pop : WindowMode::PopSub);
    closed->Hide();
    if (covered.empty()) {
        currentPop = nullptr;
        return;
    }
    // With A covered by B, closing B hides it as PopSub and takes A off the stack; nothing lies
    // below A any more, so it is shown as Pop.
    const std::shared_ptr<UIWindow> uncovered = currentPop = covered.back();
    covered.pop_back();
    uncovered->SetShowMode(covered.empty() ? WindowMode::Pop : WindowMode::PopSub);
    uncovered->Show();
}

bool UIWindowManager::IsCovered(const UIWindow& window) const
{
    return std::ranges::any_of(covered, [&](const auto& below) { return below.get() == &window; });
}

std::string UIWindowManager::GetCurrentPopPath() const
{
    std::string path;
    // Runs from the nearest to the deepest: A covered first and B after it gives "B_A". The
    // current pop-up is not part of it.
    for (auto window = covered.rbegin(); window != covered.rend(); ++window)
        path += (path.empty() ? "" : "_") + (*window)->Name();
    return path;
}

// --- The frame ---

void UIWindowManager::Update()
{
    UpdateWindows();
    HandleBackKey();
}

// Windows may make others and end themselves meanwhile.
void UIWindowManager::UpdateWindows()
{
    for (std::size_t i = 0; i < windows.size();) {
        // A copy of the pointer, because the list can change during the calls and Drop erases the
        // very entry it came from.
        const std::shared_ptr<UIWindow> window = windows[i];
        if (!window->Transform())
            window->DestoryWindow(); // its object went with something else
        else if (window->State() != UIWindowState::Hide)
            window->Update();
        else if (!window->IsTestMode())
            window->Transform()->SetActive(false);
        // Asked again, since the calls above may have destroyed the node. After a drop the next
        // window moves to this index, so it does not advance.
        if (!window->Transform())
            Drop(window);
        else
            ++i;
    }
}

// A pop-up that is destroyed makes way for the one below it.
void UIWindowManager::Drop(const std::shared_ptr<UIWindow>& window)
{
    std::erase(windows, window);
    std::erase(covered, window);
    // Hide does nothing more for a destroyed window, so ClosePop only brings up the one below. It
    // was erased from covered first, so that it cannot come back itself.
    if (currentPop == window)
        ClosePop();
}

// A press counts in the frame after it.
void UIWindowManager::HandleBackKey()
{
    const std::shared_ptr<UIWindow> pop = currentPop;
    // The exchange stands first so that it stores this frame's press whatever the other conditions
    // say, and yields the last frame's. Without OnValidateWindowBackKey the key does nothing, and
    // a pop-up still showing or hiding ignores it.
    if (std::exchange(backKeyPressed, Input::WentDown(Key::Back)) && pop && OnValidateWindowBackKey
        && OnValidateWindowBackKey(*pop) && pop->State() == UIWindowState::Show)
        pop->TriggerBackKey();
}

// --- Quick taps ---

void UIWindowManager::OnClosingClick()
{
    closingClick = Clock::GameTime();
    secondTapEnd = closingClick + UIWindow::ClickGap;
}

// Whoever goes on tapping through one window after the other need not stop for it.
void UIWindowManager::OnTouch(const Touch& touch)
{
    // Outside that span a touch only notes its place, from which the next ones are measured.
    if (!IsSecondTap())
        lastTap = touch.position;
    else if ((touch.position - lastTap).Length() < 4 * Input::TapRange())
        secondTapEnd
            = std::min(Clock::GameTime(), closingClick + 2 * UIWindow::ClickGap) + UIWindow::ClickGap;
}

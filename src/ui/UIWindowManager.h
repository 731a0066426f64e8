#pragma once

#include "engine/core/Action.h"
#include "engine/core/Clock.h"
#include "engine/core/Math.h"
#include "framework/SingleInstance.h"
#include "ui/UIWindow.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct Touch;

// Owns all windows: makes each from its template when it is first asked for, shows and hides them, and keeps
// the current pop-up with those that wait below it. Game code mostly goes through the state's UI().
class UIWindowManager : public SingleInstance<UIWindowManager> {
public:
    UIWindowManager();
    ~UIWindowManager();

    // The two layers below the root of the UI.
    void InitLayer(const Node* root);
    Node* LayerNormal() const { return layerNormal; }
    Node* LayerPopUp() const { return layerPopUp; }
    void SetCamera(Camera* newCamera);
    Camera* GetCamera() const;
    Vec2 Resolution() const; // the size of the normal layer

    // While it is on, no button of any window can be clicked.
    static void SetLockAllEvent(bool isLock);
    static bool IsLockAllEvent() { return lockAllEvent; }
    // How often a button has done something, those of the home screen included.
    static int ClickCount() { return clickCount; }
    static void CountClick() { ++clickCount; }
    // A click has only just closed its window: a second quick tap is not meant for what lies below it, nor is a third
    // one on the same place.
    bool IsSecondTap() const { return Clock::GameTime() < secondTapEnd; }

    // --- Windows by their class ---
    template <class T> static const std::string& GetWindowName()
    {
        static const std::string name = NameOf(T());
        return name;
    }
    // Made when it is not there. Throws when it has no template.
    template <class T> T& Get() { return Create<T>(); }
    template <class T> T& Create(std::string windowName = {})
    {
        if (windowName.empty())
            windowName = GetWindowName<T>();
        UIWindow* loaded = TryGetWindow(windowName);
        return static_cast<T&>(loaded ? *loaded : Make(std::make_shared<T>(), windowName, nullptr));
    }
    // Made from an object that is there already.
    template <class T> T& Create(Node* windowObject)
    {
        UIWindow* loaded = TryGetWindow(GetWindowName<T>());
        return static_cast<T&>(
            loaded ? *loaded : Make(std::make_shared<T>(), GetWindowName<T>(), windowObject));
    }
    template <class T> void Destory() { Get<T>().DestoryWindow(); }
    template <class T> bool HasLoad() const { return TryGetWindow(GetWindowName<T>()); }
    template <class T> bool IsActive() const
    {
        const UIWindow* window = TryGetWindow(GetWindowName<T>());
        return window && window->Activite();
    }

    // --- Plain screens ---
    template <class T> void Show() { Show(Get<T>()); }
    template <class T> void ShowWithoutAnim() { ShowWithoutAnim(Get<T>()); }
    template <class T> void Hide() { Hide(TryGetWindow(GetWindowName<T>())); }
    template <class T> void HideWithoutAnim() { HideWithoutAnim(TryGetWindow(GetWindowName<T>())); }
    void Show(UIWindow& window) { ShowPlain(window, true); }
    void ShowWithoutAnim(UIWindow& window) { ShowPlain(window, false); }
    void Hide(UIWindow* window) { HidePlain(window, true); }
    void HideWithoutAnim(UIWindow* window) { HidePlain(window, false); }

    // --- Pop-ups ---
    // In place of the current one, which does not come back, unless it is awaited.
    template <class T> T& Pop() { return static_cast<T&>(Pop(Get<T>())); }
    UIWindow& Pop(UIWindow& window) { return PopUp(window, WindowMode::Pop); }
    // Over the current one, which comes back afterwards.
    template <class T> T& PopSub() { return static_cast<T&>(PopSub(Get<T>())); }
    UIWindow& PopSub(UIWindow& window) { return PopUp(window, WindowMode::PopSub); }
    void ClosePop();
    bool IsCovered(const UIWindow& window) const; // it comes back when those over it are closed
    UIWindow* CurrentPop() const { return currentPop.get(); }
    void ClearWindowStack(); // awaited ones stay
    int WaittingToPopCount() const { return static_cast<int>(covered.size()); }
    std::string GetCurrentPopPath() const; // the names of the covered ones, the last covered first

    // --- Windows by name ---
    UIWindow* TryGetWindow(std::string_view windowName) const;
    const std::vector<std::shared_ptr<UIWindow>>& GetUIWindows() const { return windows; }
    bool IsNoUIWindows() const; // none is to be seen

    void Update(); // every frame

    // --- The game's say. The questions answer whether it may go on ---
    using Question = std::function<bool(const UIWindow&)>;
    Question OnWindowStateValidate; // tell of this window's change?
    Question OnClickValidate;
    Question OnValidateWindowBackKey; // without it, the back key does nothing
    Event<UIWindow&> OnWindowStateChange; // it starts or ends showing or hiding
    Event<UIWindow&, Button&> OnWindowButtonBeforeClick;
    Event<UIWindow&, Button&> OnWindowButtonAfterClick;
    Event<Node*> OnWindowCreate; // its object, before the window sees it

private:
    friend class UIWindow;

    static std::string NameOf(const UIWindow& window) { return window.GetUIName(); }
    UIWindow& Make(const std::shared_ptr<UIWindow>& window, const std::string& windowName, Node* object);
    void ShowPlain(UIWindow& window, bool withAnim);
    void HidePlain(UIWindow* window, bool withAnim);
    UIWindow& PopUp(UIWindow& window, WindowMode mode);
    void DropAnswered();
    void UpdateWindows();
    void Drop(const std::shared_ptr<UIWindow>& window);
    void HandleBackKey();
    void OnClosingClick();
    void OnTouch(const Touch& touch);

    static inline bool lockAllEvent = false;
    static inline int clickCount = 0;

    std::vector<std::shared_ptr<UIWindow>> windows;
    std::vector<std::shared_ptr<UIWindow>> covered; // pop-ups below the current one, which is not among them
    std::shared_ptr<UIWindow> currentPop;
    Ref<Node> layerNormal, layerPopUp;
    Ref<Camera> camera;
    bool backKeyPressed = false;
    float closingClick = 0; // when a window was last closed by its own button
    float secondTapEnd = 0; // from then on taps count again
    Vec2 lastTap; // that counted
};

template <class T> bool UIWindow::IsPopFrom() const
{
    return UIWindowManager::Instance()->HasLoad<T>() && IsPopFrom(UIWindowManager::GetWindowName<T>());
}

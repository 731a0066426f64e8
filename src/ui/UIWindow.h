#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Node.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Button;
class Camera;
class InputField;
class Toggle;
class UIWindowAnimation;
enum class LayerType;
struct PointerEvent;

enum class UIWindowState { None, Show, Showing, Hide, Hiding, Destory };
// How a window was shown: as a plain screen, in place of the current pop-up, or over it.
enum class WindowMode { None, Pop, PopSub, Normal };

// Base of every screen; pop-ups have UIPopUp. A screen finds its widgets in OnCreate and overrides the hooks
// that it needs. What is given to timers, tweens or requests captures shared_from_this() with `this`, because
// the screen may be gone by then.
class UIWindow : public std::enable_shared_from_this<UIWindow> {
public:
    static constexpr float ClickGap = 0.3f; // seconds between clicks that count

    UIWindow() = default;
    UIWindow(const UIWindow&) = delete;
    virtual ~UIWindow();

    const std::string& Name() const { return name; } // the template's
    Node* Transform() const { return transform; } // null once it is destroyed
    Camera* UICamera() const { return uiCamera; }
    LayerType GetLayerType() const;
    bool IsTestMode() const;

    // --- Showing and hiding, mostly done through CurrentUI() ---
    void Show(bool withAnim = true);
    // Throws when the way of hiding does not fit the way in which the window was shown.
    void Hide(bool withAnim = true);
    void DestoryWindow();
    UIWindowState State() const { return state; }
    bool Activite() const { return state == UIWindowState::Show || state == UIWindowState::Showing; }
    WindowMode ShowMode() const { return showMode; }
    WindowMode HideMode() const { return hideMode; }
    void SetShowMode(WindowMode mode) { showMode = mode; }
    void SetHideMode(WindowMode mode) { hideMode = mode; }
    // The pop-up that was current when this one was popped.
    UIWindow* PopFrom() const { return popFrom.get(); }
    void SetPopFrom(std::shared_ptr<UIWindow> window) { popFrom = std::move(window); }
    // Whether the game stands still, or something earned is lost, unless this pop-up is answered: then it comes
    // back even after one that took its place. It can change while it is open.
    virtual bool IsAwaited() const { return false; }
    int ShowCount() const { return showCount; }
    float ActiveDuration() const; // seconds of this showing, or of the last one

    // Called once, at the end of the next showing or hiding.
    void SetOnPreShow(Action callback);
    void SetOnHideOver(Action callback);

    // --- Input. A window is locked while it shows or hides ---
    void LockEvent() { isLocked = true; }
    void UnLockEvent() { isLocked = false; }
    bool IsLocked() const { return isLocked; }
    void TriggerBackKey();

protected:
    friend class UIWindowManager;

    virtual std::string GetUIName() const; // of its template; the same as the class's
    virtual void BeforeCreate() { } // there is no template yet
    virtual void OnCreate() { }
    virtual void AfterCreate() { } // for what many windows share
    virtual void OnPreShow() { }
    virtual void OnShowOver() { }
    virtual void OnPreHide() { }
    virtual void OnHideOver() { }
    virtual void OnIdleOver() { } // the animation that follows the showing
    virtual void OnUpdate() { } // every frame while it is shown or showing
    virtual void OnDestroy() { }
    virtual void OnBackKey();

    // --- Its widgets ---
    // The component, or with T = Node the node itself, of the first descendant of that name. One that is
    // missing is logged and null; whoever uses it nevertheless ends what he was doing, not the game.
    template <class T> Ref<T> Find(std::string_view childName) const
    {
        return PartOf<T>(FindLogged(childName));
    }
    // The same at or below a node, without a logged line.
    template <class T> static Ref<T> Find(std::string_view childName, const Node* below)
    {
        return PartOf<T>(FindNode(childName, below));
    }
    // All active ones at and below a path from the window; an empty path is the window.
    template <class T> std::vector<T*> FindAll(std::string_view path = {}) const
    {
        const Node* root = transform ? transform->FindPath(path) : nullptr;
        return root ? root->GetAllInChildren<T>(false) : std::vector<T*> {};
    }

    // What the player does reaches a handler only while the window is not locked; what a handler throws is
    // logged. Clicks also need a short while between them.
    void AddClickEvent(Button* button, Action handler);
    void AddClickEvent(std::string_view buttonName, Action handler);
    void AddToggleEvent(Toggle* toggle, Callback<bool> handler);
    void AddInputEvent(InputField* inputField, Callback<const std::string&> handler);
    // A tap on any picture; no lock counts.
    void AddClickEvent(Node* picture, Callback<const PointerEvent&> handler);

    // This window is T, or was popped from it, directly or over others.
    template <class T> bool IsPopFrom() const;

    void Log(std::string_view message) const;
    void LogError(std::string_view message) const;

private:
    template <class T> static Ref<T> PartOf(Node* node)
    {
        if constexpr (std::is_same_v<T, Node>)
            return node;
        else
            return node ? node->Get<T>() : nullptr;
    }
    static Node* FindNode(std::string_view childName, const Node* below);
    Node* FindLogged(std::string_view childName) const;

    void Bind(Node* object, std::string windowName, Camera* camera);
    void Update();
    void CheckModes() const;
    void StartShow(bool withAnim);
    void StartHide(bool withAnim);
    void OnPlayOver();
    void EndShow();
    void EndHide();
    void CutShort(); // the showing or hiding that goes on
    void TellStateChange();

    void Click(const Ref<Button>& button, const Action& handler);
    template <class Work>
    void RunHandler(std::string_view mistake, std::string_view control, const Work& work) const;
    bool IsPopFrom(std::string_view windowName) const;

    std::string name;
    Ref<Node> transform;
    Ref<Camera> uiCamera;
    Ref<UIWindowAnimation> animation;
    UIWindowState state = UIWindowState::None;
    WindowMode showMode = WindowMode::None;
    WindowMode hideMode = WindowMode::None;
    std::shared_ptr<UIWindow> popFrom;
    Action onPreShow, onHideOver;
    int showCount = 0;
    float startActiveTime = 0, endActiveTime = 0;
    float lastClickTime = -1;
    bool isLocked = false;
};

#pragma once

#include "ui/UIWindowManager.h"

#include <set>
#include <string>

// The windows as a state of the application sees them. It remembers those that it has opened, to take them
// away with it:
//     CurrentUI().Pop<UIShop>();
class StateUI {
public:
    template <class T> T& Get()
    {
        return IsKnown(UIWindowManager::GetWindowName<T>()) ? Manager().Get<T>() : Create<T>();
    }
    template <class T> T& Create(std::string windowName = {})
    {
        if (windowName.empty())
            windowName = UIWindowManager::GetWindowName<T>();
        opened.insert(windowName);
        return Manager().Create<T>(windowName);
    }
    template <class T> T& Create(Node* windowObject)
    {
        opened.insert(UIWindowManager::GetWindowName<T>());
        return Manager().Create<T>(windowObject);
    }
    template <class T> void Destory()
    {
        opened.erase(UIWindowManager::GetWindowName<T>());
        Manager().Destory<T>();
    }

    // Plain screens.
    template <class T> void Show() { Manager().Show<T>(); }
    template <class T> void ShowWithoutAnim() { Manager().ShowWithoutAnim<T>(); }
    template <class T> void Hide() { Manager().Hide<T>(); }
    template <class T> void HideWithoutAnim() { Manager().HideWithoutAnim<T>(); }
    void Show(UIWindow& window) { Manager().Show(window); }
    void Hide(UIWindow* window) { Manager().Hide(window); }

    // A pop-up in place of the current one, or over it until ClosePop brings that back.
    template <class T> T& Pop() { return static_cast<T&>(Manager().Pop(Get<T>())); }
    template <class T> T& PopSub() { return Manager().PopSub<T>(); }
    UIWindow& Pop(UIWindow& window) { return Manager().Pop(window); }
    UIWindow& PopSub(UIWindow& window) { return Manager().PopSub(window); }
    void ClosePop() { Manager().ClosePop(); }
    void ClearWindowStack() { Manager().ClearWindowStack(); }
    UIWindow* CurrentPop() const { return Manager().CurrentPop(); }

    template <class T> bool IsActive() const { return Manager().IsActive<T>(); }
    bool NoActivedUI() const; // of those that this state has opened
    void Dispose(); // destroys them

private:
    static UIWindowManager& Manager() { return *UIWindowManager::Instance(); }
    bool IsKnown(const std::string& windowName) const;

    std::set<std::string> opened;
};

// Of the application's current state.
StateUI& CurrentUI();

/*
 * Works on the names of the windows that a state has opened and asks the manager for each, as a
 * window may be gone by then.
 */
#include "ui/StateUI.h"

#include "framework/App.h"
#include "framework/State.h"

#include <algorithm>
#include <utility>

StateUI& CurrentUI()
{
    return App::Instance()->CurentState()->UI();
}

bool StateUI::IsKnown(const std::string& windowName) const
{
    return opened.contains(windowName) || Manager().TryGetWindow(windowName);
}

bool StateUI::NoActivedUI() const
{
    return std::ranges::none_of(opened, [](const std::string& name) {
        const UIWindow* window = Manager().TryGetWindow(name);
        return window && window->Activite();
    });
}

void StateUI::Dispose()
{
    // The set is emptied before the loop, which runs over the old names and so isn't disturbed by
    // changes to opened.
    for (const std::string& name : std::exchange(opened, {}))
        if (UIWindow* window = Manager().TryGetWindow(name))
            window->DestoryWindow();
}

#pragma once

#include "ui/UIWindow.h"

// Base of the windows that lie over a screen. The back key, the close button and the mask around the panel
// all run OnBackKey, which closes it: override that to leave in another way. A button that the window itself
// has bound in OnCreate keeps to that.
class UIPopUp : public UIWindow {
protected:
    void OnBackKey() override;

private:
    void AfterCreate() final;
};

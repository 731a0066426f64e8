#include "tutorial/steps/Pauses.h"

#include "framework/App.h"
#include "framework/SafeCall.h"
#include "shell/DialogManager.h"
#include "tutorial/FtueManager.h"
#include "ui/UIWindowManager.h"

#include <algorithm>

void DelayFrame::Execute(Action onDone)
{
    framesLeft = frameCount;
    goOn = std::move(onDone);
}

void DelayFrame::Update()
{
    if (framesLeft-- == 1)
        SafeCall::Call(goOn);
}

void WaitIfGlobalFlowRunning::Update()
{
    if (!App::Instance()->GlobalFlowManager().IsRunning())
        SafeCall::Call(goOn);
}

void WaitForWindows::Update()
{
    const auto moves = [](const auto& window) {
        return window->State() == UIWindowState::Showing || window->State() == UIWindowState::Hiding;
    };
    if (std::ranges::none_of(UIWindowManager::Instance()->GetUIWindows(), moves))
        SafeCall::Call(goOn);
}

void ShowDialog::Execute(Action onDone)
{
    FtueManager::LockClicks(false); // it has buttons of its own
    DialogManager::Instance()->ShowFtueDialog(groupId, index, [goOn = std::move(onDone)] {
        FtueManager::LockClicks(true);
        goOn();
    });
}

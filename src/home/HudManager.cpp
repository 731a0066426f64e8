#include "home/HudManager.h"

#include "common_ui/PlannedWindow.h"
#include "engine/scene/Node.h"
#include "home/UIHome.h"
#include "ui/UIWindowManager.h"

void HudManager::Create() { }
void HudManager::Destroy() { }
void HudManager::Update() { }

void HudManager::Show(Action callBack)
{
    UIWindowManager::Instance()->Show<UIHome>();
    callBack();
}

void HudManager::Hide(Action callBack)
{
    UIWindowManager::Instance()->Hide<UIHome>();
    callBack();
}

bool HudManager::IsAcitve()
{
    return UIWindowManager::Instance()->IsActive<UIHome>();
}

bool HudManager::IsShowOver()
{
    const UIWindowManager* windows = UIWindowManager::Instance();
    const UIWindow* home = windows ? windows->TryGetWindow("UIHome") : nullptr;
    return home && home->State() == UIWindowState::Show;
}

void HudManager::PageTo(int page)
{
    if (page != MainPage)
        OpenPlannedWindow(page == ShopPage ? "UIShop" : "UITimeMerge");
}

void HudManager::LockEvent() { }
void HudManager::UnLockEvent() { }
void HudManager::SetFtueLock(bool) { }
void HudManager::AddClickEvent(Button*, Action, bool) { }
void HudManager::TraceClick(TraceBtnType) { }

void HudManager::RefreshData() { }
void HudManager::RefreshStaticData() { }
void HudManager::RefreshBuildBtn() { }
void HudManager::RefreshBPBtn() { }
void HudManager::RefreshPiggyBtn() { }
void HudManager::RefreshRaceBtn() { }
void HudManager::RefreshNoviceGiftBtn() { }
void HudManager::RefreshSettings() { }

Node* HudManager::StartBtn()
{
    return UIWindowManager::Instance()->Get<UIHome>().ButtonPlay();
}

Vec3 HudManager::ItemPos()
{
    const Node* button = StartBtn();
    return button ? button->Position() : Vec3 {};
}

#include "home/HudManager.h"

#include "engine/scene/Node.h"
#include "home/UIHome.h"
#include "ui/UIWindowManager.h"

void HudManager::Show()
{
    UIWindowManager::Instance()->Show<UIHome>();
}

void HudManager::Hide()
{
    UIWindowManager::Instance()->Hide<UIHome>();
}

bool HudManager::IsAcitve()
{
    return UIWindowManager::Instance()->IsActive<UIHome>();
}

Node* HudManager::StartBtn()
{
    return UIWindowManager::Instance()->Get<UIHome>().ButtonPlay();
}

Vec3 HudManager::ItemPos()
{
    const Node* button = StartBtn();
    return button ? button->Position() : Vec3 {};
}

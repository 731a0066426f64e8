#include "home/HudManager.h"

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

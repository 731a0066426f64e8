#include "common_ui/UIMask.h"

#include "framework/GameObjectPool.h"
#include "ui/AgileManager.h"
#include "ui/UIWindowManager.h"

void UIMask::Update()
{
    if (needShow && !isShown)
        Show();
    else if (!needShow && isShown)
        Hide();
}

void UIMask::Show()
{
    Init();
    isShown = true;
    if (mask)
        AgileManager::Mode2("Dialog_MaskShow", mask).EnableRepeat().Play();
}

void UIMask::Hide()
{
    Init();
    isShown = false;
    if (!mask)
        return;
    AgileManager::Mode2("Dialog_MaskHide", mask)
        .EnableRepeat()
        .OnAllComplete([] {
            // It may have been asked for again meanwhile.
            if (mask && !isShown)
                mask->SetActive(false);
        })
        .Play();
}

void UIMask::Init()
{
    if (mask)
        return;
    mask = GameObjectPool::Instance().CreatePrefab("UIMask", UIWindowManager::Instance()->LayerPopUp());
    if (!mask)
        return;
    mask->SetActive(false);
    mask->SetSiblingIndex(0); // behind all pop-ups
}

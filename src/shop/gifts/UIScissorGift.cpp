#include "shop/gifts/UIScissorGift.h"

#include "engine/animation/Clip.h"

void UIScissorGift::OnCreate()
{
    UIWeeklyGift::OnCreate();
    AddClickEvent("TipBtn", [this] {
        Find<Node>("TipBoard")->SetActive(true);
        Find<ClipPlayer>("TipBoard")->Play();
    });
    AddClickEvent("HideTipBtn", [this] { Find<Node>("TipBoard")->SetActive(false); });
}

void UIScissorGift::OnPreShow()
{
    UIWeeklyGift::OnPreShow();
    Find<Node>("TipBoard")->SetActive(false);
}

#include "home/UIFinishAllRoom.h"

void UIFinishAllRoom::OnCreate() { }
void UIFinishAllRoom::OnPreShow() { }
void UIFinishAllRoom::OnShowOver() { }
void UIFinishAllRoom::OnUpdate() { }

void UIFinishAllRoom::OnBackKey()
{
    UIPopUp::OnBackKey();
}

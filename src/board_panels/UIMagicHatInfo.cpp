#include "board_panels/UIMagicHatInfo.h"

#include "ui/StateUI.h"
#include "ui/UIAgileObject.h"

void UIMagicHatInfo::OnCreate()
{
    AddClickEvent("UnderBtn", [this] { OnBackKey(); });
}

void UIMagicHatInfo::OnPreShow()
{
    Find<Node>("Continue")->GetOrAdd<UIAgileObject>()->Play("UIGameWin_TextAlpha");
}

void UIMagicHatInfo::OnBackKey()
{
    CurrentUI().ClosePop();
}

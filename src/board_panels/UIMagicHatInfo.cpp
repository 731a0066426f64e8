#include "board_panels/UIMagicHatInfo.h"

#include "ui/UIAgileObject.h"

void UIMagicHatInfo::OnPreShow()
{
    Find<Node>("Continue")->GetOrAdd<UIAgileObject>()->Play("UIGameWin_TextAlpha");
}

#include "events/battle_pass/UIBattlePassInfo.h"

#include "ui/UIAgileObject.h"

void UIBattlePassInfo::OnCreate()
{
    Find<Node>("Continue")->GetOrAdd<UIAgileObject>()->Play("UIGameWin_TextAlpha");
}

#include "board_panels/UIContainerBagInfo.h"

void UIContainerBagInfo::OnPreShow()
{
    Find<Node>("Booster_1")->SetActive(true);
}

// The main board's own buttons.

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"

void UIMergeItemBar::BindOwnButtons()
{
    BindButton(ButtonId::Sell, "ButtonSell", "TextSellPrice", [this] { RemoveSelectItem(); });
    BindButton(ButtonId::Remove, "ButtonRemove", nullptr, [this] { RemoveSelectItem(); });
    BindButton(ButtonId::Undo, "ButtonUndo", nullptr, [this] { GetRemovedItemBack(); });
    BindButton(ButtonId::BreakBubble, "ButtonBreakBubble", nullptr, [this] { OnClickBreakBubble(); });
    BindButton(ButtonId::UnlockBag, "ButtonUnlockBag", "TextUnlockBagPrice", [this] { UnlockBag(); });
    BindButton(ButtonId::Booster, "ButtonBooster", nullptr, [this] { OnClickBooster(); });
}

void UIMergeItemBar::SetButton(BtnType type, const std::string& btnContent, const std::string& subBtnContent)
{
    UIItemBar::SetButton(type, btnContent, subBtnContent);
    if (buttonBooster->IsActive())
        RefreshBoosterBoard(false);
}

bool UIMergeItemBar::CanSell() const
{
    return MergeLogic::Instance()->CanRemove(*item);
}

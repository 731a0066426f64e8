// The energy booster: taps cost twice the energy and give items of a higher level.

#include "board/MergeLogic.h"
#include "board_panels/UIEnergyBoosterInfo.h"
#include "board_panels/UIMergeItemBar.h"
#include "common_ui/UIGameTips.h"
#include "engine/widgets/Graphic.h"
#include "framework/AnimationExtensions.h"

void UIMergeItemBar::BindBooster()
{
    boosterBoard = Find<Node>("BoosterBg");
    boosterOnBoard = Find<Node>("On");
    boosterOffBoard = Find<Node>("Off");
    buttonBooster = Find<Node>("ButtonBooster");
    boosterOn = Find<Image>("BoosterOnImg");
    boosterOff = Find<Image>("BoosterOffImg");
    buttonBasketBooster = Find<Node>("ButtonBasketBooster");
    basketBoosterOn = Find<Node>("BasketBoosterImgOn");
    basketBoosterOff = Find<Node>("BasketBoosterImgOff");
    AddClickEvent("ButtonBasketBooster", [this] { OnClickBasketBooster(); });
    AddClickEvent("ButtonBoosterInfo", [] { UIEnergyBoosterInfo::ShowTip(); });
}

void UIMergeItemBar::RefreshBoosterBoard(bool withAnim)
{
    const bool isOn = MergeLogic::Instance()->IsBoosterMode();
    boosterOnBoard->SetActive(isOn);
    boosterOffBoard->SetActive(!isOn);
    boosterOn->SetAlpha(isOn ? 1 : 0);
    boosterOff->SetAlpha(isOn ? 0 : 1);
    if (withAnim)
        PlayOnBooster(isOn ? "Ani_UIMergeItemBar_ButtonClickOpen" : "Ani_UIMergeItemBar_ButtonClickClose");
}

void UIMergeItemBar::PlayOnBooster(std::string_view clip) const
{
    AnimationExtensions::CustomPlay(buttonBooster->Get<ClipPlayer>(), clip).Start();
}

void UIMergeItemBar::RefreshBasketBoosterBoard()
{
    const bool isOn = MergeLogic::Instance()->IsBoosterMode();
    basketBoosterOn->SetActive(isOn);
    basketBoosterOff->SetActive(!isOn);
}

void UIMergeItemBar::OnClickBooster()
{
    MergeLogic& board = *MergeLogic::Instance();
    board.SetSelectPos(BoosterUsePos);
    board.SetBoosterAcitve(!board.IsBoosterMode());
    RefreshBoosterBoard(true);
    UIGameTips::ShowBoosterTips(board.IsBoosterMode());
    board.RefreshArea();
    board.RefreshBag();
}

void UIMergeItemBar::OnClickBasketBooster()
{
    OnClickBooster();
    RefreshBasketBoosterBoard();
}

void UIMergeItemBar::FTUEChangeBooster()
{
    MergeLogic::Instance()->SetSelectPos(BoosterUsePos);
    RefreshBoosterBoard(false);
    PlayOnBooster("Ani_UIMergeItemBar_ButtonCollect");
}

Vec3 UIMergeItemBar::GetBoosterButtonPos() const
{
    return buttonBooster->Position();
}

#include "shop/piggy_bank/UIPiggyBank.h"

#include "common_ui/GoToBoard.h"
#include "common_ui/NumberEffect.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/FilledText.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/piggy_bank/UIPiggyBankBuy.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
const PiggyBankManager& Bank()
{
    return *PiggyBankManager::Instance();
}

std::string Tip()
{
    if (Bank().CurProgress() >= 1)
        return LocalizationManager::GetLocalizationStr("UIPiggyBank_Full");
    return FilledText("UIPiggyBank_Tip", NumberEffect::ToText(Bank().CurMinDiamond()),
        fmt::format(
            "<color=#C633BF>{}</color>", LocalizationManager::GetLocalizationStr("UIPiggyBank_Title")));
}
}

void UIPiggyBank::OnCreate()
{
    PiggyBankOffer::OnCreate();
    AddClickEvent("OpenButton", [] { CurrentUI().PopSub<UIPiggyBankBuy>(); });
    AddClickEvent("MergeBtn", GoToBoard);
}

void UIPiggyBank::OnPreShow()
{
    ShowContents();
    ShowButtons();
    ShowNewDiamonds(); // before they count as seen
    PiggyBankOffer::OnPreShow();
}

void UIPiggyBank::ShowContents() const
{
    AppExtensions::SetSprite(Find<Image>("Piggy"), Bank().PigSprite());
    Find<Image>("Progress")->SetFillAmount(Bank().CurProgress());
    Find<Text>("CurDiamondCount")->SetValue(NumberEffect::ToText(Bank().CurDiamond()));
    Find<Text>("CurDiamondCount0")->SetValue(NumberEffect::ToText(Bank().CurMaxDiamond() / 2));
    Find<Text>("MaxDiamondCount")->SetValue(NumberEffect::ToText(Bank().CurMaxDiamond()));
    Find<Text>("TextTip")->SetValue(Tip());
    Find<Node>("TextTip")->SetActive(!Bank().WaittingResetData());
}

void UIPiggyBank::ShowButtons() const
{
    const bool hasEnough = Bank().CurProgress() >= 0.5f, isTop = Bank().IsMaxLevel();
    Find<Node>("MergeBtn")->SetActive(!hasEnough);
    Find<Node>("OpenButton")->SetActive(hasEnough && !isTop);
    Find<Node>("BuyBtn")->SetActive(hasEnough && isTop);
    Find<Node>("Tag")->SetActive(isTop);
}

void UIPiggyBank::ShowNewDiamonds() const
{
    const bool isNew = Bank().DiamondChanged(), isFull = Bank().CurProgress() >= 1;
    Find<Node>("Effect_UIPig_Collect")->SetActive(isNew && !isFull);
    Find<Node>("Effect_UIPig_CollectFull")->SetActive(isNew && isFull);
    if (isNew)
        GameAudioManager::PlaySound("sound_piggyshake");
}

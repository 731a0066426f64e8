#include "shop/piggy_bank/UIPiggyBankFull.h"

#include "common_ui/NumberEffect.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/SafeCall.h"
#include "shop/piggy_bank/PiggyBankManager.h"

void UIPiggyBankFull::OnPreShow()
{
    PiggyBankManager& bank = *PiggyBankManager::Instance();
    AppExtensions::SetSprite(Find<Image>("Piggy"), PiggyBankManager::PigSprite(bank.CurrentLevel(), false));
    AppExtensions::SetSprite(
        Find<Image>("Piggy_full"), PiggyBankManager::PigSprite(bank.CurrentLevel(), true));
    Find<Text>("Text")->SetValue(NumberEffect::ToText(bank.CurDiamond()));
    Find<Node>("DiamondImg")->SetActive(false);
    Find<Node>("Effect_Piggy_Full_New")->SetActive(false);
    bank.OnPopFullWindow();
}

void UIPiggyBankFull::OnShowOver()
{
    Find<Node>("DiamondImg")->SetActive(true);
    Find<Node>("Effect_Piggy_Full_New")->SetActive(true);
}

void UIPiggyBankFull::OnBackKey()
{
    const PiggyBankManager& bank = *PiggyBankManager::Instance();
    if (nextWindowHideOver)
        bank.OfferWindow().SetOnHideOver(std::exchange(nextWindowHideOver, nullptr));
    bank.PopWindow(false);
}

void UIPiggyBankFull::OnHideOver()
{
    SafeCall::Call(nextWindowHideOver);
}

void UIPiggyBankFull::OnDestroy()
{
    SafeCall::Call(nextWindowHideOver);
}

#include "shop/piggy_bank/PiggyBankOffer.h"

#include "common_ui/UISecondConfirmation.h"
#include "engine/text/Text.h"
#include "sdk/QuillvanePlugin.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/piggy_bank/UIPiggyBankInfo.h"
#include "shop/purchases/PurchaseManager.h"
#include "shop/shop_view/Goods.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

void PiggyBankOffer::OnCreate()
{
    AddClickEvent("InfoBtn", [] { CurrentUI().PopSub<UIPiggyBankInfo>(); });
    AddClickEvent("BuyBtn", [] { PiggyBankManager::Instance()->OnBuy(); });
}

void PiggyBankOffer::OnPreShow()
{
    PiggyBankManager& bank = *PiggyBankManager::Instance();
    ShowPrice();
    for (const char* part : { "LastChanceFlag", "LastChanceFire", "LastChanceFire_1" })
        Find<Node>(part)->SetActive(bank.WaittingResetData());
    bank.OnPopTipWindow();
}

void PiggyBankOffer::ShowPrice() const
{
    const PiggyBankManager& bank = *PiggyBankManager::Instance();
    ::ShowPrice(*Transform(), bank.CurPurchaseId());
    Find<Text>("TextFake")
        ->SetValue(
            QuillvanePlugin::purchase.GetStoreBeforeDiscountString(bank.CurPurchaseId(), bank.CurDiscount()));
    Find<Text>("OffPercent")->SetValue(fmt::format("{}%", static_cast<int>(bank.CurDiscount() * 100)));
}

void PiggyBankOffer::OnUpdate()
{
    Find<Text>("TimeText")->SetValue(PiggyBankManager::Instance()->GetTimeString());
}

void PiggyBankOffer::OnBackKey()
{
    PiggyBankManager& bank = *PiggyBankManager::Instance();
    if (!bank.WaittingResetData())
        return UIPopUp::OnBackKey();
    CurrentUI().Get<UISecondConfirmation>().PopConfirm(
        bank.PigSprite(bank.CurrentLevel(), false), AbandonKey(), "UI_Btn_Abandon",
        [&bank] {
            bank.LevelDown();
            bank.RefreshView();
            CurrentUI().ClearWindowStack();
        },
        true);
}

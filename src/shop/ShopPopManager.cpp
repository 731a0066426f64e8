#include "shop/ShopPopManager.h"

#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/UIBattlePassTicket.h"
#include "shop/ShopSettingData.h"
#include "shop/UIShop.h"
#include "shop/gifts/EnergyGiftManager.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/UIEnergyGift.h"
#include "shop/gifts/UINoviceGift.h"
#include "shop/gifts/UIStarterGift.h"
#include "shop/gifts/WeeklyGiftManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "ui/StateUI.h"

namespace {
struct Offer {
    bool (*applies)();
    void (*pop)(bool asSubWindow);
};

template <class Window> void Pop(bool asSubWindow)
{
    asSubWindow ? CurrentUI().PopSub<Window>() : CurrentUI().Pop<Window>();
}

const PiggyBankManager& PiggyBank()
{
    return *PiggyBankManager::Instance();
}

// The first ones are offered first.
constexpr Offer Offers[] {
    { StartGiftManager::CanBuy, Pop<UIStarterGift> },
    { [] { return !ShopSettingData::Instance->noviceGiftItem.LimitCheck(); }, Pop<UINoviceGift> },
    { EnergyGiftManager::CanBuy, [](bool) { Pop<UIEnergyGift>(false); } },
    { [] { return BattlePassManager::Instance()->CanBuyTicket(); }, Pop<UIBattlePassTicket> },
    { [] { return WeeklyGiftManager::Instance()->CanBuy(); },
        [](bool asSubWindow) { WeeklyGiftManager::Instance()->PopWindow(asSubWindow); } },
    { [] { return PiggyBank().IsWorthOffering(); },
        [](bool asSubWindow) { PiggyBank().PopWindow(asSubWindow); } },
};
}

bool ShopPopManager::PopWindow(bool asSubWindow, bool skipShop)
{
    if (!UIWindowManager::Instance()) // the board's rules run alone
        return false;
    for (const Offer& offer : Offers)
        if (offer.applies()) {
            offer.pop(asSubWindow);
            return true;
        }
    if (!skipShop)
        Pop<UIShop>(asSubWindow);
    return false;
}

#include "shop/ShopPopManager.h"
#include "events/battle_pass/BattlePassManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shop/ShopSettingData.h"
#include "shop/gifts/EnergyGiftSettingData.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/WeeklyGiftManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/purchases/PurchaseOrder.h"
#include "ui/StateUI.h"

using ShopPopManagerTest = GameTest;

TEST_F(ShopPopManagerTest, ShowsTheFirstOfferThatIsLeft)
{
    Start();
    EnterHome();
    GameBundleManager::OpenPackedBundles();
    LocalUser::Current().mergeLevel = 20;
    StartGiftManager::StartCountDown();
    PiggyBankManager::Instance()->ResetData();
    PiggyBankManager::Instance()->OnDev(PiggyBankManager::Instance()->CurMinDiamond());
    const auto shown = [this] {
        const bool isOffer = ShopPopManager::PopWindow(true, false);
        Play(1);
        const std::string name = CurrentUI().CurrentPop()->Name();
        EXPECT_EQ(isOffer, name != "UIShop");
        CurrentUI().ClosePop();
        Play(1);
        return name;
    };
    EXPECT_EQ(shown(), "UIStarterGift");
    StartGiftManager::OnSold();
    EXPECT_EQ(shown(), "UINoviceGift");
    const auto& novice = ShopSettingData::Instance->noviceGiftItem;
    DB::SetInt("BuyCount" + novice.localizationKey, novice.buyCount);
    EXPECT_EQ(shown(), "UIEnergyGift");
    EnergyGiftSettingData::Instance->perdayLimit = 0;
    EXPECT_EQ(shown(), "UIBattlePassTicket");
    BattlePassManager::Instance()->OnSold({});
    EXPECT_EQ(shown(), "UIMixGift"); // of a Sunday
    WeeklyGiftManager::Instance()->OnSold(WeeklyGiftManager::Instance()->CurrentGift()->purchaseId);
    EXPECT_EQ(shown(), "UIPiggyBankBuy");
    PiggyBankManager::Instance()->ResetData();
    EXPECT_EQ(shown(), "UIShop");
    EXPECT_FALSE(ShopPopManager::PopWindow(true, true));
    EXPECT_FALSE(CurrentUI().CurrentPop());
}

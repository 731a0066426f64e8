#include "board_panels/UIGetMoreHeart.h"

#include "economy/HeartManager.h"
#include "framework/DB.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shop/ShopSettingData.h"
#include "ui/StateUI.h"

class UIGetMoreHeartTest : public GameTest { };

TEST_F(UIGetMoreHeartTest, EnergyIsSoldForTheDiamondsThatItCosts)
{
    Start();
    EnterBoard();
    LocalUser& user = LocalUser::Current();
    const auto buy = [this](double after = 1) {
        auto& window = CurrentUI().Pop<UIGetMoreHeart>();
        Play(after);
        window.Transform()->FindDeep("FreeUserView")->FindDeep("BuyBtn")->Get<Button>()->Click();
        Play(1);
    };
    const int price = HeartManager::GetBuyPrice(), energy = HeartManager::GetBuyGetCount();
    const int hadEnergy = HeartManager::HeartCount();
    user.diamond = price;
    buy(0.5);
    EXPECT_EQ(user.diamond, price) << "that tap was still meant for the producer";
    buy();
    EXPECT_EQ(user.diamond, 0);
    EXPECT_EQ(HeartManager::HeartCount(), hadEnergy + energy);
    EXPECT_EQ(HeartManager::GetBuyCount(), 1);
    EXPECT_FALSE(IsShown("UIGetMoreHeart"));

    user.diamond = HeartManager::GetBuyPrice() - 1;
    buy();
    EXPECT_EQ(user.diamond, HeartManager::GetBuyPrice() - 1);
    EXPECT_EQ(HeartManager::HeartCount(), hadEnergy + energy);
}

TEST_F(UIGetMoreHeartTest, EnergyIsSoldInAShopWithoutPackages)
{
    Start();
    EnterBoard();
    ShopSettingData& shop = *ShopSettingData::Instance;
    shop.PackageItems.clear();
    shop.noviceGiftItem.buyCount = 1;
    DB::SetInt("BuyCount" + shop.noviceGiftItem.localizationKey, 1);
    const auto& window = CurrentUI().Pop<UIGetMoreHeart>();
    EXPECT_FALSE(window.Transform()->FindDeep("PackageItem")->IsActive());
    EXPECT_FALSE(window.Transform()->FindDeep("NoviceGift")->IsActive());
}

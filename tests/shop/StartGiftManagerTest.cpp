#include "shop/gifts/StartGiftManager.h"
#include "shop/OfferTest.h"
#include "shop/purchases/PurchasePlace.h"

using StartGiftManagerTest = OfferTest;

TEST_F(StartGiftManagerTest, IsOfferedOnceAndForALimitedTime)
{
    EXPECT_FALSE(StartGiftManager::CanBuy()) << "nothing counts yet";
    StartGiftManager::StartCountDown();
    Pass(1);
    StartGiftSettingData::Instance->duration = 9999;
    StartGiftManager::StartCountDown();
    EXPECT_TRUE(StartGiftManager::CanBuy());
    EXPECT_EQ(StartGiftManager::GetTimeStr(), "02:00:00");
    StartGiftSettingData::Instance->duration = 1800;
    EXPECT_EQ(StartGiftManager::GetTimeStr(), "02:00:00") << "a new duration is for new players";

    Pass(2);
    EXPECT_FALSE(StartGiftManager::CanBuy());
    EXPECT_TRUE(StartGiftManager::Closed());
    Pass(-2);
    StartGiftManager::StartCountDown();
    EXPECT_FALSE(StartGiftManager::CanBuy()) << "it came back";

    DB::DeleteKey("StartGiftClosed"); // another save
    EXPECT_TRUE(StartGiftManager::CanBuy());
    StartGiftManager::OnSold();
    EXPECT_FALSE(StartGiftManager::CanBuy());
}

TEST_F(StartGiftManagerTest, LastsNoLongerWhenTheClockIsSetBack)
{
    StartGiftManager::StartCountDown();
    Pass(-500);
    EXPECT_TRUE(StartGiftManager::CanBuy());
    EXPECT_EQ(StartGiftManager::GetTimeStr(), "03:00:00");
    Pass(3);
    EXPECT_FALSE(StartGiftManager::CanBuy());
    Pass(497 + 1);
    EXPECT_EQ(StartGiftManager::GetTimeStr(), "02:00:00") << "the clock was wrong";
    EXPECT_TRUE(StartGiftManager::CanBuy());

    Pass(-498);
    Pass(25);
    EXPECT_FALSE(StartGiftManager::CanBuy());
    EXPECT_TRUE(StartGiftManager::Closed())
        << "the clock was ahead when it began: the next offers wait for its end";
}

TEST_F(StartGiftManagerTest, NamesThePlaceOfAPurchase)
{
    EXPECT_EQ(WithPlace("StartGift"), "StartGiftInGame");
    board = nullptr;
    EXPECT_EQ(WithPlace("StartGift"), "StartGiftInHud");
}

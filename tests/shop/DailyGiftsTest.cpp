#include "shop/OfferTest.h"
#include "shop/gifts/EnergyGiftManager.h"
#include "shop/gifts/EnergyGiftSettingData.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/WeeklyGiftManager.h"

namespace {
constexpr int Thursday = 4, Friday = 5;

class DailyGiftsTest : public OfferTest {
protected:
    DailyGiftsTest()
    {
        EnergyGiftSettingData::Instance = std::make_shared<EnergyGiftSettingData>();
        EnergyGiftSettingData::Instance->perdayLimit = 2;
        WeeklyGiftSettingData::Instance = std::make_shared<WeeklyGiftSettingData>();
        WeeklyGiftSettingData::Instance->configs = {
            { .purchaseId = 20, .openDay = { Thursday } },
            { .purchaseId = 21, .openDay = { Friday, Thursday } },
        };
        NewDay();
    }
    void NewDay()
    {
        EnergyGiftManager::OnUpdate();
        WeeklyGiftManager::PerDayLogic();
    }

    WeeklyGiftManager weekly;
};
}

TEST_F(DailyGiftsTest, APurchaseCountsUntilMidnightAndNoLonger)
{
    Pass(11.75);
    EXPECT_EQ(weekly.GetTimeStr(), "00:15:00");
    EXPECT_EQ(weekly.CurrentGift()->purchaseId, 20);
    weekly.OnSold(20);
    EnergyGiftManager::OnSold();
    EXPECT_TRUE(weekly.BoughtToday());
    EXPECT_TRUE(EnergyGiftManager::CanBuy());
    EnergyGiftManager::OnSold();
    EXPECT_FALSE(EnergyGiftManager::CanBuy());

    Pass(0.5);
    NewDay();
    EXPECT_FALSE(weekly.BoughtToday());
    EXPECT_TRUE(EnergyGiftManager::CanBuy());
    weekly.OnSold(20); // yesterday's has taken its time
    EXPECT_FALSE(weekly.BoughtToday());
    weekly.OnSold(21);
    EnergyGiftManager::OnSold();
    EnergyGiftManager::OnSold();
    NewDay(); // the game has been started again
    EXPECT_TRUE(weekly.BoughtToday());
    EXPECT_FALSE(EnergyGiftManager::CanBuy());

    Pass(24 * 365);
    NewDay();
    EXPECT_TRUE(EnergyGiftManager::CanBuy());
}

TEST_F(DailyGiftsTest, ADayWithoutAGiftHasNothingToSell)
{
    Pass(48); // Saturday
    NewDay();
    EXPECT_FALSE(weekly.CurrentGift());
    EXPECT_FALSE(weekly.CanBuy());
    EXPECT_FALSE(weekly.NeedPopWindow());
    weekly.PopWindow(false);
    weekly.BuyItem();
    weekly.OnSold(20);
    EXPECT_FALSE(weekly.BoughtToday());
}

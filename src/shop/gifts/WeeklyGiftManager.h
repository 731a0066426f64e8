#pragma once

#include "framework/SingleInstance.h"
#include "shop/gifts/WeeklyGiftSettingData.h"

#include <string_view>

// The weekday gifts: one bundle a day for money, once the starter gift is over.
class WeeklyGiftManager : public SingleInstance<WeeklyGiftManager> {
public:
    static constexpr std::string_view Bundle = "ui/ui_weeklygift";
    using WeeklyGiftItem = WeeklyGiftSettingData::WeeklyGiftItem;

    WeeklyGiftManager();

    static bool IsOpenAble();
    static bool IsActive() { return IsOpenAble(); }
    static void PerDayLogic();
    void OnUpdate(); // every frame

    const WeeklyGiftItem* CurrentGift() const; // today's; null on a day without one
    bool BoughtToday() const;
    bool CanBuy() const; // and its window can be shown
    std::string GetTimeStr() const; // until the next one

    void BuyItem();
    // For ShopManager, before the save. A gift of another day, which arrives late, leaves today's for sale.
    void OnSold(int purchaseCode);

    bool NeedPopWindow() const; // it has not been seen today
    static void OnPopTipWindow();
    void PopWindow(bool asSubWindow);
};

#include "shop/gifts/UIWeeklyGift.h"

#include "engine/text/Text.h"
#include "shop/gifts/OfferDay.h"
#include "shop/gifts/WeeklyGiftManager.h"
#include "shop/shop_view/Goods.h"

void UIWeeklyGift::OnCreate()
{
    AddClickEvent("BuyBtn", [] { WeeklyGiftManager::Instance()->BuyItem(); });
}

void UIWeeklyGift::OnPreShow()
{
    WeeklyGiftManager& gifts = *WeeklyGiftManager::Instance();
    gifts.OnPopTipWindow();
    Find<Text>("AvailableText")->SetValue(LeftToday(1, 1));
    const auto* gift = gifts.CurrentGift();
    if (!gift)
        return;
    ShowGoods(*Transform(), gift->rewards.mergeRewards);
    ShowPrice(*Transform(), gift->purchaseId);
}

void UIWeeklyGift::OnUpdate()
{
    Find<Text>("TimeText")->SetValue(WeeklyGiftManager::Instance()->GetTimeStr());
}

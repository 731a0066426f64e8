#include "shop/WeeklyGiftManager.h"

WeeklyGiftManager::WeeklyGiftManager()
    : SingleInstance(TakeNewest {})
{
}

bool WeeklyGiftManager::IsOpenAble()
{
    return false;
}
void WeeklyGiftManager::PerDayLogic() { }
void WeeklyGiftManager::OnUpdate() { }

const WeeklyGiftManager::WeeklyGiftItem* WeeklyGiftManager::CurrentGift() const
{
    return nullptr;
}
bool WeeklyGiftManager::BoughtToday() const
{
    return false;
}
std::string WeeklyGiftManager::GetTimeStr() const
{
    return {};
}

void WeeklyGiftManager::BuyItem() { }
void WeeklyGiftManager::OnSold(int) { }

bool WeeklyGiftManager::NeedPopWindow() const
{
    return false;
}
void WeeklyGiftManager::OnPopTipWindow() { }
void WeeklyGiftManager::PopWindow(bool) { }

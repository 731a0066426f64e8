#include "economy/DailyRewardManager.h"

void DailyRewardManager::PreDayLogic() { }
bool DailyRewardManager::IsActive()
{
    return false;
}

bool DailyRewardManager::CanGetFreeReward()
{
    return false;
}
bool DailyRewardManager::CanGetAdsPack()
{
    return false;
}
bool DailyRewardManager::CanGetFreeEnergy()
{
    return false;
}
bool DailyRewardManager::CanGetAdsEnergy()
{
    return false;
}
int DailyRewardManager::GetRedDotCount()
{
    return 0;
}
bool DailyRewardManager::FinishedAllCollect()
{
    return GetRedDotCount() == 0;
}

void DailyRewardManager::GetPack(bool) { }
void DailyRewardManager::GetEnergy(bool) { }

/*
 * Gives fixed answers and keeps no state: nothing can be bought, the count is zero and the time
 * text is empty.
 */
#include "shop/EnergyGiftManager.h"

void EnergyGiftManager::OnUpdate() { }
void EnergyGiftManager::PredayLogic() { }
int EnergyGiftManager::BuyCount()
{
    return 0;
}
bool EnergyGiftManager::CanBuy()
{
    return false;
}
std::string EnergyGiftManager::GetTimeStr()
{
    return {};
}

void EnergyGiftManager::Buy() { }
void EnergyGiftManager::OnSold() { }

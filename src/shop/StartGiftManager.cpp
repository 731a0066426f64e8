#include "shop/StartGiftManager.h"

bool StartGiftManager::Closed()
{
    return true;
}
bool StartGiftManager::IsActive()
{
    return false;
}
void StartGiftManager::StartCountDown() { }
bool StartGiftManager::CanBuy()
{
    return false;
}
std::string StartGiftManager::GetTimeStr()
{
    return {};
}

void StartGiftManager::Buy() { }
void StartGiftManager::OnSold() { }

void StartGiftManager::OnPopTipWindow() { }
bool StartGiftManager::PopedToday()
{
    return false;
}
void StartGiftManager::PredayLogic() { }

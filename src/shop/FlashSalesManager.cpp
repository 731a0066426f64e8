#include "shop/FlashSalesManager.h"

bool FlashSalesManager::IsActive()
{
    return false;
}
void FlashSalesManager::Init() { }
bool FlashSalesManager::Inited()
{
    return false;
}
void FlashSalesManager::Reload() { }
void FlashSalesManager::RefreshRandomItemGroup() { }
int FlashSalesManager::GetRefreshCost()
{
    return 0;
}
bool FlashSalesManager::CanWatchAds()
{
    return false;
}
void FlashSalesManager::TrackAds() { }
std::string FlashSalesManager::GetCountDownStr()
{
    return {};
}

// --- By slot ---

const FlashSalesManager::SaleData* FlashSalesManager::GetSale(int)
{
    return nullptr;
}
int FlashSalesManager::GetSaleItemId(int)
{
    return -1;
}
void FlashSalesManager::OnBuy(int) { }

// --- By item ---

bool FlashSalesManager::HasCollectItem(int)
{
    return false;
}
bool FlashSalesManager::HasCollectSubItem(int)
{
    return false;
}
int FlashSalesManager::GetCoinCost(int)
{
    return 0;
}
int FlashSalesManager::GetDiamondCost(int)
{
    return 0;
}
int FlashSalesManager::GetSaleItemCost(int)
{
    return 0;
}
MergeReward::RewardType FlashSalesManager::GetSaleItemCostType(int)
{
    return MergeReward::RewardType::Coin;
}
void FlashSalesManager::OnBuyId(int) { }

#include "economy/ItemManualManager.h"

ItemManualManager::ItemManualManager()
    : SingleInstance(KeepFirst {})
{
}

int ItemManualManager::TotalCount() const
{
    return 0;
}

int ItemManualManager::Count(Page) const
{
    return 0;
}

const std::vector<int>& ItemManualManager::Groups(Page) const
{
    static const std::vector<int> none;
    return none;
}

void ItemManualManager::LoadData() { }
void ItemManualManager::OnItemMerged(int) { }
void ItemManualManager::OnItemClaimed(int) { }

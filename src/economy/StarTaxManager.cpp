#include "economy/StarTaxManager.h"

float StarTaxManager::GetTaxPercent()
{
    return 1;
}

void StarTaxManager::OnUnlockNewRoom() { }

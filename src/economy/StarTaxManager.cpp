#include "economy/StarTaxManager.h"

#include "economy/ItemChains.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "shell/ModuleSwitch.h"

#include <cmath>

namespace {
constexpr const char* SaveKey = "CurrentTaxPercent";

// Prices are divided by it.
bool IsUsable(float percent)
{
    return std::isfinite(percent) && percent > 0;
}
}

float StarTaxManager::GetTaxPercent()
{
    const float percent = DB::GetFloat(SaveKey, 1);
    return ModuleSwitch::Instance->TaxCoin.IsActive() && IsUsable(percent) ? percent : 1;
}

void StarTaxManager::OnUnlockNewRoom()
{
    const ItemChains* chains = ItemChains::InForce();
    const float percent = chains ? chains->GetAverangeDifficult() : 1;
    if (IsUsable(percent))
        DB::SetFloat(SaveKey, percent);
    else
        GameDebug::LogError("StarTaxManager", "The item chains have no difficulty: {}", percent);
}

#include "shell/GlobalVars.h"

#include "framework/DB.h"
#include "shell/settings/ChainSettingData.h"

bool GlobalVars::ResetContainerBagPerDay()
{
    return DB::GetInt("ResetContainerBagPerDay") == 1;
}
void GlobalVars::SetResetContainerBagPerDay(bool isDone)
{
    DB::SetInt("ResetContainerBagPerDay", isDone ? 1 : 0);
}

bool GlobalVars::IsLowerPriceBagUser()
{
    return DB::GetInt("IsLowerPriceBagUser") == 1;
}

bool GlobalVars::GotBasketUser()
{
    return ChainSettingData::Instance->isNewRule || DB::GetInt("IsBasketUser") == 1;
}
void GlobalVars::SetGotBasketUser()
{
    DB::SetInt("IsBasketUser", 1);
}

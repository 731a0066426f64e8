#include "shop/piggy_bank/PiggyBankSettingData.h"

#include "engine/core/JsonRecords.h"

void PiggyBankSettingData::Load()
{
    Instance = RuntimeLoad<PiggyBankSettingData>();
}

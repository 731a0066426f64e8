#include "shop/PiggyBankSettingData.h"

#include "engine/core/JsonRecords.h"

void PiggyBankSettingData::Load()
{
    Instance = RuntimeLoad<PiggyBankSettingData>();
}

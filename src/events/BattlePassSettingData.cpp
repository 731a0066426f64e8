/*
 * Loads the battle pass settings into the shared Instance, null until then.
 */
#include "events/BattlePassSettingData.h"

#include "engine/core/JsonRecords.h"

void BattlePassSettingData::Load()
{
    Instance = RuntimeLoad<BattlePassSettingData>();
}

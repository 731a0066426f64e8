/*
 * Fills the Instance that TAAccumulate and the sampling of players dereference.
 */
#include "sdk/ThinkingAnalyticsSettingData.h"

#include "engine/core/JsonRecords.h"

void ThinkingAnalyticsSettingData::Load()
{
    Instance = RuntimeLoad<ThinkingAnalyticsSettingData>();
}

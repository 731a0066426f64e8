#include "economy/HeartConfig.h"

#include "engine/core/JsonRecords.h"

void HeartConfig::Load()
{
    Instance = RuntimeLoad<HeartConfig>();
}

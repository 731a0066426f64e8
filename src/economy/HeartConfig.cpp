#include "economy/HeartConfig.h"

#include "engine/core/JsonRecords.h"
#include "engine/scene/Asset.h"

void HeartConfig::Load()
{
    Instance = RuntimeLoad<HeartConfig>();
}

// Where a remote setting has no prices, the packaged ones hold: without any, nobody could buy energy.
void HeartConfig::OnRuntimeLoadComplete()
{
    for (auto prices : { &HeartConfig::priceGroup, &HeartConfig::priceGroupNew })
        if ((this->*prices).empty())
            this->*prices = RecordFrom<HeartConfig>(GetTextAsset("HeartConfig")->Text()).*prices;
}

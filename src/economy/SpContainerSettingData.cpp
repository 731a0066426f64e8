#include "economy/SpContainerSettingData.h"

#include "engine/core/JsonRecords.h"

#include <algorithm>

void SpContainerSettingData::Load()
{
    Instance = RuntimeLoad<SpContainerSettingData>();
}

const SpContainerSettingData::SpContainerConfig* SpContainerSettingData::Get(SpContainer container)
{
    if (!Instance || container == SpContainer::None)
        return nullptr;
    const auto found = std::ranges::find(Instance->configs, container, &SpContainerConfig::spContainer);
    return found == Instance->configs.end() ? nullptr : &*found;
}

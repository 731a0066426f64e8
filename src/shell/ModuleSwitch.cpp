#include "shell/ModuleSwitch.h"

#include "engine/core/JsonRecords.h"

void ModuleSwitch::Load()
{
    Instance = RuntimeLoad<ModuleSwitch>();
}

bool ModuleSwitch::SwitchItem::IsActive() const
{
    if (cloudKey.empty())
        return false;
    if (active == -1)
        active = CloudFlag::GetInt("CloudSwitch" + cloudKey, state ? 1 : 0);
    return active == 1;
}

/*
 * Loads the packaged list of servers and returns it by value.
 */
#include "cloud/client/CloudServerSetting.h"

#include "engine/core/JsonRecords.h"

CloudServerSetting CloudServerSetting::Load()
{
    return *RuntimeLoad<CloudServerSetting>();
}

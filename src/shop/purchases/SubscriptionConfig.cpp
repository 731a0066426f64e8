/*
 * Reads the subscription's settings into the shared Instance.
 */
#include "shop/purchases/SubscriptionConfig.h"

#include "engine/core/JsonRecords.h"

void SubscriptionConfig::Load()
{
    Instance = RuntimeLoad<SubscriptionConfig>();
}

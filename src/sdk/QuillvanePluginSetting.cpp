/*
 * Fills the instance that Android() and the getters dereference, so Load must precede them.
 */
#include "sdk/QuillvanePluginSetting.h"

#include "engine/core/JsonRecords.h"

void QuillvanePluginSetting::Load()
{
    AndroidSetting::Instance = QVSetting::RuntimeLoad<AndroidSetting>();
}

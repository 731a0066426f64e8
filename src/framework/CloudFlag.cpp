/*
 * Passes static calls on to the one installed provider. Without it, reads return the given
 * default, 0 or an empty text.
 */
#include "framework/CloudFlag.h"

#include <stdexcept>

void CloudFlag::Unload()
{
    instance.reset();
    // Frees the job, so that another caller may drive the next provider.
    updateSource = 0;
}

void CloudFlag::LoadServerData(const std::string& data)
{
    if (instance)
        instance->LoadServerFlag(data);
}

void CloudFlag::OnComplete(Action callback)
{
    if (instance)
        instance->OnComplete(std::move(callback));
}

std::string CloudFlag::GetString(std::string_view key)
{
    return instance ? instance->GetStringFlag(key) : std::string();
}

int CloudFlag::GetInt(std::string_view key, int defaultValue)
{
    return instance ? instance->GetIntFlag(key, defaultValue) : defaultValue;
}

int CloudFlag::GetInt(std::string_view key)
{
    return instance ? instance->GetIntFlag(key) : 0;
}

void CloudFlag::Update(int source)
{
    if (source < 1)
        throw std::invalid_argument("source 必须大于0,source仅为了标记update来源!");
    // 0 means that nobody has the job, which is why sources start at 1. If 2 calls first, calls
    // from 1 do nothing until Unload.
    if (updateSource == 0)
        updateSource = source;
    if (source == updateSource && instance)
        instance->Update();
}

void CloudFlag::ClearCache()
{
    if (instance)
        instance->ClearCache();
}

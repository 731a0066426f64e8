/*
 * Keeps the last text that was not blank in Preferences and parses it into the map that the
 * getters read. Callbacks wait in a list until an Update finds that some text has been there.
 */
#include "sdk/QuillvaneFlag.h"

#include "engine/core/Strings.h"
#include "engine/files/Preferences.h"
#include "sdk/PluginDebug.h"

#include <sstream>
#include <utility>

static constexpr std::string_view DataKey = "ServerExtend";

void QuillvaneFlag::LoadServerFlag(const std::string& data)
{
    if (!Strings::IsBlank(data))
        Preferences::SetString(DataKey, data);
    LoadServerExtend();
}

// The first value of a key counts, and what follows a value does not.
void QuillvaneFlag::LoadServerExtend()
{
    serverExtend.clear();
    const std::string data = Preferences::GetString(DataKey);
    std::istringstream pairs(data);
    for (std::string pair; std::getline(pairs, pair, '|');) {
        std::istringstream parts(pair);
        std::string key, value;
        // "Name" and "Name," are both dropped, since the second getline has nothing to read.
        // "Hearts,5,9" gives 5.
        if (std::getline(parts, key, ',') && std::getline(parts, value, ','))
            serverExtend.emplace(key, value);
    }
    // Once true it stays true, even if a later load finds no text.
    isActive |= !data.empty();
}

int QuillvaneFlag::GetIntFlag(std::string_view key, int defaultValue)
{
    const auto found = serverExtend.find(key);
    if (found == serverExtend.end())
        return defaultValue;
    if (const auto number = Strings::ToNumber<int>(found->second))
        return *number;
    PluginDebug::LogError("QuillvaneFlag", "{} is no whole number: {}", key, found->second);
    return defaultValue;
}

std::string QuillvaneFlag::GetStringFlag(std::string_view key)
{
    const auto found = serverExtend.find(key);
    return found == serverExtend.end() ? "" : found->second;
}

void QuillvaneFlag::Update()
{
    // The list is emptied before the calls, so a callback that registers another one leaves this
    // loop intact; the new one runs with the next Update.
    if (isActive)
        for (const Action& callback : std::exchange(onCompletes, {}))
            callback();
}

#pragma once

#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "framework/DB.h"

// Reads a record that the save holds under a key. False, with `record` unchanged, when there is none, or when it
// cannot be read; then the log tells.
template <class Record> bool ReadSaved(std::string_view key, Record& record)
{
    const std::string text = DB::GetString(key);
    if (text.empty())
        return false;
    std::string error;
    if (ParseRecord(text, record, &error))
        return true;
    Log::Error("{} in the save cannot be read: {}", key, error);
    return false;
}

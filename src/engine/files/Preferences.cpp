/*
 * Keeps named values in one JSON object in memory and mirrors it to a file. Setters and deletions
 * that alter something raise hasChanged, and Save then hands a copy of everything to SafeFile,
 * which writes it on another thread. On the way back, Take checks the text against its checksum
 * before it replaces the values.
 */
#include "engine/files/Preferences.h"

#include "engine/core/Clock.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/ParseJson.h"
#include "engine/files/Checksum.h"
#include "engine/files/SafeFile.h"

namespace Preferences {
namespace {
constexpr double SecondsToNextTry = 10; // after the disk was full
constexpr const char* ChecksumName = "checksum"; // beside the values in the file

nlohmann::json values = nlohmann::json::object();
SafeFile preferencesFile;
bool hasChanged = false;
double lastWriteTime = 0;

const nlohmann::json* Find(std::string_view key)
{
    const auto found = values.find(key);
    return found == values.end() ? nullptr : &*found;
}

template <class T> void Set(std::string_view key, const T& value)
{
    nlohmann::json& stored = values[std::string(key)];
    // nlohmann compares 1 and 1.0 as equal, so the types are compared too: a float 1 must replace
    // a stored integer 1, or GetFloat would go on answering its default. A new key starts as null
    // and so counts as changed.
    if (nlohmann::json changed = value; stored != changed || stored.type() != changed.type()) {
        stored = std::move(changed);
        hasChanged = true;
    }
}

std::string ChecksumOf(const nlohmann::json& preferences)
{
    Checksum checksum;
    for (const auto& [key, value] : preferences.items())
        checksum.Add(key, value);
    return checksum.Text();
}

std::string TextOf(nlohmann::json preferences)
{
    // The right side is evaluated first, so the sum is taken before its own entry joins the
    // object.
    preferences[ChecksumName] = ChecksumOf(preferences);
    return preferences.dump(1, ' ', false, nlohmann::json::error_handler_t::replace);
}

// Of a damaged file, all is taken that can be read.
bool Take(std::string_view text, bool mayBeDamaged)
{
    nlohmann::json read = ParseJson<nlohmann::json>(text, false);
    if (!read.is_object())
        return false;
    const nlohmann::json checksum = read.value(ChecksumName, nlohmann::json());
    read.erase(ChecksumName);
    // A text without a checksum passes; one with a wrong checksum is refused unless damage is
    // allowed.
    if (!checksum.is_null() && checksum != ChecksumOf(read) && !mayBeDamaged)
        return false;
    values = std::move(read);
    return true;
}
}

void Open(const std::string& file)
{
    // Pending changes belong to the file opened before, so they go out before the values are
    // emptied.
    Save();
    values = nlohmann::json::object();
    hasChanged = false;
    preferencesFile.Open(
        file, [](std::string_view text) { return Take(text, false); },
        [](std::string_view text) { return Take(text, true); });
}

int GetInt(std::string_view key, int defaultValue)
{
    const auto* value = Find(key);
    return value && value->is_number_integer() ? value->get<int>() : defaultValue;
}

float GetFloat(std::string_view key, float defaultValue)
{
    const auto* value = Find(key);
    return value && value->is_number_float() ? value->get<float>() : defaultValue;
}

std::string GetString(std::string_view key, std::string_view defaultValue)
{
    const auto* value = Find(key);
    return value && value->is_string() ? value->get<std::string>() : std::string(defaultValue);
}

void SetInt(std::string_view key, int value)
{
    Set(key, value);
}
void SetFloat(std::string_view key, float value)
{
    Set(key, value);
}
void SetString(std::string_view key, std::string_view value)
{
    Set(key, std::string(value));
}

bool Has(std::string_view key)
{
    return Find(key) != nullptr;
}

void Delete(std::string_view key)
{
    hasChanged |= values.erase(key) > 0;
}

void DeleteAll()
{
    hasChanged |= !values.empty();
    values.clear();
}

bool IsStored()
{
    return !hasChanged && preferencesFile.IsStored();
}

bool Save()
{
    // A write begun at 100 that failed is tried again once the clock is past 110; a new change
    // does not wait for that.
    const bool triesAgain
        = preferencesFile.HasFailed() && Clock::RealTime() > lastWriteTime + SecondsToNextTry;
    if (hasChanged || triesAgain) {
        hasChanged = false;
        lastWriteTime = Clock::RealTime();
        // The copy lets the main thread go on changing values while the other one makes the text.
        preferencesFile.Write([copy = values] { return TextOf(copy); });
    }
    return !preferencesFile.HasFailed();
}
}

#pragma once

#include <string>
#include <string_view>

// What belongs to the device and not to the save, by name. A value read as another type than it was written
// as answers the default; writing replaces it whatever its type. Changes are written together at the end of
// the frame.
namespace Preferences {
void Open(const std::string& file); // before any other use; a broken file is kept aside and read as empty
int GetInt(std::string_view key, int defaultValue = 0);
float GetFloat(std::string_view key, float defaultValue = 0);
std::string GetString(std::string_view key, std::string_view defaultValue = {});
void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetString(std::string_view key, std::string_view value);
bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();
bool IsStored(); // all of it is on the disk
bool Save(); // now, if anything has changed; the engine calls it at the end of each frame, at pause and quit
}

// The same for secrets such as login tokens: a file of its own that only this user can read, its values
// encrypted with a key that belongs to this device.
namespace SecureStore {
void Open(const std::string& file);
std::string Get(std::string_view key);
void Set(std::string_view key, std::string_view value);
void Delete(std::string_view key);
std::string NewSecret(); // 32 characters that nobody can guess
}

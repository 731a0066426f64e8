#pragma once

#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/ParseJson.h"

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

// The player's save: typed values and records under names, whole in memory, written to one file by Save. A
// missing key is never an error, nor is one that holds another type: both read as the default.
class DB {
public:
    DB() = delete;

    // Reads the save file. Calls after the first keep what is in memory.
    static void Init();
    // Reads another file in its place: for tests and tools.
    static void Open(const std::string& file);
    // Writes the file, on a thread of its own so that no frame waits. Nothing while writes are locked.
    static void Save();
    // Whether what was last saved is on the disk by now, and how often one was written since the start.
    static bool IsStored();
    static int SaveCount();
    static bool HasFailed(); // the last one is not there, because the disk is full for instance
    static void DeleteAll(); // in memory and on the disk

    // While locked, every setter and Save drop their work: a downloaded save is being taken in. Deleting still acts,
    // so who replaces what he deletes asks IsWriteLocked first.
    static void LockWrite();
    static void UnlockWrite();
    static bool IsWriteLocked();

    static bool HasKey(std::string_view key);
    static void DeleteKey(std::string_view key);

    static int GetInt(std::string_view key, int defaultValue = 0);
    static std::int64_t GetLong(std::string_view key, std::int64_t defaultValue = 0);
    static float GetFloat(std::string_view key, float defaultValue = 0);
    static std::string GetString(std::string_view key, std::string_view defaultValue = {});
    static void SetInt(std::string_view key, int value);
    static void SetLong(std::string_view key, std::int64_t value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, std::string_view value);

    static std::vector<int> GetIntArray(std::string_view key);
    // At least `defaultSize` elements: `defaultValue` in all of a missing array, 0 behind the end of a short
    // one.
    static std::vector<int> GetIntArray(std::string_view key, int defaultValue, int defaultSize);
    static std::vector<bool> GetBoolArray(std::string_view key);
    static std::vector<float> GetFloatArray(std::string_view key);
    static std::vector<std::string> GetStringArray(std::string_view key);
    static Vec3 GetVector3(std::string_view key);
    // These answer whether the value was stored. Of the arrays, only the one of floats may be empty.
    static bool SetIntArray(std::string_view key, const std::vector<int>& value);
    static bool SetBoolArray(std::string_view key, const std::vector<bool>& value);
    static bool SetFloatArray(std::string_view key, const std::vector<float>& value);
    static bool SetStringArray(std::string_view key, const std::vector<std::string>& value);
    static bool SetVector3(std::string_view key, Vec3 value);

    // A picture as the bytes of its file.
    static std::string GetImage(std::string_view key);
    static void SetImage(std::string_view key, std::string_view pictureFile);

    // Collections of anything that has a JSON form. Their callers include engine/core/JsonRecords.h.
    template <class K, class V> static OrderedMap<K, V> GetDictionary(std::string_view key)
    {
        return Get<OrderedMap<K, V>>(key);
    }
    template <class T> static std::vector<T> GetList(std::string_view key)
    {
        return Get<std::vector<T>>(key);
    }
    template <class T> static std::deque<T> GetQueue(std::string_view key) { return Get<std::deque<T>>(key); }
    template <class T> static std::unordered_set<T> GetHashSet(std::string_view key)
    {
        return Get<std::unordered_set<T>>(key);
    }
    template <class T> static std::vector<T> GetStack(std::string_view key)
    {
        return Get<std::vector<T>>(key);
    }
    template <class K, class V> static void SetDictionary(std::string_view key, const OrderedMap<K, V>& value)
    {
        Set(key, value);
    }
    template <class T> static void SetList(std::string_view key, const std::vector<T>& value)
    {
        Set(key, value);
    }
    template <class T> static void SetQueue(std::string_view key, const std::deque<T>& value)
    {
        Set(key, value);
    }
    template <class T> static void SetHashSet(std::string_view key, const std::unordered_set<T>& value)
    {
        Set(key, value);
    }
    template <class T> static void SetStack(std::string_view key, const std::vector<T>& value)
    {
        Set(key, value);
    }

    // Core resources: each change of one is added up under its name and "_Change" until it is cleared.
    static void InitCoreResourcesSyncField(const std::vector<std::string>& fields);
    static bool CheckSyncKey(std::string_view key);
    static void ClearCoreResourceChange(std::string_view key);

    // The whole save as one image, which is text and can be taken in on another device. Other builds read it,
    // too:
    //     {"format":1,"values":{"MergeLevel":3,...},"checksum":"..."}
    // Older ones write no checksum.
    static std::string LoadRawBytes();
    static std::string LoadStringData() { return LoadRawBytes(); }
    static bool CanRead(
        std::string_view image); // a whole and undamaged one, in a format that this build knows
    // Replaces the whole store and the file, in a single step: whatever happens, there is the old save or the
    // new one. False, with the old one unchanged, for an image that cannot be read or stored.
    static bool AppendRaw(std::string_view image);
    // One value out of an image, without touching the store. T is int, std::int64_t, float or std::string.
    template <class T> static T ReadFromRaw(std::string_view image, std::string_view key, T defaultValue);

private:
    template <class T> static T Get(std::string_view key)
    {
        try {
            if (auto text = GetString(key); !text.empty())
                return RecordFrom<T>(text);
        } catch (const std::exception&) {
        }
        return {};
    }
    template <class T> static void Set(std::string_view key, const T& value)
    {
        SetString(key, RecordText(value));
    }
};

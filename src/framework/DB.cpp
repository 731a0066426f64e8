#include "framework/DB.h"

#include "engine/Engine.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/files/Checksum.h"
#include "engine/files/SafeFile.h"
#include "framework/tools/ZipHelper.h"

#include <map>
#include <set>

namespace {
using Value = nlohmann::json;
// Values are shared with the thread that writes them, so a change puts a new one in the old one's place.
using Store = std::map<std::string, std::shared_ptr<const Value>, std::less<>>;

// Tells a save from any other JSON text, such as a server's error.
constexpr const char* FormatName = "format";
constexpr int Format = 1;

Store store;
SafeFile saveFile;
bool isOpen = false;
bool isWriteLocked = false;
std::set<std::string, std::less<>> coreResourceKeys;

// Growing a large text step by step would take longer than writing it.
std::size_t LikelySize(const Store& values)
{
    std::size_t size = 64;
    for (const auto& [key, value] : values)
        size += key.size() + 16
            + (value->is_string() ? value->get_ref<const std::string&>().size() * 5 / 4 : 0);
    return size;
}

std::string ImageOf(const Store& values)
{
    std::string image;
    image.reserve(LikelySize(values));
    image += fmt::format("{{\"{}\":{},\"values\":{{", FormatName, Format);
    Checksum checksum;
    const char* separator = "\n";
    for (const auto& [key, value] : values) {
        image += separator;
        image += checksum.Add(key, *value);
        separator = ",\n";
    }
    image += fmt::format("\n}},\"checksum\":\"{}\"}}", checksum.Text());
    return image;
}

struct Image {
    Store values;
    nlohmann::json checksum; // null in those of older builds

    bool IsAltered() const
    {
        Checksum found;
        for (const auto& [key, value] : values)
            found.Add(key, *value);
        return checksum.is_string() && checksum != found.Text();
    }
    // Without a checksum, damage still shows where a record can't be read.
    bool IsSuspicious() const
    {
        return checksum.is_null() && std::ranges::any_of(values, [](const auto& entry) {
            const Value& value = *entry.second;
            return value.is_string() && value.get_ref<const std::string&>().starts_with('{')
                && !Value::accept(value.get_ref<const std::string&>());
        });
    }
};

// Nothing for bytes that are no save.
std::optional<Image> ParseImage(std::string_view bytes)
{
    Value read = ParseJson<Value>(bytes, false);
    if (!read.is_object() || read.value(FormatName, Value()) != Format || !read["values"].is_object())
        return std::nullopt;
    Image image { .values = {}, .checksum = read["checksum"] };
    for (auto& [key, value] : read["values"].items())
        image.values.emplace_hint(image.values.end(), key, std::make_shared<const Value>(std::move(value)));
    return image;
}

// Whether reading the value as a T gives what was written.
template <class T> bool Holds(const Value& value)
{
    if constexpr (std::is_same_v<T, int> || std::is_same_v<T, std::int64_t>)
        return value.is_number_integer() && value == Value(value.get<T>());
    else if constexpr (std::is_same_v<T, float>)
        return value.is_number_float();
    else if constexpr (std::is_same_v<T, bool>)
        return value.is_boolean();
    else if constexpr (std::is_same_v<T, std::string>)
        return value.is_string();
    else
        return value.is_array() && std::all_of(value.begin(), value.end(), Holds<typename T::value_type>);
}

template <class T> T Read(const Store& from, std::string_view key, T defaultValue)
{
    const auto found = from.find(key);
    return found != from.end() && Holds<T>(*found->second) ? found->second->get<T>() : defaultValue;
}

// False while writes are locked.
template <class T> bool Write(std::string_view key, const T& value)
{
    if (isWriteLocked)
        return false;
    auto found = store.find(key);
    if (found == store.end())
        found = store.emplace(key, nullptr).first;
    found->second = std::make_shared<const Value>(value);
    return true;
}

std::string ChangeKey(std::string_view key)
{
    return std::string(key) + "_Change";
}

template <class T> void WriteNumber(std::string_view key, T value)
{
    if (DB::CheckSyncKey(key)) {
        const std::string changeKey = ChangeKey(key);
        const T change = Read<T>(store, changeKey, 0);
        const T old = Read<T>(store, key, 0);
        if constexpr (std::is_integral_v<T>) {
            using Wrapping = std::make_unsigned_t<T>;
            Write(changeKey,
                static_cast<T>(static_cast<Wrapping>(change) + static_cast<Wrapping>(value)
                    - static_cast<Wrapping>(old)));
        } else
            Write(changeKey, change + (value - old));
    }
    Write(key, value);
}

void AddUpChange(std::string_view key, const std::vector<int>& value)
{
    const std::vector<int> old = DB::GetIntArray(key);
    if (old.empty())
        return;
    const std::size_t size = std::max(old.size(), value.size());
    std::vector<int> change = DB::GetIntArray(ChangeKey(key), 0, static_cast<int>(size));
    for (std::size_t i = 0; i < size; ++i) {
        if (i >= old.size())
            change[i] = value[i];
        else
            change[i] += (i < value.size() ? value[i] : 0) - old[i];
    }
    Write(ChangeKey(key), change);
}
}

void DB::Init()
{
    if (!isOpen)
        Open(Application::DataFolder() + "/save.json");
}

void DB::Open(const std::string& file)
{
    store.clear();
    isOpen = true;
    auto take = [](bool mayBeDamaged) {
        return [mayBeDamaged](std::string_view bytes) {
            std::optional<Image> read = ParseImage(bytes);
            if (!read || (!mayBeDamaged && (read->IsAltered() || read->IsSuspicious())))
                return false;
            store = std::move(read->values);
            return true;
        };
    };
    saveFile.Open(file, take(false), take(true));
}

void DB::Save()
{
    if (!isWriteLocked)
        saveFile.Write([values = store] { return ImageOf(values); });
}

bool DB::IsStored()
{
    return saveFile.IsStored();
}
int DB::SaveCount()
{
    return saveFile.WrittenVersions();
}
bool DB::HasFailed()
{
    return saveFile.HasFailed();
}

void DB::LockWrite()
{
    isWriteLocked = true;
}
void DB::UnlockWrite()
{
    isWriteLocked = false;
}
bool DB::IsWriteLocked()
{
    return isWriteLocked;
}

void DB::DeleteAll()
{
    store.clear();
    saveFile.Remove();
}

bool DB::HasKey(std::string_view key)
{
    return store.contains(key);
}

void DB::DeleteKey(std::string_view key)
{
    if (auto found = store.find(key); found != store.end())
        store.erase(found);
}

int DB::GetInt(std::string_view key, int defaultValue)
{
    return Read(store, key, defaultValue);
}
std::int64_t DB::GetLong(std::string_view key, std::int64_t defaultValue)
{
    return Read(store, key, defaultValue);
}
float DB::GetFloat(std::string_view key, float defaultValue)
{
    return Read(store, key, defaultValue);
}
std::string DB::GetString(std::string_view key, std::string_view defaultValue)
{
    return Read(store, key, std::string(defaultValue));
}
std::vector<int> DB::GetIntArray(std::string_view key)
{
    return Read(store, key, std::vector<int>());
}
std::vector<bool> DB::GetBoolArray(std::string_view key)
{
    return Read(store, key, std::vector<bool>());
}
std::vector<float> DB::GetFloatArray(std::string_view key)
{
    return Read(store, key, std::vector<float>());
}
std::vector<std::string> DB::GetStringArray(std::string_view key)
{
    return Read(store, key, std::vector<std::string>());
}

std::vector<int> DB::GetIntArray(std::string_view key, int defaultValue, int defaultSize)
{
    const auto size = static_cast<std::size_t>(std::max(defaultSize, 1));
    if (!HasKey(key))
        return std::vector<int>(size, defaultValue);
    std::vector<int> stored = GetIntArray(key);
    stored.resize(std::max(size, stored.size()));
    return stored;
}

Vec3 DB::GetVector3(std::string_view key)
{
    const std::vector<float> parts = GetFloatArray(key);
    return parts.size() == 3 ? Vec3 { parts[0], parts[1], parts[2] } : Vec3 {};
}

std::string DB::GetImage(std::string_view key)
{
    try {
        return ZipHelper::FromBase64(GetString(key));
    } catch (const std::runtime_error&) {
        return {}; // some other text
    }
}

void DB::SetInt(std::string_view key, int value)
{
    WriteNumber(key, value);
}
void DB::SetLong(std::string_view key, std::int64_t value)
{
    WriteNumber(key, value);
}
void DB::SetFloat(std::string_view key, float value)
{
    WriteNumber(key, value);
}
void DB::SetString(std::string_view key, std::string_view value)
{
    Write(key, value);
}
void DB::SetImage(std::string_view key, std::string_view pictureFile)
{
    Write(key, ZipHelper::ToBase64(pictureFile));
}

bool DB::SetIntArray(std::string_view key, const std::vector<int>& value)
{
    if (value.empty())
        return false;
    if (CheckSyncKey(key))
        AddUpChange(key, value);
    return Write(key, value);
}
bool DB::SetBoolArray(std::string_view key, const std::vector<bool>& value)
{
    return !value.empty() && Write(key, value);
}
bool DB::SetFloatArray(std::string_view key, const std::vector<float>& value)
{
    return Write(key, value);
}
bool DB::SetStringArray(std::string_view key, const std::vector<std::string>& value)
{
    return !value.empty() && Write(key, value);
}
bool DB::SetVector3(std::string_view key, Vec3 value)
{
    return Write(key, std::vector { value.x, value.y, value.z });
}

void DB::InitCoreResourcesSyncField(const std::vector<std::string>& fields)
{
    coreResourceKeys.insert(fields.begin(), fields.end());
}

bool DB::CheckSyncKey(std::string_view key)
{
    return coreResourceKeys.contains(key);
}

void DB::ClearCoreResourceChange(std::string_view key)
{
    if (CheckSyncKey(key))
        DeleteKey(ChangeKey(key));
}

std::string DB::LoadRawBytes()
{
    return ImageOf(store);
}

bool DB::CanRead(std::string_view image)
{
    const std::optional<Image> read = ParseImage(image);
    return read && !read->IsAltered();
}

bool DB::AppendRaw(std::string_view image)
{
    std::optional<Image> read = ParseImage(image);
    if (!read || read->IsAltered()) {
        Log::Error("A save of {} bytes cannot be read. The present one stays", image.size());
        return false;
    }
    saveFile.Write([&values = read->values] { return ImageOf(values); });
    if (!saveFile.Finish()) {
        Log::Error("A save that was taken in cannot be stored. The present one stays");
        return false;
    }
    store = std::move(read->values);
    return true;
}

template <class T> T DB::ReadFromRaw(std::string_view image, std::string_view key, T defaultValue)
{
    const std::optional<Image> read = ParseImage(image);
    return read && !read->IsAltered() ? Read(read->values, key, defaultValue) : defaultValue;
}
template int DB::ReadFromRaw(std::string_view, std::string_view, int);
template std::int64_t DB::ReadFromRaw(std::string_view, std::string_view, std::int64_t);
template float DB::ReadFromRaw(std::string_view, std::string_view, float);
template std::string DB::ReadFromRaw(std::string_view, std::string_view, std::string);

/*
 * Carries a table of fields between the player's record in memory, the save on the device and his
 * account in the cloud. Each tag points straight at its field, so the field must outlive the
 * table. Toward the device, a rule weighs the field against the account's value, and what it picks
 * goes into both the field and the save. Toward the cloud, the result is only put into the account
 * object, which the caller then has to save. Overloads by type let one generic path serve numbers,
 * text and lists.
 */
#include "cloud/CloudSyncManager.h"

#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "shell/StringHelper.h"

namespace {
using enum CloudSyncManager::SyncMode;
using Mode = CloudSyncManager::SyncMode;
using Numbers = std::vector<int>;

constexpr const char* FirstSyncKey = "CloudSync_FirstInstall";

// --- Values in the save ---

void Store(const std::string& key, int value)
{
    DB::SetInt(key, value);
}
void Store(const std::string& key, std::int64_t value)
{
    DB::SetLong(key, value);
}
void Store(const std::string& key, float value)
{
    DB::SetFloat(key, value);
}
void Store(const std::string& key, const std::string& value)
{
    DB::SetString(key, value);
}
void Store(const std::string& key, const Numbers& value)
{
    DB::SetIntArray(key, value);
}

// The second argument carries no value: its type alone picks the overload, so that a template can
// write Read(key, T {}).
int Read(const std::string& key, int)
{
    return DB::GetInt(key);
}
std::int64_t Read(const std::string& key, std::int64_t)
{
    return DB::GetLong(key);
}
float Read(const std::string& key, float)
{
    return DB::GetFloat(key);
}

// --- Values in the account; a missing one is 0 ---

template <class T> T FromServer(const CloudUser& user, const std::string& key, const T&)
{
    return user.Has(key) ? user[key].get<T>() : T {};
}
// Lists are kept in the account as text. The local list serves only for its length, which the
// parser gets as the number of places.
Numbers FromServer(const CloudUser& user, const std::string& key, const Numbers& local)
{
    return StringHelper::TransStringToIntArray(
        CloudFields::TextOf(user[key]), static_cast<int>(local.size()));
}

template <class T> Json ToServer(const T& value)
{
    return value;
}
Json ToServer(const Numbers& value)
{
    return StringHelper::TransArrayIntToString(value);
}

// --- Rules ---

template <class T> T Choose(Mode mode, T a, T b)
{
    return mode == UseBetter ? std::max(a, b) : std::min(a, b);
}
// With UseBetter, { 3, 8 } and { 5, 2 } give { 5, 8 }. The loop runs over the places of a, so b
// must have at least as many.
Numbers Choose(Mode mode, const Numbers& a, const Numbers& b)
{
    Numbers chosen;
    for (std::size_t i = 0; i < a.size(); ++i)
        chosen.push_back(Choose(mode, a[i], b[i]));
    return chosen;
}

// A server value of 100 and a noted change of 20 match a local 120, but not a local 50.
template <class T> bool IsServerPlusChange(const std::string& key, T local, T server)
{
    return local == server + Read(key + "_Change", T {});
}
bool IsServerPlusChange(const std::string& key, const Numbers& local, const Numbers& server)
{
    const Numbers change = DB::GetIntArray(key + "_Change", 0, static_cast<int>(local.size()));
    for (std::size_t i = 0; i < local.size(); ++i)
        if (local[i] != server[i] + change[i])
            return false;
    // An empty list proves nothing, so it counts as no match and Merged takes the server's.
    return !local.empty();
}

// Gives the value that the device is to take, or nothing when field and save stay as they are, as
// with UseClient, Customer and, for lists, UseServer. Mix keeps the local value in every sync
// after the first; in the first, only if it is the server's plus the noted change.
template <class T>
std::optional<T> Merged(const CloudSyncManager::SyncTag& tag, const T& local, const T& server, bool isFirst)
{
    constexpr bool IsText = std::is_same_v<T, std::string>;
    const Mode mode = tag.toClient;
    // Text must be left out at compile time, since Read has no overload for it.
    if constexpr (!IsText) {
        if (mode == UseBetter || mode == UseLower)
            return Choose(mode, local, server);
        if (mode == Mix)
            return !isFirst || IsServerPlusChange(tag.key, local, server) ? local : server;
    }
    return mode == UseServer && !std::is_same_v<T, Numbers> ? std::optional(server) : std::nullopt;
}
}

void CloudSyncManager::SetSyncLocalObject(std::vector<SyncTag> fields)
{
    tags = std::move(fields);
}

void CloudSyncManager::AddCustomerSyncMethod(const std::string& key, Action toClient, Action toCloud)
{
    customers[key] = { std::move(toClient), std::move(toCloud) };
}

Json CloudSyncManager::GetNeedSyncData() const
{
    Json values = Json::object();
    for (const SyncTag& tag : tags)
        std::visit([&](const auto* field) { values[tag.key] = ToServer(*field); }, tag.field);
    return values;
}

void CloudSyncManager::SyncDataToClient(const CloudUser& user)
{
    // Read once and set before the merging, so that all tags of this run get the same answer and
    // the next run is not the first, even if a field fails.
    const bool isFirst = DB::GetInt(FirstSyncKey) == 0;
    DB::SetInt(FirstSyncKey, 1);
    for (const SyncTag& tag : tags) {
        // A try for each tag: a field that throws is logged, and the others are still merged.
        try {
            ToClient(tag, user, isFirst);
        } catch (const std::exception& e) {
            GameDebug::LogError("Cloud", "自动同步错误，请检查LocalUser中的配置 {}err:{}", tag.key, e.what());
        }
    }
}

void CloudSyncManager::ToClient(const SyncTag& tag, const CloudUser& user, bool isFirst) const
{
    if (const auto found = customers.find(tag.key); tag.toClient == Customer && found != customers.end())
        found->second.toClient();
    const auto merge = [&](auto* field) {
        if (const auto merged = Merged(tag, *field, FromServer(user, tag.key, *field), isFirst)) {
            *field = *merged;
            Store(tag.key, *merged);
        }
    };
    std::visit(merge, tag.field);
    if (tag.toClient == Mix) {
        // Only now, as Merged needs the change for its comparison in the first sync.
        DB::DeleteKey(tag.key + "_Change");
        DB::SetInt("Mix" + tag.key, 1);
    }
}

void CloudSyncManager::SyncDataToCloud(CloudUser& user) const
{
    for (const SyncTag& tag : tags) {
        try {
            ToCloud(tag, user);
        } catch (const std::exception& e) {
            GameDebug::LogError("Cloud", "自动同步错误，请检查LocalUser中的配置 {}err:{}", tag.key, e.what());
        }
    }
}

void CloudSyncManager::ToCloud(const SyncTag& tag, CloudUser& user) const
{
    if (const auto found = customers.find(tag.key); tag.toServer == Customer && found != customers.end())
        found->second.toCloud();
    const auto merge = [&]<class T>(const T* field) {
        constexpr bool IsText = std::is_same_v<T, std::string>, IsList = std::is_same_v<T, Numbers>;
        if (tag.toServer == UseClient && !IsList)
            user.Set(tag.key, ToServer(*field));
        // The account's own value takes part, so a device that is behind cannot lower it: with
        // UseBetter, a local 7 and a server 9 send 9.
        if constexpr (!IsText)
            if (tag.toServer == UseBetter || tag.toServer == UseLower)
                user.Set(tag.key, ToServer(Choose(tag.toServer, *field, FromServer(user, tag.key, *field))));
    };
    std::visit(merge, tag.field);
}

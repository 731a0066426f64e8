/*
 * Mirrors the remote settings in the device's preferences, from which the getters read, so values
 * of an earlier run serve until a fetch brings new ones. LoadServerFlag starts a fetch, and its
 * answer leads through OnFetched to KeepValues and then to the waiting callbacks. Update can start
 * one more fetch some time after a given condition has come true. A stored list of names tells
 * which preferences belong to these settings.
 */
#include "sdk/FireBaseFlag.h"

#include "engine/core/Clock.h"
#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Strings.h"
#include "engine/files/Preferences.h"
#include "framework/tools/SerializableList.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"

namespace {
constexpr std::string_view Tag = "FirebaseFlag";
constexpr std::string_view KeysKey = "FireBaseFlag_LocalKeys";
constexpr float ConditionDelay = 30;

std::string PreferenceOf(std::string_view key)
{
    return std::string(Tag) + std::string(key);
}

std::vector<std::string> KnownKeys()
{
    SerializableList<std::string> keys;
    const std::string text = Preferences::GetString(KeysKey);
    if (!text.empty() && !ParseRecord(text, keys))
        PluginDebug::LogError(Tag, "The names of remote settings cannot be read: {}", text);
    return keys.data;
}

// Whole numbers are kept as such, with 32 bits; everything else is text.
void Keep(const std::string& preference, const std::string& value)
{
    // A blank value removes the preference, so that GetIntFlag gives the caller's default again.
    if (Strings::IsBlank(value))
        Preferences::Delete(preference);
    else if (const auto number = Strings::ToNumber<std::int64_t>(value))
        Preferences::SetInt(preference, static_cast<int>(*number));
    else
        Preferences::SetString(preference, value);
    PluginDebug::Log(Tag, "Key = {} Value = {}", preference, value);
}
}

int FireBaseFlag::GetIntFlag(std::string_view key, int defaultValue)
{
    return Preferences::GetInt(PreferenceOf(key), defaultValue);
}

std::string FireBaseFlag::GetStringFlag(std::string_view key)
{
    return Preferences::GetString(PreferenceOf(key));
}

bool FireBaseFlag::IsActive() const
{
    return QuillvanePlugin::Firebase.Active();
}

// --- Fetching ---

void FireBaseFlag::LoadServerFlag(const std::string&)
{
    if (!IsActive() || state == State::Fetching)
        return;
    // Set before the call, so that an answer given at once is not overwritten by Fetching.
    state = State::Fetching;
    OutsideServices::Current().remoteSettings->Fetch([this, alive = std::weak_ptr(life)](bool hasNew) {
        PluginDebug::Log(Tag, "RemoteConfig: result = {}", hasNew);
        // The answer may come after this object is gone. The weak pointer expires with `life`, and
        // then `this` must not be touched.
        if (!alive.expired())
            OnFetched();
    });
}

void FireBaseFlag::OnFetched()
{
    state = State::Complete;
    KeepValues(*OutsideServices::Current().remoteSettings);
    // State and values are in place before the callbacks run, so they can read the new settings.
    // The list is emptied first: each callback runs once, and one that registers another leaves
    // this loop undisturbed.
    for (const Action& callback : std::exchange(onCompletes, {}))
        callback();
}

// Without any value there was no answer: those of earlier runs hold on.
void FireBaseFlag::KeepValues(const RemoteSettings& settings)
{
    const std::vector<std::string> keys = settings.Keys();
    if (keys.empty())
        return;
    // Must read the old list of names before it is replaced below. With a and b known and b and c
    // fetched, a is deleted and b and c are written.
    for (const std::string& known : KnownKeys())
        if (!Contains(keys, known))
            Preferences::Delete(PreferenceOf(known));
    Preferences::SetString(KeysKey, RecordText(SerializableList<std::string> { keys }));
    for (const std::string& key : keys)
        Keep(PreferenceOf(key), settings.Value(key));
}

void FireBaseFlag::OnComplete(Action callback)
{
    onCompletes.push_back(std::move(callback));
}

void FireBaseFlag::SetLoadCondition(std::function<bool()> condition)
{
    loadCondition = std::move(condition);
    conditionFetchStartTime = 0;
}

void FireBaseFlag::Update()
{
    if (!IsActive() || !loadCondition)
        return;
    // Once the condition has held it is not asked again, even if it turns false. If it first holds
    // at game time 100, the fetch starts at 130.
    if (conditionFetchStartTime == 0 && loadCondition())
        conditionFetchStartTime = Clock::GameTime() + ConditionDelay;
    if (conditionFetchStartTime == 0 || Clock::GameTime() < conditionFetchStartTime)
        return;
    // Cleared so that one condition leads to one fetch at most.
    loadCondition = nullptr;
    LoadServerFlag({});
}

void FireBaseFlag::ClearCache()
{
    for (const std::string& key : KnownKeys())
        Preferences::Delete(PreferenceOf(key));
    // The list goes last, as the loop needs it to find the preferences.
    Preferences::Delete(KeysKey);
}

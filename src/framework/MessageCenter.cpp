#include "framework/MessageCenter.h"

#include <map>
#include <string>

struct Listeners {
    Event<MessageCenter::Values> withValues;
    Event<> plain;
};

static std::map<std::string, Listeners, std::less<>> listenersByKey;

static Listeners& ListenersFor(std::string_view key)
{
    auto found = listenersByKey.find(key);
    return found != listenersByKey.end() ? found->second : listenersByKey[std::string(key)];
}

void MessageCenter::AddListener(std::string_view key, Message message)
{
    ListenersFor(key).withValues.Add(std::move(message));
}

void MessageCenter::AddListener(std::string_view key, MessageNoParam message)
{
    ListenersFor(key).plain.Add(std::move(message));
}

void MessageCenter::RemoveListener(std::string_view key, const Message& message)
{
    if (auto found = listenersByKey.find(key); found != listenersByKey.end())
        found->second.withValues.Remove(message);
}

void MessageCenter::RemoveListener(std::string_view key, const MessageNoParam& message)
{
    if (auto found = listenersByKey.find(key); found != listenersByKey.end())
        found->second.plain.Remove(message);
}

void MessageCenter::Deliver(std::string_view key, Values values)
{
    auto found = listenersByKey.find(key);
    if (found == listenersByKey.end())
        return;
    // Names stay in the map for good, so a listener may clear everything.
    found->second.withValues(values);
    found->second.plain();
}

void MessageCenter::ClearMessage()
{
    for (auto& [key, listeners] : listenersByKey)
        listeners = {};
}

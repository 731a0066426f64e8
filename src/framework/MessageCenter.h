#pragma once

#include "engine/core/Action.h"

#include <any>
#include <span>
#include <string_view>

// The bus of named messages: a feature announces a change, and everyone who listens to that name hears of it
// at once, inside the sender's call.
class MessageCenter {
public:
    using Values = std::span<const std::any>;
    using Message = Callback<Values>;
    using MessageNoParam = Action;

    static void AddListener(std::string_view key, Message message);
    static void AddListener(std::string_view key, MessageNoParam message);
    // Takes out the newest listener equal to this one: made from the same object and member, or a copy.
    static void RemoveListener(std::string_view key, const Message& message);
    static void RemoveListener(std::string_view key, const MessageNoParam& message);

    // First to the listeners that take values, then to the others.
    template <class... T> static void SendMessage(std::string_view key, const T&... values)
    {
        const std::any list[sizeof...(T) + 1] { std::any(values)... };
        Deliver(key, { list, sizeof...(T) });
    }
    static void ClearMessage();

private:
    static void Deliver(std::string_view key, Values values);
};

#pragma once

#include "engine/core/Clock.h"
#include "engine/core/JsonRecords.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

// The members of a record in the cloud as the game has them, and how the server's copy differs: a save sends
// only that. Values that read the same, such as 1 and "1", are the same.
class CloudFields {
public:
    CloudFields() = default;
    explicit CloudFields(Json fromServer);

    const Json& All() const { return members; }
    bool Has(std::string_view name) const { return members.contains(name); }
    const Json& operator[](std::string_view name) const; // an empty text when there is none
    // The default when it is missing or something else. T is int, std::int64_t, bool or std::string.
    template <class T> T Get(std::string_view name, T defaultValue = {}) const
    {
        Read(name, defaultValue);
        return defaultValue;
    }
    Ticks GetTime(std::string_view name) const; // 0 when there is none
    void Set(std::string_view name, Json value);
    // Only those of these names stay.
    void Keep(const std::set<std::string_view>& names);

    Json Changes() const; // what the server lacks
    // What was sent has got there.
    void OnSaved(const Json& sent);
    // The server tells in its answer what it has made of them. Of the others it is not known, so that they
    // are sent again.
    void OnSaved(const Json& sent, const Json& answer);
    void Take(const Json& fromServer);

    static std::string TextOf(const Json& value);

private:
    // These leave the value as it is when the member can't be read as one.
    void Read(std::string_view name, std::int64_t& value) const;
    void Read(std::string_view name, int& value) const;
    void Read(std::string_view name, bool& value) const;
    void Read(std::string_view name, std::string& value) const;

    void Take(const std::string& name, const Json& value);

    Json members = Json::object();
    // The server's text of each member that was changed here; none when it has none, or an unknown one.
    std::map<std::string, std::optional<std::string>, std::less<>> changed;
};

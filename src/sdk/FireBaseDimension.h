#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// App analytics and reports of crashes.
class FireBaseDimension {
public:
    static constexpr std::string_view Login = "login";
    static constexpr std::string_view Level_Up = "level_up";
    static constexpr std::string_view Earn_Virtual_Currency = "earn_virtual_currency";
    static constexpr std::string_view Spend_Virtual_Currency = "spend_virtual_currency";
    static constexpr std::string_view Level = "level"; // a parameter

    struct FireBaseParameter {
        std::string name;
        std::variant<std::string, std::int64_t> value;
    };

    void LogEvent(std::string_view name, const std::vector<FireBaseParameter>& parameters = {});
    void SetUserProperty(std::string_view key, std::string_view value);
    void ReportException(std::string_view message); // something went wrong, but the game goes on
};

#pragma once

#include <string_view>

// App analytics.
class FireBaseDimension {
public:
    void LogEvent(std::string_view name) { }
};

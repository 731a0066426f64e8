#pragma once

#include <string_view>

// Tells the advertisers which of their players get how far.
class AF {
public:
    void LogEvent(std::string_view name);
};

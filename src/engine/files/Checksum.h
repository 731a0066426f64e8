#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

// Tells whether a file still holds the values that were written. What lies between them does not count, so a
// text may be laid out anew on its way.
class Checksum {
public:
    // Counts a value in. Answers both as a member of a JSON object: "name":value
    std::string Add(std::string_view name, const nlohmann::json& value);
    std::string Text() const; // 16 hexadecimal digits

private:
    std::uint64_t sum = 14695981039346656037u;
};

/*
 * Mixes the compact text of each name and value byte by byte into a 64-bit sum, so their order
 * counts too.
 */
#include "engine/files/Checksum.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

std::string Checksum::Add(std::string_view name, const nlohmann::json& value)
{
    auto textOf = [](const nlohmann::json& json) {
        // Invalid UTF-8 is replaced, where dump would otherwise throw.
        return json.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    };
    std::string member = textOf(name);
    member += ':';
    member += textOf(value);
    for (const char c : member)
        sum = (sum ^ static_cast<unsigned char>(c)) * 1099511628211u;
    return member;
}

std::string Checksum::Text() const
{
    return fmt::format("{:016x}", sum);
}

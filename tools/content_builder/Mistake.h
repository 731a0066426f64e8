#pragma once

#include <fmt/format.h>
#include <stdexcept>
#include <string>

// What is wrong with the content, told to whoever wrote it: "content/…/food.json:12: expected …".
class Mistake : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
    Mistake(const std::string& file, int line, const std::string& text)
        : std::runtime_error(
            line > 0 ? fmt::format("{}:{}: {}", file, line, text) : fmt::format("{}: {}", file, text))
    {
    }
};

#pragma once

#include "engine/core/Json.h"

#include <cstddef>
#include <string>
#include <string_view>

// What outside services are told, one JSON object a line, for those who work on the game:
//     {"time":"2026-03-01 12:00:00.250","service":"design","report":"event","name":"BuyHeart1","value":100}
// Nothing is written unless the file is there, so players have none. It never grows beyond its limit; the
// oldest lines go first.
class ReportFile {
public:
    explicit ReportFile(std::string path_, std::size_t limit_ = 1'000'000);

    // Addresses are taken out of the texts.
    void Write(std::string_view service, std::string_view report, const Json& fields);

private:
    void Shorten();

    std::string path;
    std::size_t limit;
    bool isOpen;
    std::size_t size = 0;
};

#pragma once

#include <stdexcept>
#include <string>

// Thrown to answer a request with an error.
struct Refusal : std::runtime_error {
    Refusal(int httpStatus, const std::string& why)
        : std::runtime_error(why)
        , status(httpStatus)
    {
    }
    int status;
};

/*
 * Writes the exception now being handled to the log; it must run inside a catch block, because a
 * bare throw with no current exception ends the program.
 */
#include "engine/core/Guard.h"

#include "engine/core/Log.h"

#include <exception>

void LogException(std::string_view where)
{
    try {
        throw;
    } catch (const std::exception& e) {
        Log::ErrorOnce(fmt::format("{} ended with an exception: {}", where, e.what()));
    } catch (...) {
        Log::ErrorOnce(fmt::format("{} ended with an unknown exception", where));
    }
}

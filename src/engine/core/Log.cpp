#include "engine/core/Log.h"

#include <cstdio>
#include <mutex>
#include <unordered_set>

namespace Log {
namespace {
std::function<void(bool, std::string_view)> readAlong;

void Put(std::FILE* file, bool isError, std::string_view line)
{
    static std::recursive_mutex mutex; // files are written on other threads
    const std::lock_guard lock(mutex);
    // On a full disk the line is lost; nothing else may come of it.
    std::fwrite(line.data(), 1, line.size(), file);
    std::fputc('\n', file);
    if (readAlong)
        readAlong(isError, line);
}
}

void Write(std::string_view line)
{
    Put(stdout, false, line);
}
void WriteError(std::string_view line)
{
    Put(stderr, true, line);
}

void ErrorOnce(std::string_view line)
{
    static std::unordered_set<std::string> written;
    if (written.emplace(line).second)
        WriteError(line);
}

void SetSink(std::function<void(bool, std::string_view)> sink)
{
    readAlong = std::move(sink);
}
}

#include "Cache.h"

#include "SourceJson.h"
#include "framework/bundles/BundleManifest.h"

#include <chrono>
#include <random>
#include <sstream>

#include <fmt/format.h>

namespace fs = std::filesystem;

namespace {
// A line with the number of parts and their sizes, then the parts.
std::string Join(const Cache::Parts& parts)
{
    std::string joined = std::to_string(parts.size());
    for (const std::string& part : parts)
        joined += " " + std::to_string(part.size());
    joined += "\n";
    for (const std::string& part : parts)
        joined += part;
    return joined;
}

Cache::Parts Split(const std::string& joined)
{
    std::size_t begin = joined.find('\n') + 1, count = 0;
    std::istringstream sizes(joined.substr(0, begin));
    sizes >> count;
    Cache::Parts parts;
    for (std::size_t size = 0; parts.size() < count && sizes >> size; begin += size)
        parts.push_back(joined.substr(begin, size));
    return parts;
}
}

Cache::Cache(fs::path cacheFolder, std::string_view makerVersion)
    : folder(std::move(cacheFolder))
    , version(makerVersion)
{
    fs::create_directories(folder);
}

Cache::Parts Cache::Get(std::string_view inputs, const std::function<Parts()>& make) const
{
    const fs::path file = folder / BundleManifest::HashOf(version + std::string { inputs });
    if (fs::exists(file)) {
        fs::last_write_time(file, fs::file_time_type::clock::now());
        return Split(ReadFile(file));
    }
    Parts made = make();
    // Two builds may make the same at the same time.
    const fs::path unfinished = fmt::format("{}.{}", file.string(), std::random_device {}());
    WriteFile(unfinished, Join(made));
    fs::rename(unfinished, file);
    return made;
}

void Cache::RemoveOld() const
{
    const auto limit = fs::file_time_type::clock::now() - std::chrono::days(30);
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        if (entry.last_write_time() < limit)
            fs::remove(entry);
}

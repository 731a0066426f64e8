#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Keeps what was costly to make, by the digest of everything that it was made from and of its maker.
class Cache {
public:
    Cache(std::filesystem::path folder, std::string_view makerVersion);

    using Parts = std::vector<std::string>;
    // What `make` answers, now or the last time with equal inputs. Any thread may ask.
    Parts Get(std::string_view inputs, const std::function<Parts()>& make) const;
    // Removes what has not been used for a month.
    void RemoveOld() const;

private:
    std::filesystem::path folder;
    std::string version;
};

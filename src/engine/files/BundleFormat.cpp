#include "engine/files/BundleFormat.h"

std::string BundleNames::ToLower(std::string_view text)
{
    std::string lower { text };
    for (char& c : lower)
        c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    return lower;
}

std::string BundleFile::KeyOf(std::string_view path)
{
    path.remove_prefix(path.rfind('/') + 1); // npos + 1 is 0
    return BundleNames::ToLower(path.substr(0, path.rfind('.')));
}

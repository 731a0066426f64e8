#include "framework/bundles/BundleVersion.h"

#include <algorithm>

namespace {
auto IsOf(std::string_view bundle)
{
    return [bundle](const BundleVersionItem& item) { return item.bundle == bundle; };
}
}

const BundleVersionItem* BundleVersion::Find(std::string_view bundle) const
{
    const auto found = std::find_if(values.begin(), values.end(), IsOf(bundle));
    return found == values.end() ? nullptr : &*found;
}

void BundleVersion::Put(BundleVersionItem item)
{
    const auto found = std::find_if(values.begin(), values.end(), IsOf(item.bundle));
    if (found == values.end())
        values.push_back(std::move(item));
    else
        *found = std::move(item);
}

bool BundleVersion::Remove(std::string_view bundle)
{
    return std::erase_if(values, IsOf(bundle)) > 0;
}

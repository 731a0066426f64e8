#pragma once

#include "engine/scene/Asset.h"

#include <string>
#include <string_view>
#include <unordered_map>

class BundleAsset;

// Finds the assets of all loaded bundles by name, in any case. Of two with the same name the first stays.
class AssetIndex {
public:
    struct Entry {
        BundleAsset* bundle = nullptr;
        std::string path;
        bool isSprite = false;
        Ref<Asset> asset; // once it has been asked for
    };

    void Add(BundleAsset& bundle);
    void Remove(const BundleAsset& bundle);
    // Asks the bundle again for each of its assets.
    void Forget(const BundleAsset& bundle);
    void Clear() { entries.clear(); }
    Entry* Find(std::string_view name);

private:
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view name) const;
    };
    struct Equal {
        using is_transparent = void;
        bool operator()(std::string_view a, std::string_view b) const;
    };
    std::unordered_map<std::string, Entry, Hash, Equal> entries;
};

#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class BundleFile;

// A loaded bundle with its sprite atlases. An atlas may have a small form under its name and "_low"; which of
// the two is loaded is the player's choice of picture quality.
class BundleAsset {
public:
    static bool WantsLowQuality(); // the player's choice
    static bool IsLow(std::string_view atlas);

    BundleAsset(std::string bundleName, std::string hash, std::unique_ptr<BundleFile> bundleFile);
    ~BundleAsset();

    const std::string& GetName() const { return name; }
    const std::string& GetHash128() const { return hash128; }
    BundleFile& File() const { return *file; }

    // Throws for an atlas that the bundle does not have.
    void LoadSpriteAtlas(std::string_view atlas);
    void LoadAllSpriteAtlas(); // unless there are some already
    void LoadUnloadSpriteAtlas(); // those not loaded yet

private:
    bool HasAtlas(std::string_view atlas) const { return loadedAtlases.contains(atlas); }
    bool TryLoad(const std::string& atlas);

    std::string name, hash128;
    std::unique_ptr<BundleFile> file;
    std::set<std::string, std::less<>> loadedAtlases;
};

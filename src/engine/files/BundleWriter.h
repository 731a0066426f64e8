#pragma once

#include "engine/files/BundleFile.h"

// Puts a bundle together, for the tool that builds the content.
class BundleWriter {
public:
    explicit BundleWriter(std::string_view bundleName = {})
        : name(bundleName)
    {
    }

    // Packs one part of an asset. Parts may be packed on any thread and kept for the next time.
    static std::string Pack(std::string_view bytes);
    // `packedParts`: for an atlas its AtlasTable, then each page as PackedPixels; for a font the list of its
    // families, then its font files; for a sprite none; for all others one part, the file.
    void Add(std::string_view path, AssetType type, const std::vector<std::string>& packedParts);
    // The whole file. Equal assets give equal bytes.
    std::string Bytes() const;

private:
    std::string name;
    std::vector<BundleFile::Entry> entries;
    std::string data;
};

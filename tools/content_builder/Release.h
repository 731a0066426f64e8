#pragma once

#include "BundleFolder.h"

#include <set>

// Writes the folder that the game loads: bundles, catalogue, manifest and the texts that lie beside them.
class Release {
public:
    Release(std::filesystem::path contentFolder, std::filesystem::path output);

    // The bundle of the first screen, which no catalogue lists, and the texts that are needed before any
    // bundle.
    void WriteStart(const BundleFolder& start);
    // In each language, those that the first screens need: content/start/words.json names their keys.
    void WriteFirstWords(const Words& words);
    void WriteBundles(const std::vector<BundleFolder>& bundles, bool isRemote);
    // Remote settings that a server can give out, each in a file of its own.
    void WriteSettings(const std::map<std::string, Json>& settings);
    // Takes away what an earlier build has left.
    void RemoveOthers() const;

private:
    void Write(const std::filesystem::path& file, std::string_view bytes);

    std::filesystem::path contentFolder, output, server;
    std::set<std::filesystem::path> written;
};

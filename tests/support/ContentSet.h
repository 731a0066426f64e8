#pragma once

#include "engine/core/JsonRecords.h"
#include "engine/files/BundleFile.h"
#include "engine/files/BundleWriter.h"
#include "engine/files/Files.h"
#include "framework/bundles/BundleManifest.h"
#include "framework/bundles/BundleStructure.h"

#include <map>

// A set of content in which each bundle has one text, called after the bundle: "ui/ui_hud" has "ui_hud".
class ContentSet {
public:
    struct Options {
        bool isPacked = true; // with the game
        std::vector<std::string> dependencies;
    };

    explicit ContentSet(const std::map<std::string, std::string>& texts)
    {
        for (const auto& [bundle, text] : texts)
            Add(bundle, text, {});
    }
    ContentSet& Add(const std::string& bundle, const std::string& text, const Options& options)
    {
        BundleWriter writer;
        writer.Add(bundle + ".json", AssetType::Text, { BundleWriter::Pack(text) });
        files[bundle] = writer.Bytes();
        structure.Bunldes.push_back({ bundle, files[bundle].size(), {}, options.isPacked });
        manifest.bundles.push_back({ bundle, BundleManifest::HashOf(files[bundle]), options.dependencies });
        return *this;
    }

    // As the game's content folder.
    void WriteTo(const std::string& folder) const
    {
        Files::Write(folder + "/resources/BundleStructure.json", RecordText(structure));
        Files::Write(folder + "/bundles/Android", RecordText(manifest));
        for (const BundleStructure::Bundle& bundle : structure.Bunldes)
            if (bundle.local)
                Files::Write(folder + "/bundles/" + bundle.name, files.at(bundle.name));
    }

    std::map<std::string, std::string> files;
    BundleStructure structure;
    BundleManifest manifest;
};

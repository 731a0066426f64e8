#include "engine/files/BundleFile.h"
#include "engine/files/Files.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <regex>
#include <set>

namespace fs = std::filesystem;

namespace {
const fs::path Bin = fs::canonical("/proc/self/exe").parent_path();

// All names of sounds in a text. One that a number is added to stands for the first of its row.
std::set<std::string> NamesIn(const std::string& text)
{
    static const std::regex Name(R"re("((?:sound|music)_\w+)"( \+)?)re");
    std::set<std::string> names;
    for (std::sregex_iterator found(text.begin(), text.end(), Name), end; found != end; ++found)
        names.insert((*found)[1].str() + ((*found)[2].matched ? "1" : ""));
    return names;
}

std::set<std::string> PackedSounds()
{
    std::set<std::string> names;
    for (const auto& file : fs::recursive_directory_iterator(Bin / "../content/bundles")) {
        std::string error;
        if (const auto bundle = file.is_regular_file() ? BundleFile::Open(file.path(), error) : nullptr)
            for (const BundleFile::Entry& entry : bundle->Entries())
                if (entry.type == AssetType::Audio)
                    names.insert(entry.name);
    }
    return names;
}
}

// A sound that is missing is not seen by anyone who reads the code, and hardly heard by anyone who plays.
TEST(SoundNamesTest, WhatCodeAndContentPlayIsThere)
{
    const std::set<std::string> packed = PackedSounds();
    for (const char* folder : { "src", "content" })
        for (const auto& file : fs::recursive_directory_iterator(Bin / "../../.." / folder)) {
            const std::string kind = file.path().extension();
            if (kind != ".cpp" && kind != ".h" && kind != ".json")
                continue;
            for (const std::string& name : NamesIn(Files::Read(file.path()).value_or("")))
                EXPECT_TRUE(packed.contains(name)) << name << " in " << file.path();
        }
}

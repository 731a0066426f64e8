#include "engine/files/Files.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <regex>
#include <set>

namespace fs = std::filesystem;

namespace {
const fs::path Content = fs::canonical("/proc/self/exe").parent_path() / "../../../content";

// What the only group of the expression finds, everywhere in a file.
std::set<std::string> FindAll(const fs::path& file, const std::regex& expression)
{
    const std::string text = Files::Read(file).value_or("");
    std::set<std::string> found;
    for (std::sregex_iterator match(text.begin(), text.end(), expression), end; match != end; ++match)
        found.insert((*match)[1]);
    return found;
}
}

// Who sees an item in a speech bubble takes it for the item.
TEST(PicturesTest, WhatABubbleSaysIsNoItem)
{
    const std::set<std::string> signs = FindAll(Content / "bundles/ui/ui_game/sprites/board_atlas/board.json",
        std::regex(R"re("frame": "tip", "picture": "([^"]+)" )re"));
    EXPECT_GE(signs.size(), 5);
    const std::regex itemPicture(R"re(\["[^"]+", (?:\{ (?:"frame": "tinted", )?"picture": )?"([^"]+)")re");
    for (const auto& file : fs::directory_iterator(Content / "items/chains"))
        for (const std::string& picture : FindAll(file.path(), itemPicture))
            EXPECT_FALSE(signs.contains(picture)) << picture << " in " << file.path();
}

/*
 * Guards the wording of the English texts and the completeness of the translations. The first test
 * searches the English word files with a regular expression. The second runs the content builder
 * that lies beside the binary and expects it to succeed and to report nothing.
 */
#include "engine/files/Files.h"
#include "support/TestFolder.h"

#include <filesystem>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <regex>

namespace fs = std::filesystem;

// "1 coins" is no English: the number goes behind the word.
TEST(TextsTest, NumbersMayBeOne)
{
    const fs::path bin = fs::canonical("/proc/self/exe").parent_path();
    // Finds a number followed by a counted plural or by another number: "{0} coins" is caught,
    // "Coins: {0}" is not. The outer parts widen the match to the whole quoted text for the
    // message.
    const std::regex plural(
        R"re([^"]*\{\d\} (more )?(\{\d\}|(coin|diamond|star|item|order|present|video|minute|hour|day|time)s\b)[^"]*)re");
    for (const auto& file : fs::directory_iterator(bin / "../../../content/bundles/language/lang_en/words")) {
        const std::string text = Files::Read(file.path()).value_or("");
        std::smatch found;
        EXPECT_FALSE(std::regex_search(text, found, plural)) << file.path() << ": " << found.str();
    }
}

// A changed English text needs its translations anew: they go by it.
TEST(TextsTest, EveryLanguageHasAllTexts)
{
    const fs::path bin = fs::canonical("/proc/self/exe").parent_path();
    const TestFolder folder;
    const std::string told = folder / "told";
    // Errors go to the same file, so they too would break the expected silence.
    const std::string command = fmt::format(
        "cd {}/../../.. && {}/content_builder --missing > {} 2>&1", bin.string(), bin.string(), told);
    EXPECT_EQ(std::system(command.c_str()), 0);
    EXPECT_EQ(Files::Read(told), "");
}

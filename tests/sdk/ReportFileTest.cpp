/*
 * Checks that reports go to a file that exists already, that the file stays within its limit, and
 * that addresses are blanked out.
 */
#include "sdk/outside/local/ReportFile.h"

#include "engine/core/JsonRecords.h"
#include "engine/files/Files.h"
#include "support/TestFolder.h"

#include <gmock/gmock.h>

class ReportFileTest : public testing::Test {
protected:
    TestFolder folder;
    std::string path = folder / "reports.jsonl";
};

TEST_F(ReportFileTest, PlayersHaveNone)
{
    ReportFile(path).Write("design", "event", { { "name", "Hello" } });
    EXPECT_FALSE(Files::Exists(path));
}

TEST_F(ReportFileTest, KeepsToItsLimitAndTheNewestLines)
{
    constexpr std::size_t Limit = 2000;
    Files::Write(path, "");
    ReportFile file(path, Limit);
    for (int i = 0; i < 200; ++i) {
        file.Write("design", "event", { { "value", i } });
        // Checked after each line, because the file is cut while it grows and must not exceed the
        // limit even for a moment.
        ASSERT_LE(Files::Read(path)->size(), Limit);
    }
    const std::string text = *Files::Read(path);
    EXPECT_EQ(Json::parse(text.substr(0, text.find('\n')))["service"], "design") << "no half lines";
    EXPECT_THAT(text, testing::EndsWith("\"value\":199}\n"));
    // Cutting must leave a fair part of the history, here more than 666 bytes.
    EXPECT_GT(text.size(), Limit / 3);
}

TEST_F(ReportFileTest, HasNoAddresses)
{
    Files::Write(path, "");
    ReportFile(path).Write("app", "exception",
        { { "message", "Nothing from https://cdn.example.com/a?key=1, nor 192.168.0.7:80" },
            { "more", { "write to nell@example.com now" } } });
    // The port goes with the address but the comma after the link stays, and texts inside lists
    // are treated as well.
    EXPECT_THAT(*Files::Read(path),
        testing::HasSubstr(
            R"("message":"Nothing from <address>, nor <address>","more":["write to <address> now"])"));
}

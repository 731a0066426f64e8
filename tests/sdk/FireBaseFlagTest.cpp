/*
 * Checks that flags fetched from a server at launch are kept on the device and can be read as
 * numbers or text. Fetch sets the server's next answer, restarts the game and waits until it has
 * been received.
 */
#include "framework/CloudFlag.h"
#include "sdk/SdkTest.h"
#include "shell/MergeProjectSetting.h"
#include "support/TestServer.h"

class FireBaseFlagTest : public SdkTest {
protected:
    FireBaseFlagTest()
    {
        // An empty answer plays a server that fails with status 500.
        server.Get("/settings", [this](const auto&, httplib::Response& response) {
            response.status = answer.empty() ? 500 : 200;
            response.set_content(answer, "application/json");
        });
        MergeProjectSetting::GetCurrent()->serviceUrl = server.Url();
    }
    void Fetch(const std::string& newAnswer)
    {
        answer = newAnswer;
        Restart();
        WaitForAnswers();
    }

    // The server is declared last and so destroyed first, before the text its handler reads.
    std::string answer;
    TestServer server;
};

TEST_F(FireBaseFlagTest, KeepsWhatWasFetchedLast)
{
    Fetch(
        R"({ "Count": 12, "Text": "12", "Part": 12.5, "Large": 4294967297, "Word": "abc", "Record": { "a": 1 } })");
    const auto expectAll = [] {
        EXPECT_EQ(CloudFlag::GetInt("Count"), 12);
        EXPECT_EQ(CloudFlag::GetInt("Text"), 12);
        EXPECT_EQ(CloudFlag::GetString("Part"), "12.5");
        // 4294967297 is 2^32 + 1, and its lower 32 bits are 1.
        EXPECT_EQ(CloudFlag::GetInt("Large"), 1);
        EXPECT_EQ(CloudFlag::GetString("Word"), "abc");
        EXPECT_EQ(CloudFlag::GetInt("Word", 7), 7);
        EXPECT_EQ(CloudFlag::GetString("Record"), R"({"a":1})");
    };
    expectAll();
    // None of these may wipe the flags, not even the valid but empty object.
    for (const char* wrong : { "", "{}", "[1]", "null", "{ \"Count\": ", "\xFF\xFE" }) {
        Fetch(wrong);
        expectAll();
    }
    // A good answer replaces the whole set: Text is gone and gives the default, while Word exists
    // and is empty.
    Fetch(R"({ "Count": 13, "Word": "" })");
    EXPECT_EQ(CloudFlag::GetInt("Count"), 13);
    EXPECT_EQ(CloudFlag::GetInt("Text", 7), 7);
    EXPECT_EQ(CloudFlag::GetString("Word"), "");

    CloudFlag::ClearCache();
    EXPECT_EQ(CloudFlag::GetInt("Count"), 0);
}

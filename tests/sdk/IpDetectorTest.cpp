/*
 * Checks that the player's country is asked for once a day, kept on the device and replaced by the
 * device's language when there is no usable answer. Launch restarts the game, asks once and
 * returns the resulting country code, while asked and heard record what the server and the
 * callback saw.
 */
#include "sdk/SdkTest.h"
#include "shell/MergeProjectSetting.h"
#include "support/TestServer.h"

class IpDetectorTest : public SdkTest {
protected:
    IpDetectorTest()
    {
        server.Get("/json", [this](const auto&, httplib::Response& response) {
            ++asked;
            response.status = answer.empty() ? 500 : 200;
            response.set_content(answer, "application/json");
        });
        MergeProjectSetting::GetCurrent()->serviceUrl = server.Url();
    }
    std::string Launch()
    {
        Restart();
        asked = 0;
        heard.clear();
        QuillvanePlugin::Ip.GetUserIpInformation(
            [this](const IpDetector::IpData* data) { heard = data ? data->countryCode : "nothing"; });
        WaitForAnswers();
        return QuillvanePlugin::Ip.GetCountryCode();
    }

    std::string answer = R"({ "status": "success", "countryCode": "pt", "query": "1.2.3.4" })";
    // The server's handler counts on another thread, hence the atomic.
    std::atomic<int> asked = 0;
    std::string heard;
    TestServer server;
};

TEST_F(IpDetectorTest, AsksOnceADayAndKeepsTheAnswer)
{
    // The code is returned in capitals, while the callback gets it as the server wrote it.
    EXPECT_EQ(Launch(), "PT");
    EXPECT_EQ(heard, "pt");
    EXPECT_EQ(asked, 1);
    Launch();
    EXPECT_EQ(Launch(), "PT");
    // Launch sets the counter to 0, so this speaks only of the last launch.
    EXPECT_EQ(asked, 0);

    Clock::Shift(TicksPerDay);
    // A day later the game asks again, but the failure leaves the old answer in place.
    answer.clear();
    EXPECT_EQ(Launch(), "PT");
    EXPECT_EQ(asked, 1);
}

TEST_F(IpDetectorTest, FollowsTheDevicesLanguageWithoutAnAnswer)
{
    // The country comes from the part after the underscore: pl_PL gives PL.
    setenv("LANG", "pl_PL.UTF-8", 1);
    for (const char* wrong : { "", "<html>", "[]", R"({ "countryCode": 5 })" }) {
        answer = wrong;
        EXPECT_EQ(Launch(), "PL") << wrong;
        EXPECT_EQ(heard, "nothing") << wrong;
    }
    Preferences::SetString("UserIPData", "broken");
    answer = R"({ "countryCode": "SE" })";
    EXPECT_EQ(Launch(), "SE") << "what is broken on the device is asked for again";
    unsetenv("LANG");
}

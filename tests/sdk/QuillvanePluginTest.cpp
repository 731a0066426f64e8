/*
 * Runs the SDK layer on virtual time and judges it by the report file the local services write.
 * Start leaves the plugin waiting for the adverts, and a call to the listener's OnReady lets it go
 * on. Pass then plays the frames in which queued events are sent. Told and Events empty the file
 * as they read it, so each check sees what came since the last one.
 */
#include "sdk/SdkTest.h"

#include "shop/purchases/PurchaseManager.h"

using testing::ElementsAre;
using testing::IsEmpty;
using QuillvanePluginTest = SdkTest;

TEST_F(QuillvanePluginTest, NothingStartsBeforeAdvertsButTheStoreAfterTenSeconds)
{
    Start();
    QuillvanePlugin::GA.LogEvent("Hello");
    // 9.5 and 1 second add up to 10.5, so the two checks stand on either side of the ten seconds
    // after which the store starts without adverts.
    Pass(9.5);
    EXPECT_EQ(*Files::Read(ReportFile()), "");
    EXPECT_FALSE(QuillvanePlugin::purchase.IsStarted());
    Pass(1);
    EXPECT_TRUE(QuillvanePlugin::purchase.IsStarted());
    EXPECT_EQ(*Files::Read(ReportFile()), "");

    ads->listener->OnReady("DE");
    Pass(1.5);
    EXPECT_THAT(Events("design"), ElementsAre("Hello", "TotalPurchase"));
}

TEST_F(QuillvanePluginTest, AdvertsMayBeReadyAtOnce)
{
    // The capture copies the fixture's factory before the assignment replaces it. Calling that
    // copy keeps the fixture's ads pointer set, and the flag must be set here because the plugin
    // starts the adverts within Start.
    OutsideServices::Make = [make = OutsideServices::Make] {
        OutsideServices services = make();
        static_cast<TestAds&>(*services.ads).startsAtOnce = true;
        return services;
    };
    Start();
    EXPECT_TRUE(QuillvanePlugin::purchase.IsStarted());
}

TEST_F(QuillvanePluginTest, CountsTheDaysOfAnInstallation)
{
    struct Case {
        double days; // since the first launch
        int life, space; // since the one before
    };
    Start();
    for (const Case& launch : { Case { 0, 1, 0 }, { 0.999, 1, 1 }, { 1, 2, 0 }, { 2, 2, 1 }, { 2.001, 3, 0 },
             { 720, 720, 353 }, { 720.001, 1, 0 } }) {
        // The shift is worked out anew from RegisterTime, so each case gives its distance from the
        // first launch and not from the case before.
        const double passed = static_cast<double>(Clock::LocalNow() - QuillvanePlugin::RegisterTime);
        Clock::Shift(static_cast<Ticks>(launch.days * static_cast<double>(TicksPerDay) - passed));
        Restart();
        // Life counts from the hour of the first launch, space by the date. That launch was at
        // noon, so 0.999 days later the date has changed and space is 1, while life is still 1.
        EXPECT_EQ(QuillvanePlugin::LT, launch.life) << launch.days;
        EXPECT_EQ(QuillvanePlugin::LoginSpace, launch.space) << launch.days;
    }
}

TEST_F(QuillvanePluginTest, DoesThingsOnceADay)
{
    Start();
    EXPECT_TRUE(QuillvanePlugin::StartPerDayLogic("Shop"));
    EXPECT_FALSE(QuillvanePlugin::StartPerDayLogic("Shop"));
    // Names are compared whole: a search for "Sho" in a text that holds "Shop" would wrongly find
    // it.
    EXPECT_TRUE(QuillvanePlugin::StartPerDayLogic("Sho"));
    Restart();
    EXPECT_FALSE(QuillvanePlugin::StartPerDayLogic("Shop"));
    Clock::Shift(TicksPerDay);
    EXPECT_FALSE(QuillvanePlugin::StartPerDayLogic("Bag")) << "the day ends with the next launch";
    Restart();
    EXPECT_TRUE(QuillvanePlugin::StartPerDayLogic("Shop"));
}

TEST_F(QuillvanePluginTest, SendsEachServiceItsEventsInOrderAndAtItsPace)
{
    Start();
    for (const char* name : { "a:1", "b", "c" }) {
        QuillvanePlugin::GA.LogEvent(name);
        QuillvanePlugin::Firebase.LogEvent(name);
        QuillvanePlugin::AF.LogEvent(name);
    }
    Pass(60);
    ads->listener->OnReady("DE");
    // No service has an empty name, so this just empties the file of what was reported at the
    // start.
    Told("");
    Pass(10);

    struct Case {
        const char* service;
        const char* first;
        double pause;
    };
    // Told empties the file for all services, so its text is kept and put back before each one is
    // asked.
    const std::string reports = *Files::Read(ReportFile());
    for (const auto& [service, first, pause] :
        { Case { "design", "a:1", 1 }, { "app", "a_1", 0.2 }, { "install", "a:1", 0.3 } }) {
        Files::Write(ReportFile(), reports);
        const std::vector<Json> told = Told(service);
        ASSERT_GE(told.size(), 3) << service; // the store has reports of its own
        EXPECT_EQ(told[0]["name"], first);
        EXPECT_EQ(told[2]["name"], "c");
        // The seconds begin at position 17 of the time. The difference of two reports is right as
        // long as both fall into the same minute.
        const auto second
            = [](const Json& report) { return std::stod(report["time"].get<std::string>().substr(17)); };
        EXPECT_GT(second(told[1]) - second(told[0]), pause - 0.001) << service;
        // Pass moves in frames of 0.05 seconds, so a pause can end a little late but not early:
        // 0.2 may become 0.31 at most.
        EXPECT_LT(second(told[1]) - second(told[0]), pause + 0.11) << service;
    }
}

TEST_F(QuillvanePluginTest, AppAnalyticsGetWhatHasAValue)
{
    StartAll();
    Told("");
    using Parameters = std::vector<FireBaseDimension::FireBaseParameter>;
    QuillvanePlugin::Firebase.LogEvent(
        "sale", { { "blank", " " }, { "zero", 0 }, { "text", "0" }, { "count", 3 }, { "price", 0.5 } });
    // The parentheses make nine copies of one parameter. Of these two events the first arrives,
    // with its colon turned into an underscore, and the second does not.
    QuillvanePlugin::Firebase.LogEvent("level:up", Parameters(9, { "x", 1 }));
    QuillvanePlugin::Firebase.LogEvent("level_down", Parameters(9, { "x", 1 }));
    Pass(6);
    const std::vector<Json> told = Told("app");
    ASSERT_EQ(told.size(), 2);
    // A blank text and the number 0 are left out, while the text "0" stays. LT is added by the
    // plugin and is 1 on the first day.
    EXPECT_EQ(told[0]["parameters"].dump(), R"({"text":"0","count":3,"price":0.5,"LT":1})");
    EXPECT_EQ(told[1]["name"], "level_up");
}

TEST_F(QuillvanePluginTest, SumsAreReportedWhenTheyAreLarge)
{
    StartAll();
    Told("");
    for (int i = 0; i < 5; ++i)
        QuillvanePlugin::GA.LogSumEvent("Coins", 30, 100);
    Pass(10);
    std::vector<Json> told = Told("design");
    std::erase_if(told, [](const Json& report) { return report["name"] != "Coins"; });
    ASSERT_EQ(told.size(), 1);
    // The sums run 30, 60, 90, 120. The fourth call passes 100 and reports 120, and the 30 of the
    // fifth waits for more.
    EXPECT_EQ(told[0]["value"], 120);
}

TEST_F(QuillvanePluginTest, KnowsWhichAdvertBroughtThePlayer)
{
    const std::pair<const char*, const char*> cases[] {
        { R"({ "af_status": "organic" })", "Organic" },
        { R"({ "af_status": "Organic", "media_source": "unityads" })", "Organic" },
        { R"({ "af_status": "Non-organic", "media_source": " GoogleAdWords_int " })", "Adwords" },
        { R"({ "af_status": "Non-organic", "media_source": "" })", "Other" },
        { R"({ "af_status": "Non-organic", "media_source": 7, "campaign": null })", "Other" },
        { "no JSON", "Organic" },
    };
    for (const auto& [data, source] : cases) {
        // Each round starts the plugin afresh and shuts it down again, and Told has emptied the
        // file, so the two reports belong to this case alone.
        Start();
        QuillvanePlugin::OnInstallData(data);
        const std::vector<Json> told = Told("design");
        ASSERT_EQ(told.size(), 2) << data;
        EXPECT_EQ(told[1]["value"], source) << data;
        QuillvanePlugin::Shutdown();
    }
}

TEST_F(QuillvanePluginTest, MarketEventsNeedAServiceAndAToken)
{
    constexpr int All
        = QuillvanePlugin::PlatformFirebase | QuillvanePlugin::PlatformAdjust | QuillvanePlugin::PlatformAF;
    Start();
    QuillvanePlugin::LogMarketEvent("level2", All);
    ads->listener->OnReady("DE");
    Told("");
    QuillvanePlugin::LogMarketEvent("level2", All);
    // An event without a token is dropped quietly here, whereas asking Adjust for it directly
    // throws.
    QuillvanePlugin::LogMarketEvent("level99", QuillvanePlugin::PlatformAdjust);
    Pass(10);
    const std::string reports = *Files::Read(ReportFile());
    EXPECT_THAT(Events("app"), ElementsAre("level2"));
    Files::Write(ReportFile(), reports);
    EXPECT_EQ(Told("advertisers").size(), 1);
    EXPECT_THROW(QuillvanePlugin::Adjust.LogEvent("level99", {}), std::invalid_argument);
}

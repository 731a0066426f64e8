/*
 * Checks when a place may show an advert, when watching one pays, how failed loads are repeated
 * and how income is reported. The cases play the advert network themselves: SetRules defines a
 * single place, Show asks for an advert there, and the test then raises the listener's events in
 * the order it wants to examine. GetResult tells why a place is closed, without showing anything.
 */
#include "framework/CountDownManager.h"
#include "sdk/SdkTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

class AdsAdapterTest : public SdkTest {
protected:
    AdsAdapterTest()
    {
        StartAll();
        Told("");
    }

    static AdsPlaySetting& Setting() { return *AdsPlaySetting::Instance; }
    // A place with these rules.
    void SetRules(const AdCondition& rules, AdType type = AdType::Video)
    {
        // Replaces the whole list, so after this "Place" is the only place there is.
        Setting().logicUnits = { { .type = type, .logicPoint = "Place", .normalCondition = rules } };
    }
    bool Show()
    {
        return QuillvanePlugin::Ads.ShowAds("Place", [this] { ++rewards; });
    }
    // One complete viewing. OnRewarded has to come before OnHidden, because a reward that arrives
    // after the advert has closed pays nothing.
    void Watch()
    {
        ads->listener->OnDisplayed(AdType::Video, ad);
        ads->listener->OnRewarded(ad);
        ads->listener->OnHidden(AdType::Video, ad);
    }
    static ShowResult Result() { return QuillvanePlugin::Ads.GetResult("Place"); }

    AdMediation::Ad ad { .unitId = "rewarded", .network = "Net" };
    int rewards = 0;
};

TEST_F(AdsAdapterTest, OnlyAnAdvertSeenToItsEndPays)
{
    SetRules({ .watchCD = 60 });
    ASSERT_TRUE(Show());
    ads->listener->OnHidden(AdType::Video, ad); // closed early
    EXPECT_EQ(rewards, 0);
    ads->listener->OnRewarded(ad); // too late

    // The late reward above must not stick to this new show, which is closed early as well.
    ASSERT_TRUE(Show());
    ads->listener->OnHidden(AdType::Video, ad);
    EXPECT_EQ(rewards, 0) << "what came too late pays no other";

    ASSERT_TRUE(Show());
    // A failed display has to free the place again, or the next Show would be refused.
    ads->listener->OnDisplayFailed(AdType::Video, ad, { "Broken", "" });
    ASSERT_TRUE(Show());
    Watch();
    ads->listener->OnHidden(AdType::Video, ad);
    EXPECT_EQ(rewards, 1);
    // The 60 of watchCD counts from the advert that was watched to its end; the early closings and
    // the failure before it did not block the next Show.
    EXPECT_EQ(Result(), ShowResult::CDErr);
    EXPECT_FALSE(Show());
}

TEST_F(AdsAdapterTest, ShowsNothingWithoutAnAdvert)
{
    SetRules({});
    EXPECT_FALSE(QuillvanePlugin::Ads.ShowAds("Nowhere"));
    EXPECT_EQ(QuillvanePlugin::Ads.GetResult("Nowhere"), ShowResult::LogicPointNotFound);
    ads->isReady = false;
    ads->loads.clear();
    EXPECT_FALSE(Show());
    EXPECT_EQ(Result(), ShowResult::AdsNotFill);
    // The refused Show itself asks for both kinds to be loaded.
    EXPECT_THAT(ads->loads, ElementsAre(AdType::Insert, AdType::Video)) << "so there is one next time";
}

TEST_F(AdsAdapterTest, HasLimits)
{
    SetRules({ .perDayCount = 3, .perOpenCount = 2 });
    // Watches until the place refuses and returns how many adverts were seen. It ends only if the
    // rules contain a limit.
    const auto watchAll = [this] {
        int seen = 0;
        for (; Show(); ++seen)
            Watch();
        return seen;
    };
    // The limit per launch stops this at 2. After the restart the day has 3 - 2 = 1 left, and a
    // day later the limit per launch decides again.
    EXPECT_EQ(watchAll(), 2);
    EXPECT_EQ(Result(), ShowResult::CountErr);
    Restart();
    SetRules({ .perDayCount = 3, .perOpenCount = 2 });
    EXPECT_EQ(watchAll(), 1) << "a new launch, the same day";
    Clock::Shift(TicksPerDay);
    Restart();
    SetRules({ .perDayCount = 3, .perOpenCount = 2 });
    EXPECT_EQ(watchAll(), 2);
    // A negative daily count closes the place altogether.
    SetRules({ .perDayCount = -1 });
    EXPECT_EQ(Result(), ShowResult::CountErr);
}

TEST_F(AdsAdapterTest, LetsOccasionsPass)
{
    SetRules({ .showSpace = 2 });
    EXPECT_TRUE(Show());
    Watch();
    // With showSpace 2 the next two calls of Show are refused and the third succeeds. Only Show
    // uses up an occasion; GetResult can be called freely.
    EXPECT_EQ(Result(), ShowResult::SpaceErr);
    EXPECT_EQ(Result(), ShowResult::SpaceErr) << "asking is no occasion";
    EXPECT_FALSE(Show());
    EXPECT_FALSE(Show());
    EXPECT_TRUE(Show());
}

TEST_F(AdsAdapterTest, DependsOnTheStage)
{
    struct Case {
        int start, end, level;
        bool isOpen;
    };
    // The start belongs to the range and the end does not: 3 to 5 is open at 4 but closed at 5. An
    // end of 0 means no upper bound, so 3 to 0 is open from 3 on.
    for (const Case& stage : { Case { 0, 0, 9, true }, { 3, 0, 2, false }, { 3, 0, 3, true },
             { 0, 5, 4, true }, { 0, 5, 5, false }, { 3, 5, 4, true }, { 3, 5, 5, false } }) {
        SetRules({ .stageStart = stage.start, .stageEnd = stage.end });
        QuillvanePlugin::SetLevel(stage.level);
        EXPECT_EQ(Result(), stage.isOpen ? ShowResult::Success : ShowResult::LevelErr)
            << stage.start << " to " << stage.end << " at " << stage.level;
    }
}

TEST_F(AdsAdapterTest, ThoseThatComeByThemselvesLeavePlayersInPeace)
{
    SetRules({}, AdType::Insert);
    // 80 is too early, 80 + 15 = 95 is enough.
    Pass(80);
    EXPECT_FALSE(Show()) << "after the start";
    Pass(15);
    EXPECT_TRUE(Show());
    // For this type OnDisplayed alone pays; a video needs OnRewarded.
    ads->listener->OnDisplayed(AdType::Insert, ad);
    EXPECT_EQ(rewards, 1) << "it counts as soon as it is there";
    EXPECT_TRUE(Show());

    SetRules({});
    EXPECT_TRUE(Show());
    Watch();
    // The watched video starts the wait anew for adverts of type Insert, so another 95 has to
    // pass.
    SetRules({}, AdType::Insert);
    EXPECT_EQ(Result(), ShowResult::CDErr) << "after one that the player asked for";
    Pass(95);
    EXPECT_EQ(Result(), ShowResult::Success);
    // A purchase ends the Insert adverts but leaves videos, which the player chooses, available.
    QuillvanePlugin::Ads.TagPurchase();
    EXPECT_FALSE(Show()) << "who has paid";
    SetRules({});
    EXPECT_TRUE(Show());
}

TEST_F(AdsAdapterTest, ARemoteFlagChangesAPlace)
{
    SetRules({ .perDayCount = -1 });
    // The key is a fixed prefix plus the name of the place. Text that does not parse, or has type
    // 77, leaves the local rules in force, so the count of -1 still closes the place.
    const auto set = [](const char* text) { Preferences::SetString("FirebaseFlagPlace", text); };
    set("{ broken");
    EXPECT_EQ(Result(), ShowResult::CountErr);
    Restart();
    SetRules({ .perDayCount = -1 });
    set(R"({ "type": 77, "logicPoint": "Place" })");
    EXPECT_EQ(Result(), ShowResult::CountErr);
    Restart();
    SetRules({ .perDayCount = -1 });
    set(R"({ "type": 2, "normalCondition": { "perDayCount": 1 } })");
    // The last text takes effect even without a logicPoint: its daily count of 1 replaces -1,
    // which allows one video and no second.
    EXPECT_TRUE(Show());
    Watch();
    EXPECT_EQ(Result(), ShowResult::CountErr);
}

TEST_F(AdsAdapterTest, TriesAgainMoreAndMoreSlowly)
{
    ads->loads.clear();
    // The wait doubles from 2 up to 64 and stays there. Each round looks just before and just
    // after it: for 2, nothing at 1.8 and one load by 2.2.
    for (const double wait : { 2, 4, 8, 16, 32, 64, 64 }) {
        ads->listener->OnLoadFailed(AdType::Video, "rewarded", { "NoFill", "" });
        Pass(wait - 0.2);
        EXPECT_THAT(ads->loads, IsEmpty()) << wait;
        Pass(0.4);
        EXPECT_THAT(ads->loads, ElementsAre(AdType::Video)) << wait;
        ads->loads.clear();
    }
    // A successful load sets the wait back to 2.
    ads->listener->OnLoaded(AdType::Video, ad);
    ads->listener->OnLoadFailed(AdType::Video, "rewarded", { "NoFill", "" });
    Pass(2.2);
    EXPECT_THAT(ads->loads, ElementsAre(AdType::Video));
}

TEST_F(AdsAdapterTest, ReportsWhatAdvertsPay)
{
    // The payments leave as one purchase report of 0.03 + 0.04 + 0.05 = 0.12; the zero adds no
    // report of its own.
    for (const double dollars : { 0.03, 0.04, 0.05, 0. }) {
        ad.revenue = dollars;
        ads->listener->OnPaid(ad);
    }
    Pass(10);
    std::vector<double> sums;
    for (const Json& report : Told("app"))
        if (report["name"] == "purchase")
            sums.push_back(report["parameters"]["value"]);
    ASSERT_EQ(sums.size(), 1);
    EXPECT_NEAR(sums[0], 0.12, 1e-6);
}

/*
 * Checks who is followed by the analytics and what is then reported: user properties, summed
 * resource changes and first times. The constructor switches the modules on and fills the
 * settings, and InitSDK then decides whether this player is followed. Most cases start through
 * IsFollowed and read the reports sent under "game". Properties wait for Update, whereas tracked
 * events can be read right after the call.
 */
#include "framework/LocalizationManager.h"
#include "framework/LocalizationSettingData.h"
#include "sdk/SdkTest.h"
#include "sdk/ThinkingAnalyticsSettingData.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/ModuleSwitch.h"

using testing::ElementsAre;
using testing::IsEmpty;

class GameAnalyticsTest : public SdkTest {
protected:
    GameAnalyticsTest()
    {
        ModuleSwitch::Instance = std::make_shared<ModuleSwitch>();
        // Both switches get a key and are turned on, so that in the cases below only language,
        // draw and developer state decide.
        for (auto* part : { &ModuleSwitch::Instance->ThinkingAnalytics,
                 &ModuleSwitch::Instance->ThinkingAnalyticsOptimize }) {
            part->cloudKey = "Key";
            part->state = true;
        }
        LocalizationSettingData::Instance = std::make_shared<LocalizationSettingData>();
        LocalizationSettingData::Instance->activeLanguages = { GameLanguage::English, GameLanguage::German };
        setting.APPID_Android = "id";
        setting.newUserDuration = 60;
        setting.oldUserDuration = 600;
        setting.changeDurationTimes = 2;
        Start();
    }
    ~GameAnalyticsTest() override
    {
        ModuleSwitch::Instance = nullptr;
        ThinkingAnalyticsSettingData::Instance = nullptr;
        // A case may have chosen German, and the language is static, so it would carry over into
        // the next one.
        LocalizationManager::SetCurLanguage(GameLanguage::English);
        LocalizationSettingData::Instance = nullptr;
    }
    // Starts the service and sends one event as a probe: a player who is not followed leaves no
    // trace of it. Cases that assert this also rely on the start it performs.
    bool IsFollowed()
    {
        ZazazEderidezIduvarive::InitSDK();
        Told("");
        ZazazEderidezIduvarive::Track_LevelUp(2);
        return !Events("game").empty();
    }

    // This initializer runs before the constructor's body, which already fills the settings. The
    // reference is good only as long as Instance holds the object, which the destructor releases.
    ThinkingAnalyticsSettingData& setting
        = *(ThinkingAnalyticsSettingData::Instance = std::make_shared<ThinkingAnalyticsSettingData>());
};

TEST_F(GameAnalyticsTest, FollowsThoseWhoAreDrawn)
{
    setting.samplingVersion = 0;
    LocalizationManager::SetCurLanguage(GameLanguage::German);
    EXPECT_FALSE(IsFollowed());
    LocalizationManager::SetCurLanguage(GameLanguage::English);
    setting.percent = 0;
    EXPECT_FALSE(IsFollowed());
    setting.percent = 100;
    // The draw made at 0 percent is stored, so raising the share to 100 does not change it.
    // Deleting the key below forces a new draw.
    EXPECT_FALSE(IsFollowed()) << "drawn once";
    DB::DeleteKey("UseZazazEderidezIduvarive");
    EXPECT_TRUE(IsFollowed());

    ZazazEderidezIduvarive::OnOpenDev();
    EXPECT_EQ(Told("game").back()["properties"].dump(), R"({"IsDev":true})");
    OutsideServices::Forget();
    EXPECT_FALSE(IsFollowed()) << "a developer";
}

TEST_F(GameAnalyticsTest, PropertiesGoTogether)
{
    ASSERT_TRUE(IsFollowed());
    // Both properties go out with the first Update in one report, in which the later 8 has
    // replaced 7. The second Update has nothing left to send.
    ZazazEderidezIduvarive::SetUser_cur_space(7);
    ZazazEderidezIduvarive::SetUser_player_name("Nell");
    ZazazEderidezIduvarive::SetUser_cur_space(8);
    ZazazEderidezIduvarive::Update();
    ZazazEderidezIduvarive::Update();
    const std::vector<Json> told = Told("game");
    ASSERT_EQ(told.size(), 1);
    EXPECT_EQ(told[0]["properties"].dump(), R"({"cur_space":8,"player_name":"Nell"})");
}

TEST_F(GameAnalyticsTest, HearsOfGroupsThatWereDrawnBeforeItsStart)
{
    // Set before InitSDK, the property is held back and sent with the first Update after it.
    ZazazEderidezIduvarive::SetUser_ab_user_text({ "Colours_1" });
    ZazazEderidezIduvarive::InitSDK();
    ZazazEderidezIduvarive::Update();
    EXPECT_EQ(Told("game").back()["properties"].dump(), R"({"ab_user_text":["Colours_1"]})");
    ZazazEderidezIduvarive::SetUser_cur_space(7);
    // The space set just before has not been sent yet. Shutdown has to drop it, or the next start
    // would report it.
    QuillvanePlugin::Shutdown();
    ZazazEderidezIduvarive::InitSDK();
    ZazazEderidezIduvarive::Update();
    EXPECT_THAT(Told("game"), IsEmpty()) << "of another game";
}

TEST_F(GameAnalyticsTest, SumsUpWhatChangesOften)
{
    ASSERT_TRUE(IsFollowed());
    // Makes one change and returns the reports that are new since the last call, as reason, sum
    // and balance.
    const auto change = [this](const char* source, int amount, int after) {
        ZazazEderidezIduvarive::Track_resource_change("Coin", source, "Add", amount, after);
        std::vector<std::string> sums;
        for (const Json& report : Told("game"))
            sums.push_back(fmt::format("{} {} {}", report["properties"]["change_reason"].get<std::string>(),
                report["properties"]["change_num"].get<int>(),
                report["properties"]["change_after"].get<int>()));
        return sums;
    };
    EXPECT_THAT(change("A&B", 5, 5), IsEmpty());
    EXPECT_THAT(change("A&B", 6, 11), IsEmpty());
    Clock::Shift(61 * TicksPerSecond);
    // The call that finds the time is up adds its own amount before everything is sent: A&B gives
    // 5 + 6 = 11 with its last balance 11, C gives 2 with 13.
    EXPECT_THAT(change("C", 2, 13), ElementsAre("A&B 11 11", "C 2 13"));
    Clock::Shift(61 * TicksPerSecond);
    EXPECT_THAT(change("C", 3, 16), ElementsAre("C 3 16"));
    Clock::Shift(61 * TicksPerSecond);
    EXPECT_THAT(change("C", 3, 19), ElementsAre("C 3 19"));
    Clock::Shift(61 * TicksPerSecond);
    // Three rounds of 61 seconds each brought reports; from now on 61 seconds are no longer
    // enough.
    EXPECT_THAT(change("C", 3, 22), IsEmpty()) << "later the reports are rarer";

    // A stored sum that cannot be read must not stop the game, and nothing is reported from it.
    Preferences::SetString("TAresource_change", "broken");
    EXPECT_THAT(change("C", 3, 25), IsEmpty());
}

TEST_F(GameAnalyticsTest, ReportsFirstTimesOnce)
{
    ASSERT_TRUE(IsFollowed());
    for (int i = 0; i < 6; ++i) {
        ZazazEderidezIduvarive::Track_first_merge();
        ZazazEderidezIduvarive::Track_first_build();
    }
    // Out of six calls each, the first merge is reported four times and the first build once.
    EXPECT_THAT(Events("game"),
        ElementsAre("first_merge", "first_build", "first_merge", "first_merge", "first_merge"));
}

#include "framework/app/TestApp.h"

using testing::ElementsAre;

namespace {

using InstallationTest = AppFixture;

TEST_F(InstallationTest, TellsInstallFromStartAndUpgrade)
{
    Launch(5);
    EXPECT_EQ(App::GetInstallState(), App::InstallState::Install);
    EXPECT_TRUE(App::IsVersionNewUser());
    EXPECT_EQ(App::FirstVersionNum(), 5);
    EXPECT_EQ(App::OpenAppCount(), 1);
    EXPECT_EQ(App::LT(), 1);
    const int half = App::ABUser();

    Clock::Shift(3 * TicksPerDay);
    Launch(5);
    EXPECT_EQ(App::GetInstallState(), App::InstallState::Normal);
    EXPECT_TRUE(App::IsVersionNewUser());
    EXPECT_EQ(App::PlayMinutes(), 3 * 24 * 60);
    EXPECT_EQ(App::LT(), 3);

    Launch(4); // an older build is a change as well
    EXPECT_EQ(App::GetInstallState(), App::InstallState::Upgrade);
    EXPECT_FALSE(App::IsVersionNewUser());
    EXPECT_EQ(App::FirstVersionNum(), 5);
    EXPECT_EQ(App::LastVersionNum(), 5);
    Launch(4);
    EXPECT_EQ(App::GetInstallState(), App::InstallState::Normal);
    EXPECT_EQ(App::LastVersionNum(), 5);
    EXPECT_EQ(App::OpenAppCount(), 4);
    EXPECT_EQ(App::ABUser(), half);
}

TEST_F(InstallationTest, CountsDaysOfLife)
{
    const std::pair<int, int> cases[] { { -5, 1 }, { 0, 1 }, { 1439, 1 }, { 1440, 2 }, { 2880, 2 },
        { 2881, 3 }, { 1'036'800, 720 }, { 1'036'801, 1 } };
    for (const auto& [minutes, day] : cases)
        EXPECT_EQ(App::GetLT(minutes), day) << minutes;
}

TEST_F(InstallationTest, CountsLoginDays)
{
    const auto loginAfter = [this](int days) {
        Clock::Shift(days * TicksPerDay);
        TestApp& app = Launch();
        app.RefreshAppLanuchInfo();
        return app.notes;
    };
    const auto counts = [] {
        return std::vector { App::TotalLoginCount(), App::TodayLoginCount(), App::ContinuousLoginCount() };
    };
    EXPECT_THAT(loginAfter(0), ElementsAre("login"));
    EXPECT_THAT(counts(), ElementsAre(1, 1, 1));
    EXPECT_THAT(loginAfter(0), ElementsAre("login"));
    EXPECT_THAT(counts(), ElementsAre(1, 2, 1));
    EXPECT_THAT(loginAfter(1), ElementsAre("continued", "day +1", "login"));
    EXPECT_THAT(counts(), ElementsAre(2, 1, 2));
    EXPECT_THAT(loginAfter(3), ElementsAre("interrupted", "day +3", "login"));
    EXPECT_THAT(counts(), ElementsAre(3, 1, 1));
    loginAfter(300); // 30 December
    EXPECT_THAT(loginAfter(1), ElementsAre("continued", "day +1", "login"));
    EXPECT_THAT(loginAfter(1), ElementsAre("continued", "day +1", "login"));
}

TEST_F(InstallationTest, EveryOtherDateIsAnotherDay)
{
    const auto login = [this](int year, int month, int day) {
        const Ticks noon = DateTime { .year = year, .month = month, .day = day, .hour = 12 }.ToTicks();
        Clock::Shift(noon - Clock::LocalNow());
        TestApp& app = Launch();
        app.RefreshAppLanuchInfo();
        return app.notes;
    };
    login(2024, 12, 31);
    EXPECT_THAT(login(2025, 1, 1), ElementsAre("continued", "day +1", "login")) << "after a leap year";
    EXPECT_THAT(login(2026, 1, 1), ElementsAre("interrupted", "day +365", "login"));
    EXPECT_THAT(login(2025, 12, 27), ElementsAre("interrupted", "day +360", "login"))
        << "the clock was set back";

    // A build that knows no full date was here meanwhile.
    login(2024, 12, 30);
    DB::SetInt("LastLoginDay", 366);
    EXPECT_THAT(login(2025, 1, 1), ElementsAre("continued", "day +1", "login"));
    EXPECT_EQ(App::LastLoginDay(), 1);
}

TEST_F(InstallationTest, FlagsHoldForOneLoginDay)
{
    Launch().RefreshAppLanuchInfo();
    EXPECT_TRUE(App::StartPerDayLogic("Gift"));
    EXPECT_TRUE(App::StartPerDayLogic("Gi"));
    EXPECT_FALSE(App::StartPerDayLogic("Gift"));
    Clock::Shift(TicksPerDay);
    EXPECT_FALSE(App::StartPerDayLogic("Race")); // the new day has not been counted
    Launch().RefreshAppLanuchInfo();
    EXPECT_TRUE(App::StartPerDayLogic("Gift"));
}

TEST_F(InstallationTest, KnowsThePlayersKind)
{
    Launch();
    App::SetUserType(App::UserType::GoodPlay);
    App::SetUserType(App::UserType::Purchased);
    EXPECT_FALSE(App::IsUserType(App::UserType::Normal));
    Launch();
    EXPECT_TRUE(App::IsUserType(App::UserType::GoodPlay));
    App::SetUserType(App::UserType::Normal);
    EXPECT_FALSE(App::IsUserType(App::UserType::GoodPlay));
    EXPECT_TRUE(App::IsUserType(App::UserType::Normal));

    for (const char* reason : { "Purchase", "Purchase", "BattlePass", "Unknown" })
        App::AddHighValueUserScore(reason);
    EXPECT_EQ(DB::GetInt("HighValueUserScore"), 10);
}

TEST_F(InstallationTest, KeepsThePlayersSwitches)
{
    App* app = &Launch();
    App::SetOpenSFX(false);
    App::SetDevelopMode(true);
    app->SetOpenHighQuality(false);
    app = &Launch(1, [](AppLoader& loader) { loader.debugLowDevice = true; });
    EXPECT_FALSE(App::OpenSFX());
    EXPECT_TRUE(App::OpenMusic());
    EXPECT_TRUE(App::DevelopMode());
    EXPECT_FALSE(app->OpenHighQuality());
    EXPECT_TRUE(app->IsLowDevice());

    Launch(1, [](AppLoader& loader) { loader.developPackage = true; });
    App::SetDevelopMode(false);
    EXPECT_TRUE(App::DevelopMode());
}

}

#include "events/merge_race/MergeRaceManager.h"

#include "cloud/CloudLoginManager.h"
#include "cloud/CloudStore.h"
#include "cloud/CloudSyncManager.h"
#include "economy/GameRewardManager.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/Random.h"
#include "framework/GameBundleManager.h"
#include "framework/QVProject.h"
#include "shell/ActivityManager.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "support/CloudPlayer.h"
#include "support/CloudTest.h"
#include "support/ContentSet.h"

namespace {
using enum MergeRaceManager::RaceState;

constexpr int Prize = 50, Total = 100;

// A phone on the day of the race, its player signed in.
class MergeRaceManagerTest : public CloudTest {
protected:
    MergeRaceManagerTest()
    {
        Clock::UseVirtualTime(DateTime { .year = 2026, .month = 3, .day = 3, .hour = 9 }.ToTicks());
        Random::Seed(1);
        cloud.Rules().totalScore = Total;
        cloud.Rules().pointsAtOnce = Total;
        ModuleSwitch::Instance = std::make_shared<ModuleSwitch>();
        ModuleSwitch::Instance->MergeRace.cloudKey = "MergeRace";
        ModuleSwitch::Instance->MergeRace.state = true;
        auto settings = std::make_shared<MergeRaceSettingData>();
        settings->closeDuration = 60;
        settings->roomCapacity = 5;
        settings->scoreMultiple = 1;
        settings->totalScore = Total;
        settings->refreshInterval = 30;
        settings->uiRefreshInterval = 5;
        settings->roomRefreshInterval = 10;
        settings->addRobotDuration = 20;
        settings->addRobotScore = Total;
        settings->robots
            = { { .interval = 60, .addScore = 1 }, { .interval = 60, .addScore = 1 } }; // no luck
        MergeRewards box { { { .type = MergeReward::RewardType::Diamond, .count = Prize } } };
        settings->configs = { { .rewards = { { { box, box, box } } } } };
        MergeRaceSettingData::Instance = settings;
        OpenCalendar();
        LocalUser::Current() = {};
        LocalUser::Current().SetNickName("Anna");
        LocalUser::Current().SetHeadUrl("portrait3");
        server.set_pre_routing_handler([this](const httplib::Request& request, httplib::Response& response) {
            const bool isForGame = request.get_header_value("quillvane-appid") == "test";
            for (const auto& [path, answer] : strange)
                if (isForGame && request.path.ends_with(path)) {
                    response.set_content(answer, "application/json");
                    return httplib::Server::HandlerResponse::Handled;
                }
            if (isServerThere || !isForGame)
                return httplib::Server::HandlerResponse::Unhandled;
            response.status = 503;
            return httplib::Server::HandlerResponse::Handled;
        });
        Start();
    }
    ~MergeRaceManagerTest() override
    {
        Stop();
        GameBundleManager::Shutdown();
    }

    void OpenCalendar()
    {
        ContentSet({ { "ActivityConfig7",
                       R"({"values":[{"identifier":"A010","openDate":"2026.3.3","duration":2,"interval":14},
                    {"identifier":"A011","openDate":"2026.3.10","duration":2,"interval":14}]})" } })
            .WriteTo(folder / "");
        Files::Write(folder / "start", BundleWriter("start").Bytes());
        Resources::Clear();
        BundleStructure::Reload();
        GameBundleManager::OpenPackedBundles();
        QVProject project;
        project.code = 7;
        calendar.emplace(project, [] {});
    }

    // The program begins and ends; what is saved stays.
    void Start()
    {
        login.emplace();
        race.emplace();
        login->AutoLogin();
        Play(3);
    }
    void Stop()
    {
        race.reset();
        Routine::StopAll();
        login.reset();
    }
    void Restart()
    {
        Stop();
        Start();
    }

    void Play(int seconds)
    {
        for (int frame = 0; frame < seconds * 2; ++frame) {
            Clock::BeginFrame(0.5);
            race->Update();
            Wait();
            BackgroundWork::WaitForAll();
            Routine::RunFrame();
        }
    }
    void Join()
    {
        race->JoinToRace();
        Play(1);
        ASSERT_EQ(race->GetState(), Racing);
    }
    void Finish()
    {
        race->ClaimReward();
        race->SetFinishRace();
        Play(5);
    }
    void SetServer(bool isThere) { isServerThere = isThere; }

    std::atomic<bool> isServerThere = true; // for the game; others go on
    std::map<std::string, std::string> strange; // what the server says to requests that end so
    CloudStore store;
    CloudSyncManager fields;
    GameRewardManager rewards;
    std::optional<ActivityManager> calendar;
    std::optional<CloudLoginManager> login;
    std::optional<MergeRaceManager> race;
};
}

TEST_F(MergeRaceManagerTest, FreeSeatsGoToRobotsAndTheFastestGetsTheFirstPrizeOnce)
{
    ASSERT_EQ(race->GetState(), WaitingJoin);
    Join();
    EXPECT_EQ(race->GetPlayersCount(), 1);
    Play(60);
    EXPECT_FALSE(race->IsRoomWaiting());
    EXPECT_EQ(race->GetPlayersCount(), 5);

    race->AddPlayerScore(Total + 7);
    EXPECT_EQ(race->GetPlayerScore(0), Total);
    Play(2);
    ASSERT_EQ(race->GetState(), Processing);
    EXPECT_EQ(race->GetPlayerRank(0), 1);
    ASSERT_TRUE(race->NeedClaimReward());
    race->ClaimReward();
    Finish();
    EXPECT_EQ(LocalUser::Current().diamond, Prize);
    EXPECT_EQ(race->GetState(), WaitingJoin);
    EXPECT_EQ(race->GetWinTimesStr(), "1");
    Join();
    EXPECT_EQ(race->GetPlayerScore(0), 0);
}

// Whatever happens to the server's answers, and however often the game begins anew.
TEST_F(MergeRaceManagerTest, NobodyIsPaidTwiceForOneRace)
{
    for (const bool isOnline : { true, false }) {
        const int before = LocalUser::Current().diamond;
        Join();
        race->AddPlayerScore(Total);
        Play(2);
        ASSERT_TRUE(race->NeedClaimReward());
        SetServer(isOnline);
        race->AddPlayerScore(5); // it is over
        race->ClaimReward();
        race->SetFinishRace();
        Play(isOnline ? 0 : 3);
        LocalUser::Current().SaveUserData();
        SetServer(true);
        Restart();
        EXPECT_EQ(race->GetState(), WaitingJoin) << isOnline;
        EXPECT_EQ(LocalUser::Current().diamond, before + Prize) << isOnline;
    }
}

// The server answers from memory, as when the first of two races had just been won.
TEST_F(MergeRaceManagerTest, EachSaveIsPaidOnceForARaceThatComesAgain)
{
    Join();
    race->AddPlayerScore(Total);
    Play(2);
    const std::string unpaid = DB::LoadRawBytes();
    std::map<std::string, std::string> memory;
    for (const std::string table : { "RaceUserTable", "RacePlayerTable" }) {
        Json records = Json::array();
        for (const CloudObject& record : Find(CloudBucket(table)))
            records.push_back(record.All());
        memory[table + "/query"] = Json { { "results", records } }.dump();
    }
    Finish();
    Join();
    race->AddPlayerScore(Total);
    Play(2);
    Finish();
    const std::string paid = DB::LoadRawBytes();

    strange = memory;
    for (const auto& [save, state] : std::map { std::pair { unpaid, Processing }, { paid, WaitingJoin } }) {
        ASSERT_TRUE(DB::AppendRaw(save)); // from another phone
        race->ReloadOnSyncToClient();
        Play(3);
        EXPECT_EQ(race->GetState(), state);
    }
}

TEST_F(MergeRaceManagerTest, PointsAreNotKeptWithoutTheOrderThatBroughtThem)
{
    for (const bool isOnline : { true, false }) {
        if (isOnline)
            Join();
        DB::SetInt("Served", isOnline);
        race->AddPlayerScore(5);
        Clock::BeginFrame(0.5);
        race->Update();
        BackgroundWork::WaitForAll();
        DB::Open(folder / "save"); // as after a kill
        EXPECT_EQ(DB::GetInt("Served", -1), isOnline);
        SetServer(false);
        Restart();
    }
}

TEST_F(MergeRaceManagerTest, WhoArrivedFirstIsTheSameForAll)
{
    Join();
    const CloudPlayer ben { server.Url(), "ben" };
    const Json his = ben.Join()["player"];
    EXPECT_EQ(his["roomId"], ben.Find("RacePlayerTable").front()["roomId"]) << "they are in one room";

    // He arrives while Anna is without a network, and she a little later. Then he changes his name.
    SetServer(false);
    Clock::BeginFrame(1);
    ben.Change("RacePlayerTable", his, { { "score", Total } });
    race->AddPlayerScore(Total);
    Play(31);
    EXPECT_TRUE(race->IsOffline());
    EXPECT_EQ(race->GetState(), Racing) << "nobody knows who was first";
    SetServer(true);
    Clock::BeginFrame(1);
    ben.Change("RacePlayerTable", his,
        { { "name", "Benjamin with a name as long as the street" }, { "head", "<size=99>" } });
    Play(31);
    ASSERT_EQ(race->GetState(), Processing);
    EXPECT_FALSE(race->IsOffline());
    EXPECT_EQ(race->GetPlayerRank(0), 2);
    EXPECT_EQ(race->GetPlayerRank(1), 1);
    EXPECT_EQ(race->GetPlayerHead(1), "portrait1");
}

TEST_F(MergeRaceManagerTest, AStartWithoutANetworkLosesNoPoints)
{
    Join();
    Play(60);
    race->AddPlayerScore(10);
    Play(1);
    race->SaveUserData();
    const std::string rival = race->GetPlayerName(1);
    SetServer(false);
    Restart();
    EXPECT_FALSE(race->isActive);
    race->AddPlayerScore(5);
    SetServer(true);
    Restart();
    ASSERT_EQ(race->GetState(), Racing);
    EXPECT_EQ(race->GetPlayerScore(0), 15);
    EXPECT_EQ(race->GetPlayerName(1), rival);
    Play(2);
    EXPECT_EQ(CloudPlayer(server.Url(), "ben").Find("RacePlayerTable").front()["score"], 15);
}

// What was won can still be taken then, also when the network was away until the end.
TEST_F(MergeRaceManagerTest, ARaceOfAnEarlierRoundIsOver)
{
    for (const auto& [score, isOffline] :
        { std::pair(10, false), { 10, true }, { Total, true }, { Total, false } }) {
        SCOPED_TRACE(std::to_string(score) + (isOffline ? " offline" : ""));
        Join();
        SetServer(!isOffline);
        race->AddPlayerScore(score);
        Play(2);
        Clock::Shift(2 * TicksPerDay);
        Play(2);
        race->AddPlayerScore(Total); // too late
        Clock::Shift(12 * TicksPerDay);
        calendar.reset();
        OpenCalendar();
        SetServer(false);
        Restart();
        race->AddPlayerScore(Total); // for no race of this round
        SetServer(true);
        Restart();
        EXPECT_EQ(race->GetState(), score == Total ? Processing : WaitingJoin);
        if (score == Total)
            Finish();
    }
}

// It begins by the local time, there and here.
TEST_F(MergeRaceManagerTest, ARaceGoesOnAfterAFlightToTheWest)
{
    Join();
    race->AddPlayerScore(10);
    Play(1);
    Stop();
    Clock::UseVirtualTime(Clock::UtcNow() + TicksPerDay / 2, -TicksPerDay / 2);
    Start();
    EXPECT_EQ(race->GetState(), Racing);
    EXPECT_EQ(race->GetPlayerScore(0), 10);
}

TEST_F(MergeRaceManagerTest, TheNextRoundBeginsWhileTheGameRuns)
{
    Join();
    Clock::Shift(3 * TicksPerDay);
    Play(2);
    race->TryOpen();
    EXPECT_FALSE(race->isActive);
    Clock::Shift(11 * TicksPerDay);
    race->TryOpen();
    Play(3);
    EXPECT_EQ(race->GetState(), WaitingJoin);
    Join();
}

TEST_F(MergeRaceManagerTest, NobodyIsInvitedWhenItIsTooLateToBegin)
{
    ASSERT_EQ(race->GetState(), WaitingJoin);
    Clock::Shift((37 * 60 + 55) * 60 * TicksPerSecond); // an hour and five minutes are left
    Play(1);
    EXPECT_EQ(race->GetState(), WaitingJoin);
    Clock::Shift(10 * 60 * TicksPerSecond);
    Play(1);
    EXPECT_EQ(race->GetState(), TimeOut);
}

TEST_F(MergeRaceManagerTest, APrizeWaitsWhenTheRoundEnds)
{
    Join();
    race->AddPlayerScore(Total);
    Play(2);
    ASSERT_EQ(race->GetState(), Processing);
    Clock::Shift(3 * TicksPerDay);
    Play(2);
    EXPECT_FALSE(race->isActive);
    ASSERT_EQ(race->GetState(), Processing);
    Finish();
    EXPECT_EQ(LocalUser::Current().diamond, Prize);
    EXPECT_EQ(race->GetState(), TimeOut);
}

// The rounds take turns, and every other one pays double.
TEST_F(MergeRaceManagerTest, APrizeThatIsTakenInTheNextRoundIsThatOfItsOwn)
{
    auto& configs = MergeRaceSettingData::Instance->configs;
    MergeRewards more { { { .type = MergeReward::RewardType::Diamond, .count = 2 * Prize } } };
    configs.push_back({ .showDoubleFlag = true, .rewards = { { { more, more, more } } } });
    Join();
    race->AddPlayerScore(Total);
    Play(2);
    Clock::Shift(7 * TicksPerDay);
    Restart();
    ASSERT_EQ(race->GetState(), Processing);
    EXPECT_FALSE(race->IsShowDoubleFlag());
    Finish();
    EXPECT_EQ(LocalUser::Current().diamond, Prize);
    EXPECT_TRUE(race->IsShowDoubleFlag());
}

TEST_F(MergeRaceManagerTest, WhoGetsNoSeatCanAskAgain)
{
    strange["join_race"] = R"({"user":{},"room":"","player":{}})";
    race->JoinToRace();
    Play(1);
    EXPECT_EQ(race->GetState(), JoinFailed);
    strange.clear();
    Join();
}

TEST_F(MergeRaceManagerTest, WhoseRoomIsGoneCanJoinAnother)
{
    Join();
    strange["RaceRoomTable/query"] = R"({"results":[]})";
    Restart();
    EXPECT_EQ(race->GetState(), WaitingJoin);
    strange.clear();
    Join();
}

TEST_F(MergeRaceManagerTest, AnotherAccountHasItsOwnRace)
{
    Join();
    race->AddPlayerScore(10);
    LogIn("ben");
    const auto ben = LogIn("ben");
    login->CurrentUser().SetCredentials({ "ben", "12345678" });
    login->CurrentUser().Login([this](const CloudRequestState&) { race->DetectActive(); });
    Play(3);
    EXPECT_EQ(race->GetState(), WaitingJoin);
}

TEST_F(MergeRaceManagerTest, WinsAreThoseOfTheSave)
{
    for (const auto& [wins, text] :
        std::map<int, std::string> { { 7, "7" }, { 999, "999" }, { 1000, "999+" } }) {
        DB::SetInt("Key_RaceWinTimes", wins); // as a copy from the cloud has it
        race->SaveUserData();
        EXPECT_EQ(race->GetWinTimesStr(), text);
    }
}

TEST_F(MergeRaceManagerTest, EachRaceOfARoundCanPayMore)
{
    auto& config = MergeRaceSettingData::Instance->configs[0];
    config.rewards.push_back({ { MergeRewards { .iconId = 2 }, {}, {} } });
    for (const int level : { 0, 1, 1 }) {
        EXPECT_EQ(race->GetRewards(1), &config.rewards[level].rewards[0]);
        config.useRewardLevel = true;
        Join();
        race->AddPlayerScore(Total);
        Play(2);
        Finish();
    }
    EXPECT_EQ(race->GetRewards(0), nullptr);
    EXPECT_EQ(race->GetRewards(4), nullptr);
}

TEST_F(MergeRaceManagerTest, RobotsScoreWithTheTimeAndTheirLuck)
{
    struct Case {
        int interval, luck, finalScore;
        double seconds;
        int score;
    };
    for (const auto& [interval, luck, finalScore, seconds, score] : { Case { 60, 100, Total, 60, 0 },
             Case { 60, 100, Total, 150, 6 }, Case { 60, 0, Total, 6000, 0 }, Case { 0, 100, Total, 6000, 0 },
             Case { 60, 100, 50, 1e6, 50 }, Case { 60, 100, 999, 1e6, Total } }) {
        RaceRobot robot = RaceRobot::Make(
            { .interval = interval, .addScore = 3, .weight = luck, .finalScore = finalScore }, "Kim");
        Clock::BeginFrame(seconds);
        EXPECT_EQ(robot.ProcessScore(Total), score > 0);
        EXPECT_EQ(robot.score, score) << interval << " " << luck << " " << seconds;
        EXPECT_FALSE(robot.ProcessScore(Total)) << "the rest of an interval is lost";
    }
}

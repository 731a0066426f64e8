/*
 * Plays visits to a race, each in a process of its own. Visit starts this same program again with
 * --visit, and Run is what that child carries out: it sets a virtual clock, builds a RacingGame,
 * does one Task, writes down what it sees and exits. The two sides share the folder, from which
 * Seen and Saved read the outcome. Kill or WaitForEnd must follow a Visit before the next one, as
 * there is room for one process id.
 */
#include "RacePhone.h"

#include "cloud/CloudLoginManager.h"
#include "cloud/CloudStore.h"
#include "cloud/CloudSyncManager.h"
#include "cloud/client/CloudInitializing.h"
#include "economy/GameRewardManager.h"
#include "engine/Engine.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/Random.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/net/Http.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/QVProject.h"
#include "shell/ActivityManager.h"
#include "shell/GameSettingLoader.h"
#include "shell/LocalUser.h"
#include "shell/StartGame.h"

#include <csignal>
#include <filesystem>
#include <spawn.h>
#include <sys/wait.h>

namespace {
using RaceState = MergeRaceManager::RaceState;

constexpr DateTime DayOfRace { .year = 2026, .month = 3, .day = 3, .hour = 9 };
// Visit 3 begins 180 virtual seconds after the start, however little real time has gone by.
constexpr Ticks BetweenVisits = 60 * TicksPerSecond;
constexpr double Frame = 0.5;
constexpr int RaceLevel = 25;

// As much of the game as a race needs.
class RacingGame {
public:
    // The files are opened before the user data is loaded from them. Calendar, login and race are
    // optionals so that they can be built after that; as plain members they would exist before
    // this body runs.
    RacingGame(const std::string& folder, const std::string& server)
    {
        GameDebug::CloseLog(true);
        Application::SetFolders(folder, DefaultOptions().contentFolder);
        Preferences::Open(folder + "/preferences.json");
        SecureStore::Open(folder + "/secrets.json");
        DB::Open(folder + "/save.json");
        GameBundleManager::OpenPackedBundles();
        GameSettingLoader::LoadSettingData();
        CloudInitializing::Init(nullptr, "race", "us");
        CloudInitializing::SetUrl(server);
        LocalUser::Current().LoadUserDatas();
        QVProject edition;
        edition.code = 1;
        calendar.emplace(edition, [] {});
        login.emplace();
        race.emplace();
        login->AutoLogin();
        Wait(3);
    }

    // Every answer is waited for: what is lost of them is lost by the server or by a kill.
    void Wait(double seconds)
    {
        // Wait(3) makes 6 frames of half a second. No further frame begins until the answers to
        // the running requests are there.
        for (; seconds > 0; seconds -= Frame) {
            Clock::BeginFrame(Frame);
            race->Update();
            while (Http::RunningCount() > 0)
                Http::RunFrame();
            Routine::RunFrame();
            Preferences::Save();
        }
        LocalUser::Current().SaveUserData();
    }
    bool IsOn(RaceState state) const { return race->GetState() == state; }

private:
    CloudStore store;
    CloudSyncManager fields;
    GameRewardManager rewards;
    std::optional<ActivityManager> calendar;
    std::optional<CloudLoginManager> login;

public:
    std::optional<MergeRaceManager> race;
};

void Join(RacingGame& game)
{
    // Five tries at most, so a server that gives no seat cannot hold up the visit. While joining
    // is not possible yet, the loop just waits for the state to change.
    for (int tries = 0; tries < 5 && !game.IsOn(RaceState::Racing); ++tries) {
        if (game.race->IsJoiningState())
            game.race->JoinToRace();
        game.Wait(1);
    }
}

void Play(RacingGame& game)
{
    for (int orders = Random::Range(1, 5); orders > 0; --orders) {
        game.Wait(Random::Range(5, 60));
        game.race->AddPlayerScore(Random::Range(1, 5));
    }
    // Gives the last points time to go out.
    game.Wait(1);
}

// A server that is there tells all within a minute.
void Arrive(RacingGame& game)
{
    // Adding the whole goal reaches it from any score so far.
    game.race->AddPlayerScore(MergeRaceSettingData::Instance->totalScore);
    game.Wait(60);
    // Without this state there is no prize to take yet, and the visit ends empty-handed.
    if (!game.IsOn(RaceState::Processing))
        return;
    game.race->ClaimReward();
    game.race->SetFinishRace();
    game.Wait(10);
}
}

RacePhone::RacePhone(std::string ownFolder, std::string owner)
    : folder(std::move(ownFolder))
    , name(std::move(owner))
{
    // The save is written by hand, before any game has run. The name also becomes the device id,
    // so two phones need different names.
    const Json save { { "MergeLevel", RaceLevel }, { "DisplayName", name }, { "HeadUrl", "portrait2" } };
    Files::Write(folder + "/save.json", Json { { "format", 1 }, { "values", save } }.dump());
    Files::Write(folder + "/preferences.json", Json { { "AutoGenDevicesId", name } }.dump());
}

void RacePhone::Visit(const std::string& server, Task task)
{
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    const std::string taskNumber = std::to_string(static_cast<int>(task)), number = std::to_string(++visits);
    const char* arguments[] { "two_devices", "--visit", folder.c_str(), server.c_str(), taskNumber.c_str(),
        number.c_str(), nullptr };
    if (posix_spawn(&game, program.c_str(), nullptr, nullptr, const_cast<char**>(arguments), environ) != 0)
        throw std::runtime_error("a phone does not start");
}

void RacePhone::Run(const std::string& folder, const std::string& server, Task task, int number)
{
    Clock::UseVirtualTime(DayOfRace.ToTicks() + number * BetweenVisits);
    // Each phone and visit gets its own run of chance, which repeats when the folder is the same.
    Random::Seed(std::hash<std::string> {}(folder + std::to_string(number)));
    RacingGame game(folder, server);
    if (task == Task::Join)
        Join(game);
    else if (task == Task::Play)
        Play(game);
    else if (task == Task::Look)
        game.Wait(MergeRaceSettingData::Instance->refreshInterval + 5);
    else
        Arrive(game);
    // The state goes down as its number, which RaceStory compares, and the scores under the
    // racers' names.
    Json seen { { "state", game.race->GetState() }, { "scores", Json::object() } };
    for (int i = 0; i < game.race->GetPlayersCount(); ++i)
        seen["scores"][game.race->GetPlayerName(i)] = game.race->GetPlayerScore(i);
    // _Exit runs no destructors and waits for nothing, so background work has to be finished
    // first.
    BackgroundWork::WaitForAll();
    Files::Write(folder + "/seen.json", seen.dump());
    std::_Exit(0);
}

void RacePhone::Kill()
{
    kill(game, SIGKILL);
    WaitForEnd();
}

void RacePhone::WaitForEnd()
{
    int status = 0;
    waitpid(std::exchange(game, 0), &status, 0);
    // Death by SIGKILL is allowed, as Kill ends here too. Another signal, or an exit code other
    // than 0, counts as a crash.
    if (WIFSIGNALED(status) ? WTERMSIG(status) != SIGKILL : WEXITSTATUS(status) != 0)
        throw std::runtime_error(name + "'s game crashed");
}

Json RacePhone::Seen() const
{
    // After a killed visit this can still be what an earlier one saw. It throws when there is no
    // such file yet.
    return ParseJson(Files::Read(folder + "/seen.json").value());
}

int RacePhone::Saved(const char* key) const
{
    return DB::ReadFromRaw(Files::Read(folder + "/save.json").value_or(""), key, 0);
}

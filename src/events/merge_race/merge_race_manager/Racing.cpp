// What goes on in a race: points, robots and ranks.

#include "engine/core/Random.h"
#include "events/merge_race/MergeRaceManager.h"
#include "shell/GlobalVars.h"

#include <algorithm>
#include <numeric>

namespace {
constexpr int LastWinner = 3, EndsWithOthers = 3;
constexpr float RobotSeconds = 1; // from one to the next

const MergeRaceSettingData& Settings()
{
    return *MergeRaceSettingData::Instance;
}
}

void MergeRaceManager::Race()
{
    const float seconds = Clock::DeltaTime();
    DriveRobots();
    FillSeats(seconds);
    if (IsRoomWaiting()) {
        roomWaitingTime += seconds;
        refreshRoomTime += seconds;
    }
    refreshTime += seconds;
    if (refreshTime
        >= static_cast<float>(needRefreshByUI ? Settings().uiRefreshInterval : Settings().refreshInterval))
        needRefresh = true;
    if (IsTalking())
        return;
    if (needRefresh) {
        refreshTime = 0;
        needRefresh = needUpload = needRefreshByUI = false;
        talk = RefreshData(true);
    } else if (std::exchange(needUpload, false))
        talk = RefreshData(false);
    else if (IsRoomWaiting() && seatsToFill == 0
        && refreshRoomTime >= static_cast<float>(Settings().roomRefreshInterval)) {
        refreshRoomTime = 0;
        talk = RefreshRoomState();
    }
}

// --- Robots ---

void MergeRaceManager::DriveRobots()
{
    for (const auto& robot : robots.data)
        if (robot->ProcessScore(Settings().totalScore)) {
            needRefresh |= robot->score == Settings().totalScore;
            RefreshPlayersRank();
        }
}

int MergeRaceManager::FreeSeats() const
{
    const auto taken = static_cast<int>(1 + others.size() + robots.data.size());
    return std::max(Settings().roomCapacity - taken, 0);
}

bool MergeRaceManager::AreRobotsDue() const
{
    const float sinceLastJoined
        = static_cast<float>(GlobalVars::ServerTime() - room.ModifyTime()) / TicksPerSecond;
    return std::max(roomWaitingTime, sinceLastJoined) >= Settings().addRobotDuration
        || static_cast<float>(own.Score()) >= Settings().addRobotScore;
}

void MergeRaceManager::FillSeats(float seconds)
{
    nextRobotTime -= seconds;
    if (seatsToFill == 0 || nextRobotTime > 0)
        return;
    nextRobotTime = RobotSeconds;
    AddRobot();
    RefreshPlayers();
    seatsToFill = FreeSeats();
    if (seatsToFill == 0)
        StartRoom();
}

// The first one is always of the first kind.
void MergeRaceManager::AddRobot()
{
    const auto& kinds = Settings().robots;
    const std::size_t index = robots.data.size();
    if (index == 0)
        robotNames = RaceRobot::DrawNames();
    const int kind = index == 0 ? 0 : Random::Range(1, static_cast<int>(kinds.size()));
    robots.data.push_back(std::make_shared<RaceRobot>(RaceRobot::Make(
        kinds.at(static_cast<std::size_t>(kind)), std::string(robotNames[index % robotNames.size()]))));
}

// It doesn't wait for the server, which only stops sending others here.
void MergeRaceManager::StartRoom()
{
    if (IsRoomWaiting()) {
        room.Set("state", 1);
        room.Save();
        TryAnalyticsStart();
    }
    RefreshPlayers();
    KeepRobots();
    LogEvent("Race:Robot:" + std::to_string(robots.data.size()));
}

// --- The own score ---

void MergeRaceManager::AddPlayerScore(int points)
{
    if (state < RaceState::WaitingJoin)
        return KeepOfflinePoints(points * Settings().scoreMultiple);
    if (state != RaceState::Racing || endDate < GlobalVars::TimeNow())
        return;
    const int before = own.Score(), total = Settings().totalScore;
    SetOwnScore(std::min(before + points * Settings().scoreMultiple, total));
    const auto isCrossed = [&](int mark) { return before < mark && mark <= own.Score(); };
    hasNewPoints = mustSave = true;
    const bool isNews = isCrossed(total) || std::ranges::any_of(Settings().refreshScores, isCrossed);
    (isNews ? needRefresh : needUpload) = true;
    RefreshPlayersRank();
}

void MergeRaceManager::SetOwnScore(int score)
{
    own.entry.Set("score", score);
    KeepScore(own.RoomId(), score);
}

// --- Who is where ---

void MergeRaceManager::RefreshPlayers()
{
    players = others;
    for (const auto& robot : robots.data)
        players.emplace_back(robot);
    const auto seats = static_cast<std::size_t>(Settings().roomCapacity - 1);
    if (players.size() > seats)
        players.erase(players.begin() + static_cast<std::ptrdiff_t>(seats), players.end());
    std::ranges::stable_sort(players, {}, &RacePlayer::JoinTime);
    players.insert(players.begin(), own);
    RefreshPlayersRank();
}

void MergeRaceManager::RefreshPlayersRank()
{
    std::vector<std::size_t> order(players.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {},
        [this](std::size_t index) { return std::pair(-players[index].Score(), players[index].ScoreTime()); });
    ranks.resize(players.size());
    for (std::size_t i = 0; i < order.size(); ++i)
        ranks[order[i]] = static_cast<int>(i) + 1;
    needRefreshView = true;
}

// As long as the server doesn't know the player's points, nobody knows who was first.
void MergeRaceManager::CheckFinish()
{
    const int total = Settings().totalScore;
    if (state != RaceState::Racing || hasNewPoints)
        return;
    const auto arrived = std::ranges::count_if(
        players, [total](const RacePlayer& player) { return player.Score() >= total; });
    if (own.Score() < total && arrived < EndsWithOthers)
        return;
    const int rank = GetPlayerRank(0);
    needClaimReward = rank <= LastWinner && GetRewards(rank) && !IsSettled(room.Id());
    SetState(RaceState::Processing);
}

const RacePlayer* MergeRaceManager::Player(int index) const
{
    return index >= 0 && index < GetPlayersCount() ? &players[static_cast<std::size_t>(index)] : nullptr;
}

bool MergeRaceManager::IsRoomWaiting() const
{
    return room.Get<int>("state") == 0;
}

std::string MergeRaceManager::GetPlayerName(int index) const
{
    const RacePlayer* player = Player(index);
    return player ? player->Name() : "";
}

std::string MergeRaceManager::GetPlayerHead(int index) const
{
    const RacePlayer* player = Player(index);
    return player ? player->Head() : "portrait1";
}

int MergeRaceManager::GetPlayerRank(int index) const
{
    return Player(index) ? ranks[static_cast<std::size_t>(index)] : 0;
}

int MergeRaceManager::GetPlayerScore(int index) const
{
    const RacePlayer* player = Player(index);
    return player ? player->Score() : 0;
}

bool MergeRaceManager::IsPlayerFinished(int index) const
{
    return Player(index) && GetPlayerScore(index) >= Settings().totalScore;
}

float MergeRaceManager::GetPlayerProgress(int index) const
{
    return static_cast<float>(GetPlayerScore(index)) / static_cast<float>(Settings().totalScore);
}

std::string MergeRaceManager::GetTotalProgressStr() const
{
    return "/" + std::to_string(Settings().totalScore);
}

// --- For developers ---

void MergeRaceManager::FillAtOnce()
{
    if (state != RaceState::Racing || !IsRoomWaiting())
        return;
    while (FreeSeats() > 0)
        AddRobot();
    seatsToFill = 0;
    StartRoom();
}

void MergeRaceManager::AddPlayerScoreByDev(int points)
{
    FillAtOnce();
    AddPlayerScore(points);
}

void MergeRaceManager::FinishRobotScoreByDev()
{
    FillAtOnce();
    for (const auto& robot : robots.data)
        robot->score = Settings().totalScore;
    RefreshPlayersRank();
    needRefresh = true;
}

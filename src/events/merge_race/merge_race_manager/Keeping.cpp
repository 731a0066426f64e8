// What there is to win, and what device and save remember of races.

#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Strings.h"
#include "engine/files/Preferences.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/DB.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/local_user/UserKeys.h"

#include <algorithm>

namespace {
// On the device.
constexpr const char *KEY_LAST_ROUND = "Key_RaceLastRound", *KEY_RACE_TIMES = "Key_RaceTimes",
                     *KEY_CACHE_DATA = "Key_RaceCacheData", *KEY_ROBOTS = "Key_RaceRobots";
// In the save, because rewards are, too.
constexpr const char *KEY_WIN_TIMES = "Key_RaceWinTimes",
                     *KEY_SETTLED_ROOM = "Key_RaceSettledRoom", // of older saves, which know only the last
                         *KEY_SETTLED_ROOMS = "Key_RaceSettledRooms";
constexpr const char *DB_HasAnalyticsOpen_MergeRace = "HasAnalyticsOpen_MergeRace",
                     *DB_StartTicks_MergeRace = "StartTicks_MergeRace",
                     *DB_WinTimes_MergeRace = "WinTimes_MergeRace";

constexpr const char* Source = "MergeRace";
constexpr int MostWinsShown = 999;
constexpr std::size_t MostRoomsKept = 50; // more than anybody races in the rounds that can still pay
constexpr std::string_view PortraitPrefix = "portrait";

void CountUp(const char* key)
{
    DB::SetInt(key, DB::GetInt(key) + 1);
}

bool IsMissing(std::string_view name, std::string_view head)
{
    return Strings::IsBlank(name) || !head.starts_with(PortraitPrefix);
}
}

// --- Rewards ---

bool MergeRaceManager::HasRace() const
{
    return state >= RaceState::Racing && state <= RaceState::Finished && cacheData.configIndex >= 0;
}

const MergeRaceSettingData::RaceConfig* MergeRaceManager::Config() const
{
    const auto& configs = MergeRaceSettingData::Instance->configs;
    const int index = HasRace() ? cacheData.configIndex : configIndex;
    return configs.empty() ? nullptr : &configs[std::clamp(index, 0, static_cast<int>(configs.size()) - 1)];
}

const MergeRewards* MergeRaceManager::GetRewards(int rank) const
{
    const auto* config = Config();
    if (!config || config->rewards.empty() || rank < 1)
        return nullptr;
    const int last = static_cast<int>(config->rewards.size()) - 1;
    const int level = config->useRewardLevel ? HasRace() ? cacheData.raceTimes : raceTimes : 0;
    const auto& boxes = config->rewards[std::clamp(level, 0, last)].rewards;
    return rank <= static_cast<int>(boxes.size()) ? &boxes[static_cast<std::size_t>(rank) - 1] : nullptr;
}

bool MergeRaceManager::UseRewardLevel() const
{
    return Config() && Config()->useRewardLevel;
}

bool MergeRaceManager::IsShowDoubleFlag() const
{
    return Config() && Config()->showDoubleFlag;
}

// Reward and mark reach the disk in one write.
void MergeRaceManager::ClaimReward()
{
    if (!std::exchange(needClaimReward, false) || IsSettled(room.Id()))
        return;
    const int rank = GetPlayerRank(0);
    GetRewards(rank)->Accept(Source);
    Settle(room.Id());
    if (rank == 1)
        CountUp(KEY_WIN_TIMES);
    LogEvent("Race:Reward:" + std::to_string(rank));
    CountUp(UserKeys::TotalRaceReward);
    ZazazEderidezIduvarive::SetUser_total_complete_race(DB::GetInt(UserKeys::TotalRaceReward));
}

// Several are kept, because phones and servers can come back to a race before the last one.
void MergeRaceManager::Settle(const std::string& roomId)
{
    if (IsSettled(roomId))
        return;
    auto rooms = DB::GetQueue<std::string>(KEY_SETTLED_ROOMS);
    rooms.push_back(roomId);
    if (rooms.size() > MostRoomsKept)
        rooms.pop_front();
    DB::SetQueue(KEY_SETTLED_ROOMS, rooms);
}

bool MergeRaceManager::IsSettled(const std::string& roomId)
{
    return DB::GetString(KEY_SETTLED_ROOM) == roomId
        || Contains(DB::GetQueue<std::string>(KEY_SETTLED_ROOMS), roomId);
}

std::string MergeRaceManager::GetWinTimesStr() const
{
    const int wins = DB::GetInt(KEY_WIN_TIMES);
    return wins > MostWinsShown ? std::to_string(MostWinsShown) + "+" : std::to_string(wins);
}

// --- The player's name ---

bool MergeRaceManager::IsEmptyNameOrHead() const
{
    const LocalUser& player = LocalUser::Current();
    return IsMissing(player.nickName, player.headUrl);
}

void MergeRaceManager::SetPlayerNameAndHead(const std::string& name, const std::string& head)
{
    LocalUser::Current().SetNickName(name);
    LocalUser::Current().SetHeadUrl(head);
    own.entry.Set("name", name);
    own.entry.Set("head", head);
    needUpload = true;
}

// --- What is remembered ---

void MergeRaceManager::LoadUserData()
{
    lastRound = Preferences::GetInt(KEY_LAST_ROUND);
    raceTimes = Preferences::GetInt(KEY_RACE_TIMES);
    ParseRecord(Preferences::GetString(KEY_CACHE_DATA), cacheData);
}

void MergeRaceManager::SaveUserData()
{
    if (!isActive)
        return;
    Preferences::SetInt(KEY_LAST_ROUND, lastRound);
    Preferences::SetInt(KEY_RACE_TIMES, raceTimes);
    if (state >= RaceState::Racing) // before, they are still to be read
        KeepRobots();
}

void MergeRaceManager::KeepRobots() const
{
    if (robots.data.empty())
        Preferences::Delete(KEY_ROBOTS);
    else
        Preferences::SetString(KEY_ROBOTS, RecordText(robots));
}

// Those of another room don't count.
void MergeRaceManager::RestoreRobots()
{
    robots.data.clear();
    if (IsRoomWaiting())
        return;
    if (cacheData.roomId == room.Id())
        ParseRecord(Preferences::GetString(KEY_ROBOTS), robots);
    seatsToFill = FreeSeats();
}

void MergeRaceManager::KeepScore(const std::string& roomId, int score)
{
    if (cacheData.roomId != roomId)
        cacheData = { .roomId = roomId, .configIndex = configIndex, .raceTimes = raceTimes, .round = round };
    cacheData.score = score;
    Preferences::SetString(KEY_CACHE_DATA, RecordText(cacheData));
}

int MergeRaceManager::KeptScore() const
{
    return cacheData.roomId == own.RoomId() ? cacheData.score : 0;
}

// The race can't be read from the server, but it goes on until its round ends.
void MergeRaceManager::KeepOfflinePoints(int points)
{
    const int total = MergeRaceSettingData::Instance->totalScore;
    if (cacheData.roomId.empty() || !IsOpenAble())
        return;
    if (cacheData.round != round && cacheData.round != 0) // which older versions didn't keep
        return;
    KeepScore(cacheData.roomId, std::min(cacheData.score + points, total));
    mustSave = true;
}

// --- Analytics ---

void MergeRaceManager::LogEvent(const std::string& name)
{
    QuillvanePlugin::GA.LogEvent(name);
    QuillvanePlugin::Firebase.LogEvent(name);
}

void MergeRaceManager::LogRaceTime() const
{
    const Ticks raced = own.entry.ModifyTime() - own.entry.CreateTime();
    std::string bucket = "120min+";
    for (const int minutes : { 120, 90, 60, 45, 30, 15 })
        if (raced <= minutes * 60 * TicksPerSecond)
            bucket = std::to_string(minutes) + "min";
    LogEvent("Race:Finish:" + bucket);
}

void MergeRaceManager::TryAnalyticsStart()
{
    if (DB::HasKey(DB_HasAnalyticsOpen_MergeRace))
        return;
    DB::SetInt(DB_HasAnalyticsOpen_MergeRace, 1);
    DB::SetLong(DB_StartTicks_MergeRace, GlobalVars::TimeNow());
    TAAnalytics::TrackActicityStart({ .type = Source, .finish = DB::GetInt(DB_WinTimes_MergeRace) });
}

void MergeRaceManager::AnalyticsFinish() const
{
    const Ticks start = DB::GetLong(DB_StartTicks_MergeRace);
    const int seconds = start == 0 ? 0 : TAAnalytics::GetAnalyticsTime(GlobalVars::TimeNow() - start);
    const int rank = GetPlayerRank(0);
    TAAnalytics::TrackActicityFinish(
        { .type = Source, .finish = DB::GetInt(DB_WinTimes_MergeRace), .score = own.Score(), .rank = rank },
        rank > 2, seconds);
    CountUp(DB_WinTimes_MergeRace);
    DB::DeleteKey(DB_HasAnalyticsOpen_MergeRace);
}

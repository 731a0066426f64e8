// What the race and the server tell each other.

#include "cloud/client/CloudBucket.h"
#include "cloud/client/CloudServerCodeEntry.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/DB.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/local_user/UserKeys.h"

#include <algorithm>
#include <array>

namespace {
constexpr const char *USER_TABLE = "RaceUserTable", *ROOM_TABLE = "RaceRoomTable",
                     *PLAYER_TABLE = "RacePlayerTable";

bool IsSeat(const Json& answer)
{
    return std::ranges::all_of(std::array { "user", "room", "player" }, [&answer](const char* record) {
        return answer.contains(record) && answer[record].is_object() && answer[record].contains("_id");
    });
}
}

// What a request has come to. A routine that is stopped while it waits leaves it behind.
struct MergeRaceManager::Reply {
    bool isSuccess = false;
    std::vector<CloudObject> found;
};

Routine MergeRaceManager::Find(
    const char* table, std::string_view field, const std::string& value, ReplyPtr reply)
{
    return CloudBucket(table).QueryAsync(CloudClause::Equals(field, value),
        [reply](const std::vector<CloudObject>& found, const CloudRequestState& outcome) {
            *reply = { outcome.IsSuccess(), found };
        });
}

Routine MergeRaceManager::Save(const CloudObject& object, ReplyPtr reply)
{
    return object.SaveAsync(
        [reply](const CloudRequestState& outcome) { reply->isSuccess = outcome.IsSuccess(); });
}

// --- Coming in ---

Routine MergeRaceManager::InitData()
{
    SetState(RaceState::InitRequesting);
    own = RacePlayer();
    const auto reply = std::make_shared<Reply>();
    co_await Find(USER_TABLE, "userId", userId, reply);
    if (!reply->isSuccess)
        co_return SetState(RaceState::InitFailed);
    user = reply->found.empty() ? CloudObject() : reply->found.front();
    leftRoom = user.Get<std::string>("roomId");
    if (leftRoom.empty())
        co_return EndInit();

    co_await Find(PLAYER_TABLE, "roomId", leftRoom, reply);
    if (!reply->isSuccess)
        co_return SetState(RaceState::InitFailed);
    TakeOthers(reply->found);
    if (!IsToBeResumed())
        co_return EndInit();

    co_await Find(ROOM_TABLE, "_id", leftRoom, reply);
    if (!reply->isSuccess)
        co_return SetState(RaceState::InitFailed);
    if (reply->found.empty())
        co_return EndInit(); // it is gone, and the player free for another
    room = reply->found.front();
    leftRoom.clear();
    hasNewPoints = needRefresh = KeptScore() > own.Score();
    SetOwnScore(std::max(own.Score(), KeptScore()));
    RestoreRobots();
    SetState(RaceState::Racing);
}

void MergeRaceManager::EndInit()
{
    SetState(IsTimeOut() ? RaceState::TimeOut : RaceState::WaitingJoin);
}

// Who has arrived gets his reward later, too. Others don't go on in a race of an earlier round.
bool MergeRaceManager::IsToBeResumed() const
{
    if (own.entry.Id().empty() || own.entry.Get<bool>("finish") || IsSettled(own.RoomId()))
        return false;
    const Ticks joined = own.JoinTime() + GlobalVars::TimeNow() - GlobalVars::TimeUtcNow();
    // A round begins by the player's own clock, and he may have flown west since. The last one is a week ago.
    return joined + 2 * TicksPerDay >= startDate
        || std::max(own.Score(), KeptScore()) >= MergeRaceSettingData::Instance->totalScore;
}

void MergeRaceManager::JoinToRace()
{
    if (!IsTalking())
        talk = JoinToNewRoom();
}

// The server answers with the same seat as before when its first answer was lost.
Routine MergeRaceManager::JoinToNewRoom()
{
    SetState(RaceState::Joining);
    const LocalUser& player = LocalUser::Current();
    const Json wish { { "name", player.nickName }, { "head", player.headUrl }, { "leaves", leftRoom } };
    const auto reply = std::make_shared<Reply>();
    const auto seat = std::make_shared<Json>();
    const Signal answered;
    CloudServerCodeEntry::Execute(
        "join_race", wish, [=](const Json& answer, const CloudRequestState& outcome) {
            reply->isSuccess = outcome.IsSuccess() && IsSeat(answer);
            *seat = answer;
            answered.Set();
        });
    co_await answered;
    if (!reply->isSuccess)
        co_return SetState(RaceState::JoinFailed);
    user = CloudObject(CloudBucket(USER_TABLE), seat->at("user"));
    room = CloudObject(CloudBucket(ROOM_TABLE), seat->at("room"));
    own = RacePlayer(CloudObject(CloudBucket(PLAYER_TABLE), seat->at("player")));

    co_await Find(PLAYER_TABLE, "roomId", room.Id(), reply);
    if (!reply->isSuccess)
        co_return SetState(RaceState::JoinFailed);
    TakeOthers(reply->found);
    leftRoom.clear();
    robots.data.clear();
    KeepRobots();
    roomWaitingTime = refreshRoomTime = refreshTime = 0;
    hasNewPoints = needUpload = needRefresh = false;
    SetOwnScore(own.Score());
    SetState(RaceState::Racing);
    LogEvent("Race:Join");
    DB::SetInt(UserKeys::TotalRaceJoin, DB::GetInt(UserKeys::TotalRaceJoin) + 1);
}

// --- In the race ---

// The entries of a room, among them the player's own: another phone of his may have brought it further.
void MergeRaceManager::TakeOthers(const std::vector<CloudObject>& found)
{
    others.clear();
    for (const CloudObject& entry : found)
        if (const RacePlayer racer(entry); racer.UserId() != userId)
            others.push_back(racer);
        else if (own.entry.Id() != entry.Id() || own.Score() < racer.Score())
            own = racer;
}

// The own score first, so that it is told whether it counts before it is compared.
Routine MergeRaceManager::RefreshData(bool withOthers)
{
    const auto reply = std::make_shared<Reply>();
    hasNewPoints = false;
    own.entry.Set("name", LocalUser::Current().nickName);
    own.entry.Set("head", LocalUser::Current().headUrl);
    co_await Save(own.entry, reply);
    hasNewPoints |= !reply->isSuccess;
    if (reply->isSuccess && withOthers)
        co_await Find(PLAYER_TABLE, "roomId", room.Id(), reply);
    needRefreshView |= isOffline == reply->isSuccess;
    isOffline = !reply->isSuccess;
    if (isOffline || !withOthers)
        co_return;
    TakeOthers(reply->found);
    RefreshPlayers();
    CheckFinish();
}

// Whether the room has filled, or won't.
Routine MergeRaceManager::RefreshRoomState()
{
    const auto reply = std::make_shared<Reply>();
    co_await Find(PLAYER_TABLE, "roomId", room.Id(), reply);
    if (reply->isSuccess) {
        TakeOthers(reply->found);
        RefreshPlayers();
    }
    if (FreeSeats() == 0)
        StartRoom();
    else if (AreRobotsDue())
        seatsToFill = FreeSeats();
}

// --- After it ---

// What the player has got must be on the disk before the server forgets that he could get it.
Routine MergeRaceManager::FinishRace()
{
    LogRaceTime();
    ++raceTimes;
    leftRoom = room.Id();
    SetState(RaceState::Finished);
    Settle(leftRoom);
    if (LocalUser::Current().SaveUserData())
        co_await WaitUntil { DB::IsStored };
    const auto reply = std::make_shared<Reply>();
    own.entry.Set("finish", true);
    co_await Save(own.entry, reply);
    user.Set("roomId", "");
    co_await Save(user, reply);
    AnalyticsFinish();
    co_await Seconds(1);
    EndInit();
}

#pragma once

#include "board/MergeRewards.h"
#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "events/merge_race/RacePlayer.h"
#include "framework/SingleInstance.h"
#include "framework/tools/SerializableList.h"

enum class CloudLoginState : int;

// The merge race: whoever serves most orders is ahead. Players meet in a room on the server, and robots take
// the seats that stay free. It is over for the player when he has the total score, or three others have it.
class MergeRaceManager : public SingleInstance<MergeRaceManager> {
public:
    MergeRaceManager();
    ~MergeRaceManager();

    enum class RaceState {
        WaitingInit, // the player's race is to be read from the server
        InitRequesting,
        InitFailed, // it is tried again later
        WaitingJoin,
        Joining,
        JoinFailed,
        Racing, // or waiting in his room for others
        Processing, // over: the player sees how it went
        Finished, // and the server is told
        TimeOut // too late for another race
    };

    bool isActive = false; // the race is open, and the player signed in
    Event<RaceState> OnRaceStateChange;

    void Update(); // every frame
    void TryOpen(); // its hour may have come; once a second
    void DetectActive(); // whether it has opened or closed
    bool IsOpenAble(); // as far as calendar, level and settings go
    void SaveUserData();
    void ClearData(); // the player's account is gone, and his seat with it
    void ReloadOnSyncToClient() { ForgetRace(); } // another save knows other races as paid

    RaceState GetState() const { return state; }
    bool IsJoiningState() const; // the player may take part
    bool IsRacingState() const; // points count now
    bool IsProcessing() const { return state == RaceState::Processing; }
    bool IsOffline() const { return isOffline; } // the server doesn't know the newest points
    bool InLevel() const;
    bool IsTimeOut() const; // too late to begin
    std::string GetNextOpenDayOfWeek() const; // its name in English
    std::string GetCountdownStr() const;

    // --- Taking part ---
    void JoinToRace();
    void AddPlayerScore(int points); // from an order
    void CheckRefreshByUI() { needRefreshByUI = true; } // the others are being looked at
    void ClaimReward();
    void SetFinishRace() { needFinish = true; } // the player has seen how it went
    bool NeedClaimReward() const { return needClaimReward; }
    void TryPopFinish(); // shows how it went in a quiet moment

    // --- The racers in the order in which they came; the player himself is 0 ---
    int GetPlayersCount() const { return static_cast<int>(players.size()); }
    bool IsRoomWaiting() const; // for more players
    // The rest have an answer for nobody, too.
    std::string GetPlayerName(int index) const;
    std::string GetPlayerHead(int index) const;
    int GetPlayerRank(int index) const; // from 1; 0 for nobody
    int GetPlayerScore(int index) const;
    bool IsPlayerFinished(int index) const;
    float GetPlayerProgress(int index) const;
    std::string GetTotalProgressStr() const;

    bool IsEmptyNameOrHead() const; // the player has to choose them
    void SetPlayerNameAndHead(const std::string& name, const std::string& head);

    // --- What there is to win ---
    const MergeRewards* GetRewards(int rank) const; // null for none
    bool IsShowDoubleFlag() const;
    bool UseRewardLevel() const; // each race of a round pays more than the one before
    int GetRaceTimes() const { return raceTimes; } // races finished in this round
    std::string GetWinTimesStr() const;

    // --- For developers: free seats are taken at once ---
    void AddPlayerScoreByDev(int points);
    void FinishRobotScoreByDev();

private:
    struct Reply;
    using ReplyPtr = std::shared_ptr<Reply>;
    // The player's own points, for a start without the server, and what his race pays: it may be over only when
    // the next round has begun, which has other rewards.
    struct PlayerCacheData {
        std::string roomId;
        int score = 0;
        int configIndex = -1, raceTimes = 0, round = 0; // when he joined
        JSON_FIELDS(PlayerCacheData, roomId, score, configIndex, raceTimes, round)
    };

    void OnLoginStateChange(CloudLoginState login);
    void SetState(RaceState newState);
    void ProcessState();
    void ForgetRace();

    // --- With the server, in merge_race_manager/Matching.cpp: one of these routines at a time ---
    bool IsTalking() const { return !talk.IsDone(); }
    Routine InitData();
    Routine JoinToNewRoom();
    Routine RefreshData(bool withOthers);
    Routine RefreshRoomState();
    Routine FinishRace();
    static Routine Find(const char* table, std::string_view field, const std::string& value, ReplyPtr reply);
    static Routine Save(const CloudObject& object, ReplyPtr reply);
    void EndInit(); // there is no race to go on with
    bool IsToBeResumed() const;
    void TakeOthers(const std::vector<CloudObject>& found);

    // --- The race itself, in merge_race_manager/Racing.cpp ---
    void Race();
    void DriveRobots();
    void FillSeats(float seconds);
    int FreeSeats() const;
    bool AreRobotsDue() const;
    void AddRobot();
    void StartRoom();
    void SetOwnScore(int score);
    void RefreshPlayers();
    void RefreshPlayersRank();
    void CheckFinish();
    const RacePlayer* Player(int index) const; // null for nobody
    void FillAtOnce();

    // --- Rewards and what is remembered, in merge_race_manager/Keeping.cpp ---
    bool HasRace() const; // one that pays by the rules of its own round
    const MergeRaceSettingData::RaceConfig* Config() const;
    static void Settle(const std::string& roomId); // there is nothing more to get in it
    static bool IsSettled(const std::string& roomId);
    void LoadUserData();
    void KeepRobots() const;
    void RestoreRobots();
    void KeepScore(const std::string& roomId, int score);
    int KeptScore() const;
    void KeepOfflinePoints(int points);
    static void LogEvent(const std::string& name);
    void LogRaceTime() const;
    static void TryAnalyticsStart();
    void AnalyticsFinish() const;

    // --- What is seen of it elsewhere, in merge_race_manager/Views.cpp ---
    void RefreshView();
    void TryPopJoinTip();

    RaceState state = RaceState::WaitingInit;
    int configIndex = -1; // which of the settings' races is open, or was last
    Ticks startDate = 0, endDate = 0; // of this round, in local time
    int round = 0, lastRound = 0; // named after the day of their start; `raceTimes` belongs to the last one
    int raceTimes = 0;

    Routine talk;
    std::string userId; // whose race it is
    CloudObject user, room; // which room he is in, and that room
    RacePlayer own;
    std::string leftRoom; // he is done with it, whatever the server says
    std::vector<RacePlayer> others; // as last read
    SerializableList<std::shared_ptr<RaceRobot>> robots;
    std::vector<RacePlayer> players; // the player and those others who have a seat
    std::vector<int> ranks; // of each of them

    bool mustSave = false; // the order that has scored must not come back after a kill
    bool hasNewPoints = false; // of which the server doesn't know
    PlayerCacheData cacheData;
    bool isOffline = false;
    bool needUpload = false, needRefresh = false; // of the own score; of all scores
    bool needRefreshByUI = false; // sooner than usual
    bool needClaimReward = false, needFinish = false;
    bool needRefreshView = false;
    bool ordersShowPoints = false;
    bool hasPopJoinTip = false; // since the last race

    // Seconds.
    float initRetryTime = 0;
    float refreshTime = 0;
    float refreshRoomTime = 0, roomWaitingTime = 0;
    float nextRobotTime = 0;
    int seatsToFill = 0; // by robots, who come one after the other
    RaceRobot::Names robotNames;
};

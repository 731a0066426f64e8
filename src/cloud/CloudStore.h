#pragma once

#include "cloud/CloudGameUser.h"
#include "cloud/GameInfo.h"
#include "cloud/client/CloudObject.h"
#include "framework/SingleInstance.h"

enum class RewardState { CodeHasBeenUsed, GetRewardSuccess, CodeNotExist, SeverError, UnLogin, VersionError };

// What the cloud tells every player alike: new versions of the game, reward codes, and what others may know of
// a player.
class CloudStore : public SingleInstance<CloudStore> {
public:
    using OnRewardCode = Callback<RewardState, const CloudReward*>;

    CloudStore();

    void GetGameInformation();
    const GameInfoBody& GameInformation() const { return body; } // as last read

    // Uses up a code. Who asks gives the present, for GetRewardSuccess only; the reward is null when there is
    // no such code for this player.
    void OpenRewardCode(const std::string& code, OnRewardCode onEnd);
    // Learns which codes the player has used: the last step of each login. One of the two is called.
    void RefreshPublicData(std::shared_ptr<CloudGameUser> user, Action onSuccess, Action onError);

    // Of the player with this number. One of the two is called.
    void GetOtherUserInfo(int numberId, Callback<const CloudGameUser&> onFound, Action onError);
    void DeleteFriend(const std::string& targetUserId, Action onSuccess);

private:
    void DownLoadBody(Callback<bool> onEnd); // true when it has been read
    void SetGameVersion() const;
    static void CheckCode(
        const std::vector<CloudReward>& rewards, const std::string& code, const OnRewardCode& onEnd);
    static void UseCode(const CloudReward& reward, const OnRewardCode& onEnd);
    static void EndCode(const CloudReward& reward, const OnRewardCode& onEnd);
    static bool IsUsed(const std::string& code);
    static void ReadMarks(std::vector<CloudObject> marks, CloudGameUser& user);

    std::optional<CloudObject> gameInformation; // none until the server has answered
    GameInfoBody body;
    std::map<int, std::shared_ptr<CloudGameUser>> otherUsers; // by number
};

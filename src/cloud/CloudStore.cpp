/*
 * Fetches the newest game information, redeems reward codes and looks up other players.
 * GetGameInformation has to succeed before a code can be opened: DownLoadBody reads from
 * gameInformation, and OpenRewardCode downloads the list of codes afresh for each attempt. A code
 * then passes CheckCode, UseCode and EndCode, which leave two marks, one in the cloud for the
 * account and one in the save. RefreshPublicData fills the user's list of used codes at login, and
 * the later checks rely on it.
 */
#include "cloud/CloudStore.h"

#include "cloud/CloudLoginManager.h"
#include "cloud/client/CloudObjectBody.h"
#include "cloud/client/CloudServerCodeEntry.h"
#include "engine/core/Contains.h"
#include "engine/device/Device.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/tools/ZipHelper.h"

namespace {
constexpr std::size_t CodeLength = 8;

std::string SavedKey(const std::string& code)
{
    return "UsedCode_" + code;
}

// Asked anew at each call, because a login or log-out replaces the user; UseCode notices a change
// that way.
CloudGameUser& User()
{
    return CloudLoginManager::Instance()->CurrentUser();
}

// Nothing for a text that can't be read.
std::optional<GameInfoBody> ReadBody(const std::string& zipped)
{
    GameInfoBody body;
    try {
        const std::string text = ZipHelper::GZipDecompressString(zipped);
        // An empty text counts as readable and gives a default body; one that fails to parse gives
        // nothing.
        return text.empty() || ParseRecord(text, body) ? std::optional(body) : std::nullopt;
    } catch (const std::runtime_error&) {
        return std::nullopt;
    }
}
}

CloudStore::CloudStore()
    : SingleInstance(RefuseSecond { "There is one CloudStore" })
{
}

// --- The newest version of the game ---

void CloudStore::GetGameInformation()
{
    CloudBucket("GameInfoBucket").Query({}, [this](const auto& found, const CloudRequestState&) {
        if (found.empty())
            return;
        gameInformation = found.front();
        SetGameVersion();
        DownLoadBody({});
    });
}

void CloudStore::DownLoadBody(Callback<bool> onEnd)
{
    gameInformation->Body().DownLoadText([=, this](const std::string& text, const CloudRequestState& state) {
        const auto newest = state.IsSuccess() ? ReadBody(text) : std::nullopt;
        // The old body stays after a failure, but onEnd hears false, so CheckCode never sees a
        // stale list.
        if (newest)
            body = *newest;
        onEnd(newest.has_value());
    });
}

void CloudStore::SetGameVersion() const
{
    constexpr std::string_view VersionKey = "NewVersion", UrlKey = "NewVersionUrl";
    const int build = App::Instance()->BuildVersionNum();
    std::vector<GameVersion> versions;
    ParseRecord(CloudFields::TextOf((*gameInformation)["NewGameVersion"]), versions);
    // Both ends count: with LowVersion 10 and LatestVersion 20, builds 10 to 20 match. The first
    // fitting entry without a channel wins.
    const auto version = std::ranges::find_if(versions, [build](const GameVersion& each) {
        return each.LowVersion <= build && build <= each.LatestVersion && each.VersionChannel.empty();
    });
    if (version == versions.end())
        return DB::DeleteKey(VersionKey);
    DB::SetString(VersionKey, std::to_string(version->LatestVersion));
    DB::SetString("NewVersionContents", ZipHelper::GZipCompressString(version->UpdateContent));
    if (version->DownLoadUrl.find("http") != std::string::npos)
        DB::SetString(UrlKey, version->DownLoadUrl);
    else
        DB::DeleteKey(UrlKey);
    DB::SetInt("ForceUpdate", version->ForceUpdate);
    DB::SetInt("BanClient", version->Ban);
}

// --- Reward codes ---

// Two devices can use a code at the same moment: of all the marks that the account has got for it, the first one
// decides which of them gives the present.
void CloudStore::ReadMarks(std::vector<CloudObject> marks, CloudGameUser& user)
{
    // With a mark of device A from 10:00 and one of B from 10:01, A's comes first and is kept, and
    // B's is skipped as already found. B then learns from IsUsed that it came too late.
    std::ranges::stable_sort(marks, {}, &CloudObject::CreateTime);
    for (const CloudObject& object : marks) {
        const CloudUserUseCode mark(object);
        const bool isOther = mark.Has("DataType") && mark["DataType"] != 3; // a friend, for instance
        if (!isOther && !user.FindUseCode(mark.RewordCode()))
            user.UseCodes.push_back(mark);
    }
}

void CloudStore::RefreshPublicData(std::shared_ptr<CloudGameUser> user, Action onSuccess, Action onError)
{
    const CloudBucket bucket("GameUserShareData");
    user->SetShareDataBucket(bucket);
    const auto onFound = [=](const std::vector<CloudObject>& used, const CloudRequestState& state) {
        if (!state.IsSuccess())
            return onError();
        GameDebug::Log(
            "Cloud", "get user public data! numberid= {}, count = {}", user->NumberId(), used.size());
        ReadMarks(used, *user);
        onSuccess();
    };
    bucket.Query(CloudClause::Equals("_owner", user->UserId()), onFound);
}

void CloudStore::OpenRewardCode(const std::string& typed, OnRewardCode onEnd)
{
    if (CloudLoginManager::Instance()->currLoginState != CloudLoginState::LoginSuccess)
        return onEnd(RewardState::UnLogin, nullptr);
    if (typed.empty())
        return onEnd(RewardState::CodeNotExist, nullptr);
    if (!gameInformation) {
        GetGameInformation(); // for the next attempt
        return onEnd(RewardState::SeverError, nullptr);
    }
    // "ABCDEFGHIJ" becomes "ABCDEFGH", while a shorter text stays whole.
    const std::string code = typed.substr(0, CodeLength);
    DownLoadBody([=, this](bool isNewest) {
        if (isNewest)
            CheckCode(body.RewardCodes, code, onEnd);
        else
            onEnd(RewardState::SeverError, nullptr);
    });
}

void CloudStore::CheckCode(
    const std::vector<CloudReward>& rewards, const std::string& code, const OnRewardCode& onEnd)
{
    const auto reward = std::ranges::find(rewards, code, &CloudReward::RewardCode);
    if (reward == rewards.end())
        return onEnd(RewardState::CodeNotExist, nullptr);
    // Asked before the version, so a used code is reported as used on a wrong build too.
    if (IsUsed(code))
        return onEnd(RewardState::CodeHasBeenUsed, &*reward);
    if (reward->UseVersion != App::Instance()->BuildVersionNum())
        return onEnd(RewardState::VersionError, &*reward);
    const auto& players = reward->UserIds;
    // An empty list means everybody. A player who isn't on the list hears the same as for an
    // unknown code.
    if (!players.empty() && !Contains(players, std::to_string(User().NumberId())))
        return onEnd(RewardState::CodeNotExist, nullptr);
    UseCode(*reward, onEnd);
}

// The account's mark keeps other devices from it, the save's mark other accounts. What this device has marked in the
// cloud without giving the present, because it was ended or never heard the answer, is still to be had.
bool CloudStore::IsUsed(const std::string& code)
{
    const CloudUserUseCode* mark = User().FindUseCode(code);
    return DB::HasKey(SavedKey(code)) || (mark && mark->Device() != Device::UniqueId());
}

// The present and its mark enter the save together: who asks gives it at once.
void CloudStore::EndCode(const CloudReward& reward, const OnRewardCode& onEnd)
{
    // Asked again after CheckCode, since the marks read back may name another device as first, or
    // another attempt may have written the key meanwhile.
    const bool isUsed = IsUsed(reward.RewardCode);
    if (!isUsed)
        DB::SetInt(SavedKey(reward.RewardCode), 1);
    onEnd(isUsed ? RewardState::CodeHasBeenUsed : RewardState::GetRewardSuccess, &reward);
}

void CloudStore::UseCode(const CloudReward& reward, const OnRewardCode& onEnd)
{
    // CheckCode let the code through although it is marked, so the mark is this device's own and
    // no second one is needed.
    if (User().FindUseCode(reward.RewardCode))
        return EndCode(reward, onEnd);
    const auto user = std::static_pointer_cast<CloudGameUser>(User().shared_from_this());
    // Captures copies: reward would otherwise refer into body, which a new download can replace
    // while the answer is pending.
    const auto onMarked = [=](const std::vector<CloudObject>& marks, const CloudRequestState&) {
        // After a change of user, or with the save locked, the present could not be recorded for
        // him, so none is given. The mark in the cloud remains for a later attempt.
        if (marks.empty() || user.get() != &User() || DB::IsWriteLocked())
            return onEnd(RewardState::SeverError, &reward);
        ReadMarks(marks, *user);
        EndCode(reward, onEnd);
    };
    auto mark = user->CreatePublicData<CloudUserUseCode>();
    mark.SetRewordCode(reward.RewardCode);
    mark.SetUseDate(user->ServerTime());
    mark.SetDevice(Device::UniqueId());
    mark.Save([=](const CloudRequestState& state) {
        if (!state.IsSuccess())
            return onEnd(RewardState::SeverError, &reward);
        // Reads back all of the account's marks for the code, not just the new one, because
        // another device may have been earlier.
        mark.Bucket().Query(CloudClause::And({ CloudClause::Equals("_owner", user->UserId()),
                                CloudClause::Equals("Value1", reward.RewardCode) }),
            onMarked);
    });
}

// --- Other players ---

void CloudStore::GetOtherUserInfo(int numberId, Callback<const CloudGameUser&> onFound, Action onError)
{
    if (const auto known = otherUsers.find(numberId); known != otherUsers.end())
        return onFound(*known->second);
    const auto user = std::make_shared<CloudGameUser>();
    user->SetNumberId(numberId);
    user->Refresh([=, this](const CloudRequestState& state) {
        if (!state.IsSuccess())
            return onError();
        // Stored after a success only, so a failed lookup can be tried again, while a known player
        // is answered at once with what was first read.
        otherUsers[numberId] = user;
        onFound(*user);
    });
}

void CloudStore::DeleteFriend(const std::string& targetUserId, Action onSuccess)
{
    CloudServerCodeEntry::Execute(
        "del_friend", { { "id", targetUserId } }, [onSuccess](const Json&, const CloudRequestState& state) {
            // On failure nothing is called, so the caller must not wait for an answer.
            if (state.IsSuccess())
                onSuccess();
        });
}

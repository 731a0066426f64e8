#include "cloud/CloudStore.h"

#include "cloud/CloudLoginManager.h"
#include "cloud/client/CloudBucket.h"
#include "cloud/client/CloudObjectBody.h"
#include "engine/device/Device.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/tools/ZipHelper.h"

namespace {
constexpr const char* UsedCodes = "GameUserShareData";
constexpr std::size_t CodeLength = 8;

CloudGameUser& User()
{
    return CloudLoginManager::Instance()->CurrentUser();
}

std::string DateText(Ticks date)
{
    const DateTime t = DateTime::FromTicks(date);
    return fmt::format(
        "{:04}-{:02}-{:02}T{:02}:{:02}:{:02}Z", t.year, t.month, t.day, t.hour, t.minute, t.second);
}

// Nothing for a text that can't be read.
std::optional<GameInfoBody> ReadBody(const std::string& zipped)
{
    GameInfoBody body;
    try {
        const std::string text = ZipHelper::GZipDecompressString(zipped);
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
    });
}

void CloudStore::SetGameVersion() const
{
    const int build = App::Instance()->BuildVersionNum();
    std::vector<GameVersion> versions;
    ParseRecord(CloudFields::TextOf((*gameInformation)["NewGameVersion"]), versions);
    const auto version = std::ranges::find_if(versions, [build](const GameVersion& each) {
        return each.LowVersion <= build && build <= each.LatestVersion && each.VersionChannel.empty();
    });
    if (version == versions.end())
        return DB::DeleteKey("NewVersion");
    DB::SetString("NewVersion", std::to_string(version->LatestVersion));
    DB::SetString("NewVersionContents", ZipHelper::GZipCompressString(version->UpdateContent));
    if (version->DownLoadUrl.find("http") != std::string::npos)
        DB::SetString("NewVersionUrl", version->DownLoadUrl);
    else
        DB::DeleteKey("NewVersionUrl");
    DB::SetInt("ForceUpdate", version->ForceUpdate);
    DB::SetInt("BanClient", version->Ban);
}

// --- Reward codes ---

void CloudStore::RefreshPublicData(std::shared_ptr<CloudGameUser> user, Action onSuccess, Action onError)
{
    const auto onFound = [=](const std::vector<CloudObject>& used, const CloudRequestState& state) {
        if (!state.IsSuccess())
            return onError();
        for (const CloudObject& code : used)
            user->useCodes.insert(code.Get<std::string>("Value1"));
        onSuccess();
    };
    CloudBucket(UsedCodes).Query(CloudClause::Equals("_owner", user->UserId()), onFound);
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
    const std::string code = typed.substr(0, CodeLength);
    gameInformation->Body().DownLoadText([=](const std::string& text, const CloudRequestState& state) {
        if (const auto newest = state.IsSuccess() ? ReadBody(text) : std::nullopt)
            CheckCode(newest->RewardCodes, code, onEnd);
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
    if (User().useCodes.contains(code))
        return onEnd(RewardState::CodeHasBeenUsed, &*reward);
    if (reward->UseVersion != App::Instance()->BuildVersionNum())
        return onEnd(RewardState::VersionError, &*reward);
    const auto& players = reward->UserIds;
    if (!players.empty() && std::ranges::find(players, std::to_string(User().NumberId())) == players.end())
        return onEnd(RewardState::CodeNotExist, nullptr);
    UseCode(*reward, onEnd);
}

// Two devices can use it at the same moment, and an answer can be lost: of all the marks that the player's
// account has got for this code, the first one decides which device gives the present.
void CloudStore::UseCode(const CloudReward& reward, const OnRewardCode& onEnd)
{
    const CloudBucket bucket(UsedCodes);
    const auto user = std::static_pointer_cast<CloudGameUser>(User().shared_from_this());
    const auto onMarked = [=](const std::vector<CloudObject>& marks, const CloudRequestState&) {
        if (marks.empty())
            return onEnd(RewardState::SeverError, &reward);
        const CloudObject& first = *std::ranges::min_element(
            marks, {}, [](const CloudObject& mark) { return std::pair(mark.CreateTime(), mark.Id()); });
        const bool isFirstTime = user->useCodes.insert(reward.RewardCode).second;
        const bool isHere = first.Get<std::string>("Value3") == Device::UniqueId();
        onEnd(isFirstTime && isHere ? RewardState::GetRewardSuccess : RewardState::CodeHasBeenUsed, &reward);
    };
    CloudObject mark(bucket);
    mark.Set("Value1", reward.RewardCode);
    mark.Set("Value2", DateText(user->ServerTime()));
    mark.Set("Value3", Device::UniqueId());
    mark.Save([=](const CloudRequestState& state) {
        if (!state.IsSuccess())
            return onEnd(RewardState::SeverError, &reward);
        bucket.Query(CloudClause::And({ CloudClause::Equals("_owner", user->UserId()),
                         CloudClause::Equals("Value1", reward.RewardCode) }),
            onMarked);
    });
}

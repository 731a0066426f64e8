#include "cloud/CloudStore.h"

#include "cloud/client/CloudBucket.h"

static constexpr const char* UsedCodes = "GameUserShareData";

CloudStore::CloudStore()
    : SingleInstance(RefuseSecond { "There is one CloudStore" })
{
}

void CloudStore::GetGameInformation() { }

void CloudStore::OpenRewardCode(const std::string&, OnRewardCode onEnd)
{
    onEnd(RewardState::UnLogin, nullptr);
}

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

#include "cloud/CloudStore.h"

CloudStore::CloudStore()
    : SingleInstance(RefuseSecond { "There is one CloudStore" })
{
}

void CloudStore::GetGameInformation() { }

void CloudStore::OpenRewardCode(const std::string&, OnRewardCode onEnd)
{
    onEnd(RewardState::UnLogin, nullptr);
}

void CloudStore::RefreshPublicData(std::shared_ptr<CloudGameUser>, Action, Action onError)
{
    onError();
}

#include "cloud/mail/GameMailManager.h"

bool GameMailManager::IsAvailableMailForExtra(const MailCloudData::GameMailCloudObject&)
{
    return true;
}

std::optional<MergeRewards> GameMailManager::GetRewards(const MailCloudData::GameMailCloudObject&)
{
    return std::nullopt;
}

#include "economy/GameRewardManager.h"

#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "shell/LocalUser.h"

GameRewardManager& GameRewardManager::Append(const MergeReward& reward, const std::string& source)
{
    using enum MergeReward::RewardType;
    LocalUser& user = LocalUser::Current();
    switch (reward.type) {
    case Star:
        user.AddStar(reward.count, source, false);
        break;
    case Diamond:
        user.AddMoney(reward.count, source);
        break;
    case Heart:
        HeartManager::AddHeart(reward.count, source, false);
        break;
    case Exp:
        user.AddMergeExp(reward.count, source, false);
        break;
    case Coin:
        user.AddCoin(reward.count, source, false);
        break;
    case MergeItem:
        MergeLogic::Instance()->AddRewardItem(reward, false, source);
        break;
    case BP:
    case RacePoint:
        break;
    }
    return *this;
}

#include "events/DueEventWindow.h"

#include "economy/InfiniteRewardManager.h"
#include "events/BattlePassManager.h"
#include "events/HatLotteryManager.h"
#include "events/SubGameManager.h"
#include "events/TimeMergeManager.h"
#include "shell/GlobalVars.h"
#include "shop/PiggyBankManager.h"

std::string_view DueEventWindow()
{
    using SubGame = SubGameManager::SubGame;
    constexpr auto TimeMerge = TimeMergeManager::GameType::TimeMerge;

    if (GlobalVars::NeedPopRateUsFirst() || GlobalVars::NeedPopRateUsSecond())
        return "UIRateUs";
    if (InfiniteRewardManager::IsActive() && !InfiniteRewardManager::PopedToday())
        return "UIInfiniteReward";
    if (HatLotteryManager::IsActive() && !HatLotteryManager::PopedToday())
        return "UIHatLotteryEntry";
    if (SubGameManager::IsActive(SubGame::JewelMiner) && !SubGameManager::PopedToday(SubGame::JewelMiner))
        return "UIJewelMinerGuide";
    if (SubGameManager::IsActive(SubGame::MasterBuilder)
        && !SubGameManager::PopedToday(SubGame::MasterBuilder))
        return "UIMasterBuilderGuide";
    if (TimeMergeManager::IsActive(TimeMerge) && !TimeMergeManager::PopedToday(TimeMerge)
        && TimeMergeManager::GetPlayTime(TimeMerge) == 0)
        return "UITimeMergeGuide";
    if (BattlePassManager::Instance() && BattlePassManager::Instance()->NeedPopTipWindow())
        return "UIBattlePass";
    if (PiggyBankManager::Instance() && PiggyBankManager::Instance()->NeedPopTipWindow())
        return "UIPiggyBank";
    return {};
}

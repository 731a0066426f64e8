/*
 * Decides which event window to open next, at most one a call. The rating request comes first,
 * then the events of PlannedWindow in their fixed order, then the piggy bank. An event whose
 * window is only planned is skipped, and it ends the search as well.
 */
#include "events/DueEventWindow.h"

#include "common_ui/PlannedWindow.h"
#include "common_ui/consent/UIRateUs.h"
#include "economy/InfiniteRewardManager.h"
#include "events/BattlePassManager.h"
#include "events/HatLotteryManager.h"
#include "events/SubGameManager.h"
#include "events/TimeMergeManager.h"
#include "shell/GlobalVars.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/piggy_bank/UIPiggyBank.h"
#include "ui/StateUI.h"

namespace {
// What is not there yet.
std::string_view PlannedWindow()
{
    using SubGame = SubGameManager::SubGame;
    constexpr auto TimeMerge = TimeMergeManager::GameType::TimeMerge;

    // The order of these tests is the order of priority. The names are literals, so the returned
    // view stays valid; an empty one means that nothing is due.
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
    return {};
}
}

bool PopDueEventWindow()
{
    if (GlobalVars::NeedPopRateUsFirst() || GlobalVars::NeedPopRateUsSecond()) {
        CurrentUI().Pop<UIRateUs>();
        return true;
    }
    const std::string_view planned = PlannedWindow();
    if (!planned.empty()) {
        // Returns false because no window has opened. The piggy bank isn't asked in this call,
        // even if it has news.
        SkipPlannedWindow(planned);
        return false;
    }
    const auto* piggyBank = PiggyBankManager::Instance();
    // Without a manager there is no news, so the pointer is tested before it is used.
    if (!piggyBank || !piggyBank->NeedPopTipWindow())
        return false;
    CurrentUI().Pop<UIPiggyBank>();
    return true;
}

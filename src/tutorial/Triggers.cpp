#include "tutorial/Triggers.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "board_view/UIMergeTask.h"
#include "economy/ChainSettingData.h"
#include "economy/ContainerStoreManager.h"
#include "economy/DailyRewardManager.h"
#include "economy/HeartManager.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/App.h"
#include "home/HudManager.h"
#include "home/UserRoomManager.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "merging/view/BlockView.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/UILoading.h"
#include "tutorial/FtueFurniture.h"
#include "ui/StateUI.h"

#include <algorithm>

namespace {
bool IsMapReady()
{
    const State* state = App::Instance()->CurentState();
    return dynamic_cast<const MapState*>(state) && state->IsComplete();
}

bool IsBoardPlaying()
{
    return IsMapReady() && MergeLogic::IsPlayed();
}

bool HasPop()
{
    return CurrentUI().CurrentPop();
}

MergeLogic& Board()
{
    return *MergeLogic::Instance();
}

const UIMergeTask& Orders()
{
    return CurrentUI().Get<UIMergeTask>();
}

bool IsNewestRoom(int roomIndex)
{
    return IsMapReady() && roomIndex == LocalUser::Current().availableRoomIndex && HudManager::IsShowOver();
}

// --- Without fields ---

// The player is free to do what he likes on the board.
bool BoardTrigger()
{
    return IsBoardPlaying() && !HasPop() && !Board().IsBagOpen();
}

bool FirstTimeCanBuildTrigger()
{
    return IsBoardPlaying() && Orders().buildBtnShowed
        && UserRoomManager::Instance()->GetCanBuildCount(LocalUser::Current().availableRoomIndex) > 0;
}

bool FirstTimeCanRewardTrigger()
{
    return IsBoardPlaying() && Board().GetEmptyAreaPos().IsAvailable() && Orders().rewardBtnShowed;
}

bool UnlockBagTrigger()
{
    return IsBoardPlaying() && !LocalUser::Current().waittingShowLevelUp && !HasPop() && Board().IsBagUnlock()
        && Board().GetAvalibleBlockPos().IsAvailable();
}

bool EnterBagTrigger()
{
    return IsBoardPlaying() && !HasPop() && Board().IsBagOpen();
}

bool DailyRewardTrigger()
{
    return IsBoardPlaying() && !HasPop() && !LocalUser::Current().waittingShowLevelUp
        && !CurrentUI().IsActive<UILoading>() && DailyRewardManager::IsActive()
        && DailyRewardManager::CanGetFreeEnergy();
}

bool EnergyUseUp()
{
    return IsBoardPlaying() && !CurrentUI().IsActive<UILoading>() && HeartManager::HeartCount() < 1
        && HasPop() && CurrentUI().CurrentPop()->Name() == "UIGetMoreHeart";
}

bool OpenBoosterTrigger()
{
    return IsBoardPlaying() && Board().IsBoosterAvaliable();
}

bool CloseTrigger()
{
    return false;
}

bool ContainerBagOnStackTrigger()
{
    return IsBoardPlaying() && Board().GetEmptyAreaPos().IsAvailable() && Orders().rewardBtnShowed
        && !Orders().IsCarShowing() && !Board().GetRewardItems().empty()
        && Board().GetRewardItems().front().mergeId == ItemGroup::Basket * 100;
}

// By the newer rule, the first chain's producer has to be at its best.
bool ContainerStoreTrigger()
{
    const auto* store = ContainerStoreManager::Instance();
    if (!store || !store->IsActive() || !MergeLogic::IsPlayed() || Board().IsBagOpen() || HasPop())
        return false;
    const ChainSettingData& chains = *ChainSettingData::Instance;
    if (!chains.isNewRule)
        return true;
    if (chains.chainTree.empty())
        return false;
    const int group = chains.chainTree.front().containerGroupId;
    return Board().HasMergeItem(
        MergeDataManager::GetMergeId(group, MergeDataManager::Instance()->GetGroupMaxLevel(group)));
}

// They are open, and the player has not looked at them yet.
bool WeekChallengeTrigger()
{
    return IsBoardPlaying() && !LocalUser::Current().waittingShowLevelUp && !CurrentUI().IsActive<UILoading>()
        && WeekChallengeManager::NeedPopWindow();
}

struct NamedTrigger {
    std::string_view kind;
    PlainTrigger holds;
};
constexpr NamedTrigger PlainTriggers[] {
    { "BoardTrigger", BoardTrigger },
    { "FirstTimeCanBuildTrigger", FirstTimeCanBuildTrigger },
    { "FirstTimeCanRewardTrigger", FirstTimeCanRewardTrigger },
    { "UnlockBagTrigger", UnlockBagTrigger },
    { "EnterBagTrigger", EnterBagTrigger },
    { "DailyRewardTrigger", DailyRewardTrigger },
    { "EnergyUseUp", EnergyUseUp },
    { "OpenBoosterTrigger", OpenBoosterTrigger },
    { "CloseTrigger", CloseTrigger },
    { "ContainerBagOnStackTrigger", ContainerBagOnStackTrigger },
    { "ContainerStoreTrigger", ContainerStoreTrigger },
    { "WeekChallengeTrigger", WeekChallengeTrigger },
};
}

PlainTrigger FindPlainTrigger(std::string_view kind)
{
    const auto* found = std::ranges::find(PlainTriggers, kind, &NamedTrigger::kind);
    return found == std::end(PlainTriggers) ? nullptr : found->holds;
}

bool UITrigger::Validate() const
{
    const UIWindow* window = UIWindowManager::Instance()->TryGetWindow(WindowName);
    return window
        && window->State() == (Mode == TriggerMode::OnShow ? UIWindowState::Showing : UIWindowState::Hiding);
}

bool ItemUnlockTrigger::Validate() const
{
    return IsBoardPlaying() && Board().HasMergeItem(itemID)
        && std::ranges::any_of(Board().GetMergeBlockView(itemID),
            [](const BlockView* block) { return block && block->IsVisible(); });
}

bool EnterRoomTrigger::Validate() const
{
    const auto* room = IsMapReady() ? UserRoomManager::Instance()->GetUserRoom(roomIndex) : nullptr;
    return room && room->furnitures.empty() && IsNewestRoom(roomIndex);
}

bool UnlockFurnitureTrigger::Validate() const
{
    return IsNewestRoom(roomIndex) && UserRoomManager::Instance()->GetFurniture(roomIndex, furnitureId);
}

bool UnlockFurnitureTriggerAB::Validate() const
{
    return IsNewestRoom(roomIndex)
        && UserRoomManager::Instance()->GetFurniture(roomIndex, GetFtueFurniture(isFirstFtue));
}

bool GameChapterTrigger::Validate() const
{
    return IsBoardPlaying() && MergeTaskManager::Instance()->GetCurrentChapterId() >= chapterId
        && Orders().rewardBtnShowed && Board().HasRewardItem(id);
}

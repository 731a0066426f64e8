// The buttons that stand before the cards.

#include "board/MergeLogic.h"
#include "board_view/BoardFullTip.h"
#include "board_view/UIMergeTask.h"
#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "home/UserRoomManager.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <utility>

namespace {
constexpr int BasketId = ItemGroup::Basket * 100;
}

Node* UIMergeTask::BuildButton() const
{
    return &buildBtn->GetNode();
}
Node* UIMergeTask::GiftButton() const
{
    return &giftBtn->GetNode();
}
Node* UIMergeTask::RoomButton() const
{
    return &roomBtn->GetNode();
}

void UIMergeTask::RefreshBuildBtn()
{
    const int count
        = UserRoomManager::Instance()->GetCanBuildCount(LocalUser::Current().currentViewRoomIndex);
    buildBtnShowed = count > 0;
    if (buildBtnShowed) {
        buildCount->SetValue(std::to_string(count));
        if (!BuildButton()->IsActive())
            GameAudioManager::PlaySound("sound_buildtip");
    }
    ShowInRow(BuildButton(), buildBtnShowed);
}

void UIMergeTask::RefreshRoomBtn()
{
    UserRoomManager& rooms = *UserRoomManager::Instance();
    roomBtnShowed
        = rooms.IsFinishedRoom(LocalUser::Current().availableRoomIndex) && rooms.CheckNewRoomUnlock();
    ShowInRow(RoomButton(), roomBtnShowed);
}

// Shows the item that comes next, and that there are more behind it.
void UIMergeTask::RefreshGiftBtn(bool hideImg)
{
    auto& waiting = MergeLogic::Instance()->GetRewardItems();
    const bool isNew = waiting.size() > std::exchange(waitingGifts, waiting.size());
    rewardBtnShowed = !waiting.empty();
    ShowInRow(GiftButton(), rewardBtnShowed);
    if (!rewardBtnShowed)
        return;
    if (isNew && !scroll->IsDragged()) // bought for an order at the other end, perhaps
        ShowStart();
    // Baskets go first, because other items may go into them.
    std::ranges::stable_partition(
        waiting, [](const UserMergeData::RewardItem& item) { return item.mergeId == BasketId; });
    AppExtensions::SetSprite(giftImg, MergeDataManager::Instance()->GetItemIcon(waiting.front().mergeId));
    giftImg->GetNode().SetActive(!hideImg);
    Find<Node>("BackCard1", GiftButton())->SetActive(waiting.size() > 1);
    Find<Node>("BackCard2", GiftButton())->SetActive(waiting.size() > 2);
}

void UIMergeTask::AddRewardToArea()
{
    presentTapped = Clock::GameTime();
    if (!MergeLogic::Instance()->AddRewardToArea())
        return ShowBoardFull(GiftButton());
    followsReadyCard = true; // after the last one
}

// On a full board nothing can be taken, and a basket may wait for a new producer for days. But the tap that was one
// too many must find them still there.
bool UIMergeTask::SeesPresents() const
{
    constexpr float SecondsForNextTap = 2;
    MergeLogic& board = *MergeLogic::Instance();
    const auto& waiting = board.GetRewardItems();
    const auto isBasket = [](const UserMergeData::RewardItem& item) { return item.mergeId == BasketId; };
    const bool isTaking = !waiting.empty() && Clock::GameTime() - presentTapped < SecondsForNextTap;
    return (isTaking || (board.GetEmptyAreaPos().IsAvailable() && !std::ranges::all_of(waiting, isBasket)))
        && scroll->WayIntoSight(*GiftButton()).x < GiftButton()->LocalRect().width;
}

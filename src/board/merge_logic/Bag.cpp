/*
 * Opens and closes the bag, moves items between bag and board, and unlocks bag cells. A cell's
 * lock is 0 when it is open and 1 when it can be paid for; what has been paid so far is kept in
 * bagProgress. UnlockBag chooses the way to pay, and each successful way ends in OpenBagCell,
 * directly or through PayForBagCell once the price is covered. Opening a cell also reveals its
 * neighbours, so the bag grows outward from the cells that are open.
 */
#include "board/MergeLogic.h"
#include "framework/GameAudioManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"

namespace {
constexpr int BagLevel = 4; // player level that opens the bag

void RefuseUnlock(MainBoardView& view, Position cell)
{
    view.ShowBlockTips("tip_notenoughitem", cell, "", "");
    GameAudioManager::PlaySound("sound_bagunclockfaild");
}
}

bool MergeLogic::IsBagUnlock() const
{
    return LocalUser::Current().mergeLevel >= BagLevel;
}

void MergeLogic::OpenMergeBag()
{
    SetSelectPos(Position::UnAvailablePos);
    mergeView->OpenMergeBag([this] { OnBagSwitched(true); });
}

void MergeLogic::CloseMergeBag()
{
    SetSelectPos(Position::UnAvailablePos);
    mergeView->CloseMergeBag([this] { OnBagSwitched(false); });
}

// What can free a locked item is known for the open grid only. What was selected meanwhile is out of sight.
void MergeLogic::OnBagSwitched(bool isOpen)
{
    // Must run before isBagOpen changes. EndTouch looks at the old value to decide whether a
    // touched bag block has to be put back, which would be missed when closing if the flag were
    // already false.
    EndTouch();
    isBagOpen = isOpen;
    SetSelectPos(Position::UnAvailablePos);
    mergeScreen->SetBagImg();
    OnItemCountChange();
}

// The item counts are of board and bag alike, but an item in the bag frees none on the board.
void MergeLogic::PushToBag(Position from, Position to)
{
    // The source cell is emptied in the same step, so the item is never in both grids. Whatever
    // the target cell held is overwritten, so the caller has to pass an empty one.
    userMergeData->bagItems[to] = std::exchange(userMergeData->mergeItems[from], nullptr);
    mergeView->RefreshItem(from);
    mergeView->RefreshBag(to);
    OnItemCountChange();
    GameAudioManager::PlaySound("sound_bag");
}

void MergeLogic::PushToArea(Position from, Position to)
{
    // Overwrites the board cell as well; TakeOutOfBag passes one that it has just found empty.
    userMergeData->mergeItems[to] = std::exchange(userMergeData->bagItems[from], nullptr);
    mergeView->RefreshBag(from);
    mergeView->RefreshItem(to);
    OnItemCountChange();
    GameAudioManager::PlaySound("sound_bag");
}

int MergeLogic::GetBagUnlockDelta(Position cell) const
{
    const auto* lock = MergeDataManager::Instance()->GetBagLockItem(cell);
    if (!lock)
        return 0;
    const bool isHalfPrice
        = lock->unlockType == MergeBagConfig::UnlockType::ByMoney && GlobalVars::IsLowerPriceBagUser();
    // Half prices are rounded up: a price of 5 becomes 3, and with 1 already paid 2 are still
    // owed. The reduction applies to money cells only. A result of 0 or less means that the cell
    // is paid for.
    const int price = isHalfPrice ? (lock->price + 1) / 2 : lock->price;
    return price - userMergeData->bagProgress[cell];
}

void MergeLogic::UnlockBag(Position cell)
{
    const auto* lock = MergeDataManager::Instance()->GetBagLockItem(cell);
    // Only level 1 can be paid for. Open cells at 0 and those still further from opening are
    // ignored, as are cells without a lock entry.
    if (!lock || GetBagLockLevel(cell) != 1)
        return;
    switch (lock->unlockType) {
    case MergeBagConfig::UnlockType::ByItem:
        UnlockBagByItem(cell, lock->mergeId);
        break;
    case MergeBagConfig::UnlockType::ByMoney:
        UnlockBagByMoney(cell);
        break;
    case MergeBagConfig::UnlockType::ByCoin:
        UnlockBagByCoin(cell, lock->price);
        break;
    case MergeBagConfig::UnlockType::ByAds:
        // One call counts as one payment, so a price of 3 takes three calls.
        PayForBagCell(cell, 1);
        break;
    case MergeBagConfig::UnlockType::None:
        break;
    }
}

// Takes what is wanted from the board first, then from the bag.
void MergeLogic::UnlockBagByItem(Position cell, int mergeId)
{
    // FindAllItemPos returns free items only, so locked ones are not spent.
    const Cells onBoard = FindAllItemPos(mergeId, false);
    const Cells inBag = FindAllItemPos(mergeId, true);
    if (onBoard.empty() && inBag.empty()) {
        RefuseUnlock(*mergeView, cell);
        return;
    }
    LogUnlockBagEvent();
    const int owed = GetBagUnlockDelta(cell);
    int paid = 0;
    // Both loops share paid. With 3 owed, 2 fitting items on the board and 4 in the bag, the first
    // loop takes both and the second takes one. With a single item in all, paid ends at 1, and
    // PayForBagCell records it while the cell stays locked.
    for (std::size_t i = 0; i < onBoard.size() && paid < owed; ++i, ++paid) {
        SetMergeItem(onBoard[i], nullptr, false);
        mergeView->RefreshItem(onBoard[i]);
    }
    for (std::size_t i = 0; i < inBag.size() && paid < owed; ++i, ++paid) {
        SetMergeItem(inBag[i], nullptr, true);
        mergeView->RefreshBag(inBag[i]);
    }
    PayForBagCell(cell, paid);
}

void MergeLogic::UnlockBagByMoney(Position cell)
{
    const int cost = GetBagUnlockDelta(cell);
    // The diamonds are taken before the cell opens, so a player who can't pay gets the refusal and
    // nothing changes. The cost is what is still owed, including any reduction.
    if (!LocalUser::Current().UseDiamond(cost, "UnlockBag")) {
        RefuseUnlock(*mergeView, cell);
        return;
    }
    OpenBagCell(cell);
    LocalUser::Current().RefreshUseDiamond(cost);
}

void MergeLogic::UnlockBagByCoin(Position cell, int price)
{
    // The tutorial shows it once for free.
    const bool isFree = mergeScreen->GetFtueStep() == MergeScreen::FtueStep::WaitingClick;
    if (!isFree && !LocalUser::Current().UseCoin(price, "UnlockBag")) {
        RefuseUnlock(*mergeView, cell);
        return;
    }
    OpenBagCell(cell);
    LocalUser::Current().RefreshUseCoin(price);
}

// The cell opens when nothing more is owed.
void MergeLogic::PayForBagCell(Position cell, int count)
{
    // Progress is added before the debt is worked out again, because GetBagUnlockDelta subtracts
    // it from the price.
    userMergeData->bagProgress[cell] += count;
    if (GetBagUnlockDelta(cell) <= 0) {
        OpenBagCell(cell);
        return;
    }
    mergeView->PlayUnlockBag(cell, false);
    mergeView->RefreshBag(cell);
}

void MergeLogic::OpenBagCell(Position cell)
{
    // The lock is cleared first so that the cell count tracked by UnlockBagNearby already includes
    // this cell.
    userMergeData->bagLockInfos[cell] = 0;
    mergeView->PlayUnlockBag(cell, true);
    UnlockBagNearby(cell);
}

void MergeLogic::UnlockBagNearby(Position cell)
{
    for (const Position revealed : userMergeData->RevealBagNeighbours(cell)) {
        mergeView->PlayEffect("Effect_CartonExplode", revealed, OneVec, 0);
        mergeView->RefreshBag(revealed);
    }
    ZazazEderidezIduvarive::Track_Unlock_storage_space(GetBagGridCount(), cell.ToString());
}

void MergeLogic::SetBagLockLevel(Position cell, int lockLevel)
{
    userMergeData->bagLockInfos[cell] = lockLevel;
}

void MergeLogic::LogUnlockBagEvent() const
{
    QuillvanePlugin::GA.LogEvent("UnlockByItem");
    QuillvanePlugin::Firebase.LogEvent("UnlockByItem");
}

void MergeLogic::ExchangeBagItem(Position a, Position b)
{
    // Works with an empty cell too: swapping with null simply moves the item.
    std::swap(userMergeData->bagItems[a], userMergeData->bagItems[b]);
    mergeView->ExchangeBagBlock(a, b);
}

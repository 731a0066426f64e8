// What a player does now and then, or only by mistake.

#include "board/MergeTaskManager.h"
#include "economy/EliteTaskManager.h"
#include "economy/HeartManager.h"
#include "merging/GameRandom.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"
#include "soak/HeadlessGame.h"
#include "soak/TirelessPlayer.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

using Kind = MergeData::SpecialGameItem;

namespace {
// Puts into one line what a restart must leave as it was, so that Restart can compare two such
// lines as text. Energy is left to Restart itself, as it may rise meanwhile.
std::string PurseAndOrders()
{
    const LocalUser& user = LocalUser::Current();
    std::string text = fmt::format("level {} + {}, {} coins, {} diamonds, {} stars, orders", user.mergeLevel,
        user.mergeExp, user.coins, user.diamond, user.star);
    // The set sorts the ids, so orders that come back in another sequence, say 7, 3 instead of 3,
    // 7, do not look like a change.
    std::set<int> ids;
    for (const TaskItemPtr& order : MergeTaskManager::Instance()->currentTasks)
        ids.insert(order->id);
    return text + fmt::format(" {}", fmt::join(ids, ", "));
}
}

bool TirelessPlayer::SwapItems()
{
    const auto isPlain = [](const Item& item) {
        return item.IsFree() && item.GetMergeItemType() != UserMergeData::MergeItemType::Booster;
    };
    const Position from = AnyItem(isPlain);
    const Position to = AnyItem(isPlain);
    if (!from.IsAvailable() || !to.IsAvailable())
        return false;
    Drag(from, to);
    return true;
}

bool TirelessPlayer::Sell()
{
    const Position cell = AnyItem([](const Item& item) { return Board().CanRemove(item); });
    if (!cell.IsAvailable())
        return false;
    SellAt(cell);
    return true;
}

void TirelessPlayer::SellAt(Position cell)
{
    // The id is read while the item is still on the board, and the checker hears of the loss
    // before it happens. It stays in soldId, from which UndoSale knows what may come back.
    soldId = Board().GetAreaItem(cell)->Id();
    checker.Expect(soldId, -1);
    Board().SetSelectPos(cell);
    Board().RemoveSelectItem();
}

bool TirelessPlayer::UndoSale()
{
    if (soldId < 0 || !Board().SelectPos().IsAvailable())
        return false;
    // The exchange forgets the sale while the return is announced, so one sale is undone at most
    // once.
    checker.Expect(std::exchange(soldId, -1));
    Board().GetRemovedItemBack();
    return true;
}

bool TirelessPlayer::PutIntoBag()
{
    const Position cell = AnyItem([](const Item& item) { return item.IsFree() && !item.IsRunningBubble(); });
    // A locked or full bag makes this impossible, and so does a board without a free item.
    if (!cell.IsAvailable() || !Board().IsBagUnlock() || !Board().GetEmptyBagPos().IsAvailable())
        return false;
    DragToBag(cell);
    return true;
}

bool TirelessPlayer::TakeOutOfBag()
{
    const auto& bag = Board().userMergeData->bagItems;
    const Position cell = bag.FindFirst([](const ItemPtr& item) { return item != nullptr; });
    if (!cell.IsAvailable() || !Board().HasEmptyPos())
        return false;
    TakeOutOfBag(cell);
    return true;
}

bool TirelessPlayer::OpenBagCell()
{
    if (!Board().IsBagUnlock())
        return false;
    const Position cell = Board().userMergeData->bagLockInfos.FindFirst([](int lock) { return lock == 1; });
    const auto* lock = cell.IsAvailable() ? MergeDataManager::Instance()->GetBagLockItem(cell) : nullptr;
    if (!lock)
        return false;
    // This kind of lock is paid with items from the board. The checker is told the smaller of the
    // two numbers, before unlocking changes them: with a delta of 3 and 2 such items it expects 2
    // fewer, with 5 such items 3 fewer. For other kinds of lock nothing is announced.
    if (lock->unlockType == MergeBagConfig::UnlockType::ByItem)
        checker.Expect(lock->mergeId,
            -std::min(Board().GetBagUnlockDelta(cell), Board().GetAreaItemCount(lock->mergeId)));
    Board().OpenMergeBag();
    Board().UnlockBag(cell);
    Board().CloseMergeBag();
    return true;
}

// Scissors, a copy camera, a refill or free energy.
bool TirelessPlayer::UseHelper()
{
    // Answers the config of an item that works as a helper, and null for an item without one, for
    // one below its unlock level and for the magic hat.
    const auto specialOf = [](const Item& item) {
        const auto* special = MergeDataManager::Instance()->GetSpecialConfig(item.groupId, item.mergeLevel);
        const bool works = special && item.mergeLevel >= special->unlockLevel;
        return works && special->item != Kind::MagicHat ? special : nullptr;
    };
    const Position helper
        = AnyItem([&specialOf](const Item& item) { return item.IsFree() && specialOf(item); });
    if (!helper.IsAvailable())
        return false;
    const ItemPtr used = Board().GetAreaItem(helper);
    const Kind kind = specialOf(*used)->item;
    // This kind needs no target: a double tap uses it where it lies.
    if (kind == Kind::InfiniteHeart) {
        checker.Expect(used->Id(), -1);
        DoubleTap(helper);
        return true;
    }
    // Scissors go for producers and other items alike, but need a level above 0. A refill goes for
    // producers, the remaining kinds for what is no producer. Comparing the ids also leaves out
    // further items of the helper's own sort.
    const Position target = AnyItem([&](const Item& item) {
        const bool isProducer = ProducerOf(item) != nullptr;
        return &item != used.get() && item.IsFree() && !item.IsRunningBubble() && item.Id() != used->Id()
            && (kind == Kind::Scissor || isProducer == (kind == Kind::Refill))
            && (kind != Kind::Scissor || item.mergeLevel > 0);
    });
    if (!target.IsAvailable())
        return false;
    const int targetId = Board().GetAreaItem(target)->Id();
    const int before = Board().GetAreaItemCount(targetId);
    Drag(helper, target);
    // A helper that was refused still lies in one of the two cells; when it is in neither, it has
    // been used up. Telling the checker after the drag is early enough, as Move looks when the
    // whole move is done.
    if (Board().GetAreaItem(helper) != used && Board().GetAreaItem(target) != used)
        checker.Expect(used->Id(), -1);
    // A copy is announced when the count has really grown, from 2 to 3 for instance, and not for a
    // mere attempt.
    if (kind == Kind::CopyCam && Board().GetAreaItemCount(targetId) > before)
        checker.Expect(targetId);
    return true;
}

bool TirelessPlayer::BuyBubble()
{
    const Position cell = AnyItem([](const Item& item) { return item.rewardFromId > 0; });
    if (!cell.IsAvailable())
        return false;
    const int content = Board().GetAreaItem(cell)->rewardFromId;
    const int price = Board().GetBuyBubblePrice(ItemGroup::Of(content), ItemGroup::LevelOf(content));
    if (LocalUser::Current().diamond < price)
        return false;
    checker.Expect(content);
    Select(cell);
    Board().KeepBubbleData(content);
    Board().BuyBubble(price);
    return true;
}

bool TirelessPlayer::SkipWaiting()
{
    const Position cell
        = AnyItem([](const Item& item) { return item.IsFree() && !item.containerCdPart.empty(); });
    if (!cell.IsAvailable())
        return false;
    Select(cell);
    // The test above lets through only items with a waiting part, so front() has something to name
    // the price for.
    Board().SkipCd(Board().GetContainerTimePrice(Board().GetAreaItem(cell)->containerCdPart.front()));
    return true;
}

// A restart after a save changes nothing, but that what was sold cannot come back.
bool TirelessPlayer::Restart()
{
    // Range leaves out its upper end, so 0 comes up about once in 20 calls.
    if (GameRandom::Range(0, 20) > 0)
        return false;
    MergeTaskManager::Instance()->TryStartSubTasks(); // as the restart does
    if (auto* elite = EliteTaskManager::Instance(); elite && EliteTaskManager::IsActive())
        elite->FillTask();
    // The snapshot comes after the steps above, or else orders that the restart itself begins
    // would count as a change.
    const std::string before = PurseAndOrders();
    const int energy = HeartManager::HeartCount();
    game.SaveAndRestart();
    // Level, purse and orders must be equal, while energy may have grown, so just a loss of it
    // counts. The text is kept in a member because a whim can answer no more than true or false.
    if (before != PurseAndOrders() || HeartManager::HeartCount() < energy)
        restartFault = fmt::format("the restart changed {} with {} energy to {} with {}", before, energy,
            PurseAndOrders(), HeartManager::HeartCount());
    soldId = -1;
    return true;
}

// Baskets hold several producers of one chain.
bool TirelessPlayer::UseBasket()
{
    const Position cell = AnyItem([](const Item& item) { return item.containerBagGroupId >= 0; });
    if (!cell.IsAvailable())
        return false;
    if (GameRandom::Range(0, 2) == 0)
        Board().OneClickMergeAllBagItem(cell);
    else
        Board().PopOutBasketItem(Board().GetAreaItem(cell)->containerBagGroupId, 0);
    return true;
}

// From a friend, a shop or an event: something that the orders don't bring.
bool TirelessPlayer::GetPresent()
{
    constexpr std::array presents { 2100, 2101, 2300, 3100, 3202, 5003, 5102, 5300, 5400, 5600 };
    if (GameRandom::Range(0, 5) > 0)
        return false;
    const int present = presents[GameRandom::Range(0, presents.size())];
    checker.Expect(present);
    MergeReward::Item(present).Accept("Soak");
    return true;
}

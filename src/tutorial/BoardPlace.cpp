/*
 * Turns a lesson's description of a cell into a position on the board as it is now. Find tries the
 * item id first, then the words in Meanings, and without either returns the fixed cell. Nothing is
 * remembered between calls, so the answer can change when items move.
 */
#include "tutorial/BoardPlace.h"

#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "merging/MergeDataManager.h"

#include <utility>

namespace {
using Item = UserMergeData::MergeItem;
using Pair = std::pair<Position, Position>;
using enum UserMergeData::LockType;

constexpr Pair NoPair { Position::UnAvailablePos, Position::UnAvailablePos };

// An item at the highest level of its group is no use for a pair, as there is nothing left for it
// to merge into.
bool CanGrow(const Item& item)
{
    return item.GetMergeItemType() == UserMergeData::MergeItemType::Normal
        && item.mergeLevel < MergeDataManager::Instance()->GetGroupMaxLevel(item.groupId);
}

// A free item and its like, which is free or in a cobweb: those that lie nearest to each other.
Pair FindPair(UserMergeData::LockType lockOfSecond)
{
    const MergeLogic& board = *MergeLogic::Instance();
    Pair best = NoPair;
    int bestWay = 0;
    for (const Position from : BoardCells) {
        const auto item = board.GetAreaItem(from);
        if (!item || !item->IsFree() || !CanGrow(*item))
            continue;
        for (const Position to : BoardCells) {
            const auto other = board.GetAreaItem(to);
            if (to == from || !other || other->Id() != item->Id() || other->GetLockType() != lockOfSecond)
                continue;
            const int way = Position::GetSqrtDistance(from, to);
            // The first pair is taken whatever its distance. After that a pair must be strictly
            // nearer, so among equals the first found stays. Two free twins are met twice, as (a,
            // b) and (b, a), and this keeps the order of the first meeting.
            if (best == NoPair || way < bestWay) {
                best = { from, to };
                bestWay = way;
            }
        }
    }
    return best;
}

// The first container in board order that is free and in the wanted state. One without charge
// counts only if its containerCdPart isn't empty.
Position FindProducer(bool isCharged)
{
    for (const Position cell : BoardCells) {
        const auto item = MergeLogic::Instance()->GetAreaItem(cell);
        if (item && item->IsFree() && item->HasCharge() == isCharged
            && MergeDataManager::Instance()->GetContainerConfig(item->groupId, item->mergeLevel)
            && (isCharged || !item->containerCdPart.empty()))
            return cell;
    }
    return Position::UnAvailablePos;
}

// One that a tap gets something from, now.
Position FindReadyProducer()
{
    return HeartManager::HeartCount() > 0 && MergeLogic::Instance()->HasEmptyPos() ? FindProducer(true)
                                                                                   : Position::UnAvailablePos;
}

Position FindItem(int mergeId)
{
    for (const Position cell : BoardCells)
        if (const auto item = MergeLogic::Instance()->GetAreaItem(cell); item && item->Id() == mergeId)
            return cell;
    return Position::UnAvailablePos;
}

struct Meaning {
    std::string_view what;
    Position (*find)();
};
// Both halves of a pair come from separate searches. They belong together as long as the board
// doesn't change in between.
constexpr Meaning Meanings[] {
    { "twin", [] { return FindPair(Normal).first; } },
    { "its twin", [] { return FindPair(Normal).second; } },
    { "key", [] { return FindPair(WeakLock).first; } },
    { "cobweb", [] { return FindPair(WeakLock).second; } },
    { "producer", FindReadyProducer },
    { "resting producer", [] { return FindProducer(false); } },
};
}

Position BoardPlace::Find() const
{
    if (mergeId >= 0)
        return FindItem(mergeId);
    if (what.empty())
        return fixed;
    for (const Meaning& meaning : Meanings)
        if (meaning.what == what)
            return meaning.find();
    // A word that isn't in the table ends here too.
    return Position::UnAvailablePos;
}

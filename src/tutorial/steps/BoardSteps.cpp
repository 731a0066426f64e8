#include "tutorial/steps/BoardSteps.h"

#include "board/MergeLogic.h"
#include "engine/core/Contains.h"
#include "engine/core/Log.h"
#include "framework/SafeCall.h"
#include "framework/TypeName.h"
#include "tutorial/UIFtue.h"

#include <algorithm>

namespace {
// The board takes touches, and not those for the bag.
bool IsBoardOpen()
{
    return MergeLogic::IsPlayed() && !MergeLogic::Instance()->IsBagOpen();
}

bool HasItem(const BoardPlace& place)
{
    return IsBoardOpen() && MergeLogic::Instance()->GetAreaItem(place.Find());
}
}

void BoardStep::Execute(Action onDone)
{
    if (!IsPossible()) {
        Log::Error("Lesson: {} has nothing to wait for", TypeName(typeid(*this)));
        return onDone();
    }
    Prepare();
    goOn = std::move(onDone);
}

void BoardStep::Done()
{
    SafeCall::Call(goOn);
}

bool WaitingMerge::IsPossible() const
{
    return HasItem(from) && HasItem(to);
}

void WaitingMerge::Prepare()
{
    fromCell = from.Find();
    toCell = to.Find();
    isEitherWay = MergeLogic::Instance()->GetAreaItem(toCell)->IsFree();
}

bool WaitingDoubleClickItem::IsPossible() const
{
    return IsBoardOpen() && std::ranges::any_of(MergeLogic::Instance()->GetMergeBlock(id), [](Position cell) {
        return MergeLogic::Instance()->GetAreaItem(cell)->IsFree();
    });
}

void WaitingDoubleClickItem::Prepare()
{
    cells = MergeLogic::Instance()->GetMergeBlock(id);
}

bool WaitingDoubleClickItem::CanTouch(Position cell) const
{
    return Contains(cells, cell);
}

bool WaitingSelectMergeItem::IsPossible() const
{
    if (!pos.IsAnywhere())
        return HasItem(pos);
    return IsBoardOpen() && (id < 0 || !MergeLogic::Instance()->GetMergeBlock({ id }).empty());
}

// What is selected already offers things that don't work during the lesson.
void WaitingSelectMergeItem::Prepare()
{
    selected = pos.Find();
    MergeLogic::Instance()->SetSelectPos(Position::UnAvailablePos);
}

bool WaittingGenerate::IsPossible() const
{
    return HasItem(pos);
}

// With room for it in the bag.
bool DragItemToBag::IsPossible() const
{
    return IsBoardOpen() && MergeLogic::Instance()->GetAvalibleBlockPos().IsAvailable()
        && MergeLogic::Instance()->GetEmptyBagPos().IsAvailable();
}

void DragItemToBag::Prepare()
{
    item = UIFtue::Get().RefreshHighLightBagFtueObject();
}

bool WaitingSelectBagGrid::IsPossible() const
{
    return MergeLogic::Instance() && MergeLogic::Instance()->IsBagOpen();
}

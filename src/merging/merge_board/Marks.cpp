/*
 * Shows during a drag which cells matter: equal items to merge with, and items that a scissor or
 * refill booster can or cannot be used on. Whatever is marked is noted in a list, and the matching
 * end method undoes exactly what is listed. StartSameItemEffectCountDown only sets a time; Update
 * watches it and calls ShowSameItemEffect. EndDrag clears both kinds of marks.
 */
#include "framework/GameAudioManager.h"
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"

using Kind = MergeData::SpecialGameItem;

void MergeBoard::StartSameItemEffectCountDown()
{
    constexpr double Delay = 0.01;
    // A countdown that is already running is left alone, so repeated calls cannot keep putting the
    // effect off.
    if (sameItemEffectTime < 0)
        sameItemEffectTime = Clock::RealTime() + Delay;
}

void MergeBoard::ShowSameItemEffect()
{
    // A second run would overwrite sameEffectPos, and effects of the first could then no longer be
    // found and hidden.
    if (screen.IsFtueRunning() || showingSameItems)
        return;
    showingSameItems = true;
    sameEffectPos = GetSameMergeItemPos(selectPos);
    for (const Position cell : sameEffectPos)
        view.PlayBlockEffect(cell, "Effect_MergeBlock_Help", false, false, nullptr);
}

void MergeBoard::HideSameItemEffect()
{
    sameItemEffectTime = -1;
    showingSameItems = false;
    // The list is emptied as it is taken, so a second call hides nothing twice.
    for (const Position cell : std::exchange(sameEffectPos, {}))
        view.HideBlockEffect(cell);
}

MergeBoard::Cells MergeBoard::GetSameMergeItemPos(Position cell) const
{
    const ItemPtr dragged = GetMergeItem(cell);
    // An item locked deeper than level 1, or one at the top level of its group, has nothing to
    // merge with.
    if (!dragged || dragged->lockLevel > 1
        || dragged->mergeLevel == MergeDataManager::Instance()->GetGroupMaxLevel(dragged->groupId))
        return {};
    // Pointers tell the dragged item from its equals, as the ids are the same. Locked equals are
    // not marked.
    return AreaItems().FindAll([&dragged](const ItemPtr& item) {
        return item && item != dragged && item->Id() == dragged->Id() && item->IsFree();
    });
}

void MergeBoard::OnDragBoosterStart(Kind kind)
{
    if (IsCovered() || playingBoosterEffect)
        return;
    // Set before the cell is looked at, so that EndDrag calls OnDragBoosterEnd even if nothing
    // gets marked.
    playingBoosterEffect = true;
    const ItemPtr dragged = GetAreaItem(touchBeginPos);
    if (!dragged)
        return;
    if (kind == Kind::Scissor || kind == Kind::CopyCam)
        GameAudioManager::PlaySound("sound_pickscissors");
    for (const Position cell : AreaItems().Cells()) {
        const ItemPtr item = GetAreaItem(cell);
        if (item && item->IsFree() && cell != touchBeginPos)
            MarkForBooster(cell, *item, kind, *dragged);
    }
}

// Marks what the dragged item can be used on, dims what it cannot, and passes over what is out of question.
void MergeBoard::MarkForBooster(Position cell, const Item& item, Kind kind, const Item& dragged)
{
    // Kinds other than Scissor and Refill mark nothing. A refill passes over its own twin, because
    // DropOnItem treats equal ids as a merge and not as a use.
    if (kind == Kind::Scissor)
        MarkOrDim(cell, item.IsDivisible(), "Effect_ScissorStart", true);
    else if (kind == Kind::Refill && item.Id() != dragged.Id()) {
        const ItemPtr producer = ProducerAt(cell);
        MarkOrDim(cell, producer && producer->IsRefillable(), "Effect_AddStart", false);
    }
}

void MergeBoard::MarkOrDim(Position cell, bool isUseful, const char* effect, bool isAnimation)
{
    // A cell goes into one list only, which tells OnDragBoosterEnd whether to restore its alpha or
    // hide its effect.
    if (isUseful) {
        view.PlayBlockEffect(cell, effect, true, isAnimation, nullptr);
        boosterEffectPos.push_back(cell);
    } else {
        view.SetMergeItemAlpha(cell, 0.5f);
        halfAlphaPos.push_back(cell);
    }
}

void MergeBoard::OnDragBoosterEnd()
{
    playingBoosterEffect = false;
    GameAudioManager::StopSound("sound_pickscissors");
    for (const Position cell : std::exchange(halfAlphaPos, {}))
        view.SetMergeItemAlpha(cell, 1);
    for (const Position cell : std::exchange(boosterEffectPos, {}))
        view.HideBlockEffect(cell);
}

#include "framework/GameAudioManager.h"
#include "merging/ItemGroups.h"
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"

void MergeBoard::KeepBubbleData(int mergeId)
{
    keptBubbleItemId = mergeId;
    keptBubblePos = selectPos;
}

void MergeBoard::BuyBubble(int price)
{
    if (!keptBubblePos.IsAvailable() || !Pay(price, Payment::BuyBubble))
        return;
    const Position cell = std::exchange(keptBubblePos, Position::UnAvailablePos);
    const int mergeId = keptBubbleItemId;
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);

    // While an advert ran, the bubble may have burst or been moved.
    const ItemPtr bubble = GetMergeItem(cell);
    if (bubble && bubble->rewardFromId == mergeId) {
        SetMergeItem(cell, group, level);
        RefreshCell(cell);
        view.PlayBlockEffect(cell, "Effect_Bubble", true, true, nullptr);
    } else
        PlaceElsewhere(mergeId, cell);
    GameAudioManager::PlaySound("sound_bubbleuse");
    OnBubbleBought(mergeId, price);
}

// It leaves a small consolation.
void MergeBoard::BurstBubble(Position cell)
{
    SetMergeItem(cell, ItemGroup::Consolation, 0);
    RefreshCell(cell);
    view.PlayBlockEffect(cell, "Effect_Bubble", true, true, nullptr);
    GameAudioManager::PlaySound("sound_bubblebreak");
}

/*
 * Follows up merges and unlocks on the board with records, popups, effects and analytics. OnMerged
 * first announces a producer and then hands the item to OnNewItem, which records it as merged. The
 * announcement reads that same record, so the two steps cannot change places. Merged gifts start
 * from the base contents, to which AddExtras adds what was special in either of the two.
 */
#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "economy/NewChainManager.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "merging/GameRandom.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/Edition.h"

#include <algorithm>

// Tells the item chains of a new producer, and the player when it is his best so far.
static void AnnounceContainer(const MergeLogic& board, int group, int level)
{
    // TryEndDisuseChain does more than ask: when it answers true, the chain has already been
    // notified and the popup for a new producer is skipped.
    if (board.TryEndDisuseChain(group, level) || !board.IsNewContainerLevel(group, level))
        return;
    if (auto* chains = NewChainManager::Instance(); chains && ChainSettingData::Instance->isNewRule)
        chains->OnContainerLevelUp(group);
    board.ShowNewContainerUI(group, level);
}

void MergeLogic::MergeItem(Position from, Position to, bool needReduceCount)
{
    MergeBoard::MergeItem(from, to, needReduceCount);
    if (auto* challenges = WeekChallengeManager::Instance())
        challenges->OnMergeItem();
    ZazazEderidezIduvarive::Track_first_merge();
}

void MergeLogic::OnMerged(Position cell, const Item& item)
{
    if (MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel))
        AnnounceContainer(*this, item.groupId, item.mergeLevel);
    // Must come after the announcement: once the item is recorded as merged, IsNewContainerLevel
    // no longer finds NeverMet and the popup would not show.
    OnNewItem(cell, item);
}

bool MergeLogic::TryEndDisuseChain(int group, int level)
{
    auto* chains = ChainManager::Instance();
    // The order of the tests matters, as EndDisuseChain is reached only under the old rule and
    // with a manager present.
    if (ChainSettingData::Instance->isNewRule || !chains || !chains->EndDisuseChain(group, level))
        return false;
    chains->OnEndDisuseChain();
    return true;
}

bool MergeLogic::IsNewContainerLevel(int group, int level) const
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(group, level);
    return config && !config->products.empty() && GetUserMergedInfo(group, level) == BookState::NeverMet
        && level >= GetMaxInfoLevel(group);
}

void MergeLogic::ShowNewContainerUI(int group, int level)
{
    // With no producer configured one level lower, this level is the first of its chain that
    // produces.
    const bool isFirst = !MergeDataManager::Instance()->GetContainerConfig(group, level - 1);
    Instance()->mergeScreen->PopNewContainer(group, level, isFirst);
}

// A level gift keeps what either of the two held beside its usual presents, too.
std::vector<int> MergeLogic::MergedGift(
    const Item& merged, const Item& source, const MergeData::GiftItem& config)
{
    std::vector<int> contents = MergeBoard::MergedGift(merged, source, config);
    if (merged.groupId != ItemGroup::LevelGift)
        return contents;
    // Both gifts are measured against the source's level, so the level of the merged item plays no
    // part.
    AddExtras(source, source.mergeLevel, contents);
    AddExtras(merged, source.mergeLevel, contents);
    return contents;
}

// What a gift of that level doesn't always hold came only once, as producers do, so it outlasts the gift.
void MergeLogic::AddExtras(const Item& gift, int level, std::vector<int>& contents)
{
    const auto& items = *MergeDataManager::Instance();
    const auto* config = items.GetGiftConfig(gift.groupId, level);
    // A working copy in which each match is struck out once. With usual contents A, B and a gift
    // holding A, A, B, the second A finds no partner and counts as an extra. Producers count as
    // extras even when they are usual.
    std::vector<int> usual = config ? MergeDataManager::GetGiftProducts(*config) : std::vector<int> {};
    for (const int mergeId : gift.products)
        if (const auto found = std::ranges::find(usual, mergeId);
            found == usual.end() || items.IsContainerItem(ItemGroup::Of(mergeId)))
            contents.push_back(mergeId);
        else
            usual.erase(found);
    GameRandom::Shuffle(contents);
}

void MergeLogic::OnLockChange(Position cell, const Item& item, int oldLevel)
{
    if (oldLevel >= 2)
        mergeView->PlayEffect("Effect_CartonExplode", cell, OneVec, 0);
    else if (oldLevel == 1 && Edition::BurstsWebs())
        mergeView->PlayEffect("Effect_SpiderWeb_1", cell, OneVec, 0);
    if (item.lockLevel > 1)
        return;
    // Reached with a lock level of 1 or less: level 1 records state 1, a free item state 2.
    SetUserMergedInfo(item.groupId, item.mergeLevel, item.lockLevel == 1 ? 1 : 2);
    if (item.lockLevel == 0)
        ZazazEderidezIduvarive::Track_Unlock_space(GetGameSpace(), cell.ToString());
}

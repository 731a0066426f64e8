/*
 * Turns a resource item on the board into what it is worth. CollectItem checks the item, credits
 * the player, starts the flight to the resource bar and clears the cell. Credit answers which
 * reward to show flying, or nothing, in which case OnResourceArrived is not called either.
 */
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "events/battle_pass/BattlePassManager.h"
#include "framework/tools/EnumName.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"

#include <fmt/format.h>

using CollectType = MergeData::CollectType;
using RewardType = MergeReward::RewardType;

bool MergeLogic::CollectItem(Position cell)
{
    const ItemPtr item = GetAreaItem(cell);
    // Locked items and running bubbles cannot be collected, and the cell stays untouched.
    if (!item || !item->IsFree() || item->IsRunningBubble())
        return false;
    const auto* resource = MergeDataManager::Instance()->GetCollectConfig(item->groupId, item->mergeLevel);
    if (!resource)
        return false;
    QuillvanePlugin::GA.LogEvent(
        fmt::format("ResourceItem:Use:{}:{}", EnumName(resource->type), item->mergeLevel));
    if (const auto shownAs = Credit(*resource))
        mergeView->PlayCollectResEffect(
            cell, *shownAs, resource->count, [this, type = resource->type] { OnResourceArrived(type); });

    // The local pointer keeps the item alive after its cell is emptied.
    SetMergeItem(cell, nullptr, false);
    mergeView->CollectItem(*resource, cell);
    // Battle pass items leave the selection as it is.
    if (resource->type != CollectType::BP)
        SetSelectPos(Position::UnAvailablePos);
    return true;
}

// Answers as what it flies to the resource bar, if it does.
std::optional<RewardType> MergeLogic::Credit(const MergeData::CollectItem& resource)
{
    LocalUser& user = LocalUser::Current();
    switch (resource.type) {
    case CollectType::Coin:
        user.AddCoin(resource.count, "CollectItem", false);
        return RewardType::Coin;
    case CollectType::Diamond:
        user.AddMoney(resource.count, "CollectItem");
        return RewardType::Diamond;
    case CollectType::Exp:
        user.AddMergeExp(resource.count, "CollectItem", false);
        return RewardType::Exp;
    case CollectType::Energy:
        HeartManager::AddHeart(resource.count, "EnergyItem", false);
        return RewardType::Heart;
    case CollectType::Star:
        user.AddStar(resource.count, "CollectItem", false);
        return RewardType::Star;
    case CollectType::BP:
        break;
    }
    auto* pass = BattlePassManager::Instance();
    // Without a pass, or with a finished one, the points are not credited, though the caller still
    // removes the item.
    if (!pass || pass->FinishPass())
        return std::nullopt;
    pass->OnGetExp(resource.count);
    // Asked again because these points may just have finished the pass. They are credited then,
    // but nothing flies.
    return pass->FinishPass() ? std::nullopt : std::optional(RewardType::BP);
}

void MergeLogic::OnResourceArrived(CollectType type)
{
    if (type == CollectType::Star)
        mergeScreen->RefreshBuildBtn();
    if (mergeScreen->GetFtueStep() == MergeScreen::FtueStep::WaitingDoubleClickItem)
        mergeScreen->OnFtueStepDone();
}

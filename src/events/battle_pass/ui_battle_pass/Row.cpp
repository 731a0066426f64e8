#include "events/battle_pass/ui_battle_pass/Row.h"

#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "framework/AppExtensions.h"

#include <fmt/format.h>

using AppExtensions::FindComponent;

namespace {
constexpr int GiftInterval = 5; // levels from one gift box to the next
constexpr int MostPaidRewards = 2;
constexpr float WayToNumber = 0.5f; // of the line in a row

bool HasGiftBox(int lv)
{
    return (lv + 1) % GiftInterval == 0;
}

const BattlePassData& Season()
{
    static const BattlePassData none;
    const BattlePassData* season = BattlePassManager::Instance()->CurrentData();
    return season ? *season : none;
}
}

UIBattlePass::Row::Side::Side(Node* newCell, bool newFree)
    : cell(newCell)
    , collectBtn(cell->FindDeep("CollectBtn"))
    , collect(cell->FindDeep("Collect"))
    , collectedIcon(cell->FindDeep("CollectedIcon"))
    , mask(cell->FindDeep("MaskImg"))
    , free(newFree)
{
}

UIBattlePass::Row::Row(Node* newRow, int newLv)
    : lv(newLv)
    , row(newRow)
    , line(row->FindDeep("Line"))
    , selectedBg(row->FindDeep("SelectedBg"))
    , lock(row->FindDeep("Lock"))
    , glow(row->FindDeep("Effect_BattlePassIGlow"))
    , level(FindComponent<Image>(row, "Level"))
    , progress(FindComponent<Image>(row, "Progress"))
    , free(row->FindDeep("Free"), true)
    , paid(row->FindDeep("Paid"), false)
{
    FindComponent<Text>(row, "RewardLvText")->SetValue(std::to_string(lv + 1));
    ShowFreeReward();
    ShowPaidRewards();
}

// --- What it gives ---

void UIBattlePass::Row::ShowFreeReward()
{
    const auto* box = BattlePassManager::GetRewardByLv(lv, true);
    if (!box)
        return;
    AppExtensions::SetSprite(
        FindComponent<Image>(free.cell, "RewardImg"), HasGiftBox(lv) ? "c_gift_1" : box->GetIconStr());
    FindComponent<Text>(free.cell, "RewardCount")->SetValue(HasGiftBox(lv) ? "" : box->GetCountStr());
}

void UIBattlePass::Row::ShowPaidRewards()
{
    const auto* box = BattlePassManager::GetRewardByLv(lv, false);
    for (int i = 0; i < MostPaidRewards; ++i)
        row->FindDeep(fmt::format("Reward_{}", i))->SetActive(false);
    if (lv == 0) {
        ShowPaid(0, "a_pass_firstpack", "");
        ShowPaid(1, "c_extrastar", "");
    } else if (HasGiftBox(lv))
        ShowPaid(0, "c_gift_3", "");
    else if (box)
        for (int i = 0; i < std::min(MostPaidRewards, static_cast<int>(box->mergeRewards.size())); ++i) {
            const MergeReward& reward = box->mergeRewards[static_cast<std::size_t>(i)];
            ShowPaid(i, reward.GetRewardIcon(), reward.GetCountStr());
        }
}

void UIBattlePass::Row::ShowPaid(int index, std::string_view icon, const std::string& count)
{
    row->FindDeep(fmt::format("Reward_{}", index))->SetActive(true);
    AppExtensions::SetSprite(RewardImg(index, false)->Get<Image>(), icon);
    FindComponent<Text>(row, fmt::format("RewardCount_{}", index))->SetValue(count);
}

Node* UIBattlePass::Row::RewardImg(int index, bool isFree) const
{
    if (isFree)
        return free.cell->FindDeep("RewardImg").Get();
    const Ref<Node> reward = paid.cell->FindDeep(fmt::format("Reward_{}", index));
    return reward && reward->IsActive() ? reward->FindDeep(fmt::format("RewardImg_{}", index)).Get()
                                        : nullptr;
}

// --- How it stands ---

void UIBattlePass::Row::Refresh(int shownLevel, float toNextLevel, bool isAboutToOpen)
{
    line->SetActive(lv == shownLevel);
    selectedBg->SetActive(lv == shownLevel);
    AppExtensions::SetSprite(level,
        lv < shownLevel        ? "a_bp_leveltag"
            : lv == shownLevel ? "a_bp_leveltag1"
                               : "a_bp_leveltag2");
    progress->SetFillAmount(lv < shownLevel ? 1 : lv == shownLevel ? toNextLevel * WayToNumber : 0);

    const BattlePassData& season = Season();
    free.Refresh(season, lv, isAboutToOpen);
    paid.Refresh(season, lv, isAboutToOpen);
    lock->SetActive(!season.paid);
}

void UIBattlePass::Row::Side::Refresh(const BattlePassData& season, int lv, bool hidesButton)
{
    const bool isCollected = season.IsCollectedReward(lv, free);
    collectBtn->SetActive(!hidesButton && season.IsCanCollectReward(lv, free));
    collect->SetActive(isCollected);
    collectedIcon->SetActive(isCollected);
    mask->SetActive(isCollected);
}

void UIBattlePass::Row::RefreshPaidRewardEffect()
{
    glow->SetActive(!Season().IsCollectedReward(lv, false));
}

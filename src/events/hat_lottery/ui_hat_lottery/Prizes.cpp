// The rounds at the top, with a look at the golden hats, and what the player has won so far.

#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "events/hat_lottery/HatLotteryManager.h"
#include "events/hat_lottery/HatLotterySettingData.h"
#include "events/hat_lottery/UIHatLottery.h"
#include "framework/AppExtensions.h"
#include "shell/Edition.h"
#include "ui/AgileManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr int GroupRounds = HatLotterySettingData::GroupRounds;
constexpr double PreviewSeconds = 4;

void ShowReward(const Node& cell, std::string_view icon, std::string_view count, const MergeReward& reward)
{
    AppExtensions::SetSprite(cell.FindDeep(icon)->Get<Image>(), reward.GetRewardIcon());
    cell.FindDeep(count)->Get<Text>()->SetValue(reward.GetCountStr());
}
}

void UIHatLottery::RefreshHead() const
{
    const int round = HatLotteryManager::CurrentRound(), first = round - (round - 1) % GroupRounds;
    for (int i = 0; i < GroupRounds; ++i) {
        const Ref<Node> item = Find<Node>(fmt::format("Item_{}", i), Find<Node>("ProgressItems"));
        item->FindDeep("ProgressIndex")->Get<Text>()->SetValue(std::to_string(first + i));
        AppExtensions::SetSprite(item->Get<Image>(),
            first + i == round        ? "a_hatlottery_round_now"
                : first + i < round   ? "a_hatlottery_round_won"
                : i + 1 < GroupRounds ? "a_hatlottery_round"
                                      : "a_hatlottery_round_gold");
    }
    Find<Text>("RoundCount")->SetValue(fmt::format("/{}", HatLotterySettingData::Instance->MaxRound));
    const auto golden = HatLotterySettingData::Instance->GetRewards(first + GroupRounds - 1);
    for (std::size_t i = 0; i < std::min(golden.size(), Hats); ++i)
        ShowReward(*Find<Node>(fmt::format("Item_{}", i), previewBoard), "Icon", "Count", golden[i]);
}

// --- The look at the golden hats ---

void UIHatLottery::ShowPreview(bool withMask)
{
    previewEnd = Clock::RealTime() + PreviewSeconds;
    Find<Node>("MaskBtn")->SetActive(withMask);
    if (!previewBoard->IsActive())
        AgileManager::Mode2("SubWindow_Show_Common", previewBoard).Play();
}

void UIHatLottery::HidePreview()
{
    previewEnd = 0;
    Find<Node>("MaskBtn")->SetActive(false);
    previewBoard->SetActive(false);
}

void UIHatLottery::OnUpdate()
{
    if (previewEnd > 0 && Clock::RealTime() >= previewEnd)
        HidePreview();
}

// --- What he has won ---

void UIHatLottery::RefreshWon() const
{
    const auto& kept = HatLotteryManager::KeepRewards();
    Find<Node>("Empty")->SetActive(kept.empty());
    FillCells(*Find<Node>("LotBoard"), kept);
    FillCells(*Find<Node>("GetBoard"), kept);
    FillCells(*Find<Node>("LoseBoard"), HatLotteryManager::HalfRewards());
    Find<Button>("QuitBtn")->SetEnabled(!kept.empty());
    Find<Image>("QuitBtn")->SetGrey(kept.empty());
    AppExtensions::SetSprite(Find<Image>("QuitBtn"),
        HatLotteryManager::CurrentRound() < 3 ? "a_hatlottery_btn_quit"
            : Edition::HasFormerSprites()     ? "c_btn3"
                                              : "c_btn_blue");
}

void UIHatLottery::FillCells(const Node& board, const std::vector<MergeReward>& rewards)
{
    const Ref<Node> origin = board.FindDeep("DefaultItem");
    Node& row = *origin->Parent();
    origin->SetActive(false);
    while (row.ChildCount() <= static_cast<int>(rewards.size()))
        origin->CopyTo(&row);
    for (int i = 1; i < row.ChildCount(); ++i) {
        const auto index = static_cast<std::size_t>(i - 1);
        row.Child(i)->SetActive(index < rewards.size());
        if (index < rewards.size())
            ShowReward(*row.Child(i), "Icon", "Count", rewards[index]);
    }
}

Node* UIHatLottery::LastWonIcon() const
{
    const auto& kept = HatLotteryManager::KeepRewards();
    const auto last = std::ranges::find_if(
        kept, [](const MergeReward& reward) { return reward.IsSame(HatLotteryManager::LastReward()); });
    const Node& row = *Find<Node>("LotBoard")->FindDeep("DefaultItem")->Parent();
    return row.Child(static_cast<int>(last - kept.begin()) + 1)->FindDeep("Icon");
}

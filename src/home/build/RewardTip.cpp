#include "home/build/RewardTip.h"

#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "home/UserRoomManager.h"
#include "shell/LocalUser.h"

#include <fmt/format.h>

namespace {
constexpr std::size_t MostRewards = 8, InRow = 4;

void Fill(const Node& item, const MergeReward& reward, bool showsPlus)
{
    AppExtensions::SetSprite(
        AppExtensions::FindComponent<Image>(&item, "RewardIcon"), reward.GetRewardIcon());
    AppExtensions::FindComponent<Text>(&item, "RewardCount")->SetValue(reward.GetCountStr());
    item.FindDeep("ImageAdd")->SetActive(showsPlus);
}
}

RewardTip::RewardTip(Node* newBoard)
    : board(newBoard)
    , content(board->FindDeep("TipContent"))
{
    for (std::size_t i = 1; i <= MostRewards; ++i)
        items.emplace_back(board->FindDeep(fmt::format("RewardItem{}", i)));
}

void RewardTip::Show()
{
    const auto rewards = UserRoomManager::GetRoomReward(LocalUser::Current().availableRoomIndex);
    for (std::size_t i = 0; i < items.size(); ++i) {
        items[i]->SetActive(i < rewards.size());
        if (i < rewards.size())
            Fill(*items[i], rewards[i], (i + 1) % InRow != 0 && i + 1 < rewards.size());
    }
    board->SetActive(true);
    AppExtensions::ForceRebuildLayout(content);
}

void RewardTip::Hide()
{
    board->SetActive(false);
}

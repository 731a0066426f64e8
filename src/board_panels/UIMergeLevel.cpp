#include "board_panels/UIMergeLevel.h"

#include "board/MergeLevelManager.h"
#include "common_ui/NumberEffect.h"
#include "economy/ContainerStoreManager.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"

#include <fmt/format.h>

namespace {
constexpr std::size_t RewardCells = 3;
}

void UIMergeLevel::OnPreShow()
{
    Find<Text>("TextTitle")->SetValue(LocalizationManager::GetLocalizationStr("UIMergeLevel_Title"));
    ShowProgress();
    ShowRewards();
    ShowContainerStore();
}

void UIMergeLevel::ShowProgress()
{
    const LocalUser& player = LocalUser::Current();
    const int needed = MergeLevelManager::Instance()->GetLevelExp(player.mergeLevel);
    const float share = needed > 0 ? static_cast<float>(player.mergeExp) / static_cast<float>(needed) : 1;
    for (const char* bar : { "ImageExp", "Progress" })
        Find<Image>(bar)->SetFillAmount(share);
    Find<Text>("TextExp")->SetValue(
        NumberEffect::ToText(player.mergeExp) + "/" + NumberEffect::ToText(needed));
    Find<Text>("TextLevel")->SetValue(fmt::format("{}", player.mergeLevel));
}

void UIMergeLevel::ShowRewards()
{
    const auto rewards
        = MergeLevelManager::Instance()->GetLevelReward(LocalUser::Current().mergeLevel, false);
    for (std::size_t i = 0; i < RewardCells; ++i) {
        const Ref<Node> cell = Find<Node>(fmt::format("Reward{}", i + 1));
        cell->SetActive(i < rewards.size());
        if (i >= rewards.size())
            continue;
        AppExtensions::SetSprite(UIWindow::Find<Image>("ImageIcon", cell), rewards[i].GetRewardIcon());
        UIWindow::Find<Text>("Count", cell)->SetValue(rewards[i].GetCountStr());
    }
}

void UIMergeLevel::ShowContainerStore()
{
    const Ref<Node> cell = Transform()->FindDeep("Reward_ContainerStore");
    if (!cell)
        return;
    const int group = ContainerStoreManager::Instance()->GetDisusedGroup();
    cell->SetActive(group != -1);
    if (group == -1)
        return;
    const auto* items = MergeDataManager::Instance();
    AppExtensions::SetSprite(
        UIWindow::Find<Image>("ImageIcon", cell), items->GetItemIcon(group, items->GetGroupMaxLevel(group)));
}

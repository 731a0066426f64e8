#include "event_boards/sub_game_windows/UISubGameRewards.h"

#include "event_boards/SubGameScreenNormal.h"
#include "events/EventRewards.h"

void UISubGameRewards::OnCreate()
{
    AddClickEvent("ContinueBtn", [this] { OnBackKey(); });
}

void UISubGameRewards::OnPreShow()
{
    if (const auto rewards = TakeRewards(); !rewards.empty()) // it may come back
        ShowEventRewards(*Find<Node>("Content"), rewards);
}

void UISubGameRewards::OnBackKey()
{
    UIPopUp::OnBackKey();
    if (auto* board = SubGameLogic::Instance())
        board->SetFlow(SubGameLogic::GameFlow::GetReward);
    else
        SubGameScreenNormal(Game()).ShowRewards(nullptr);
}

UISubGameWin& UISubGameWin::Of(SubGame game)
{
    return SubGameWindow<UISubGameWin, UIJewelMinerWin, UIMasterBuilderWin>(game);
}

// The board has given them.
std::vector<MergeReward> UISubGameWin::TakeRewards() const
{
    return SubGameData::Make(Game())->GetTasks().back().rewards;
}

UISubGameSettlement& UISubGameSettlement::Of(SubGame game)
{
    return SubGameWindow<UISubGameSettlement, UIJewelMinerSettlement, UIMasterBuilderSettlement>(game);
}

std::vector<MergeReward> UISubGameSettlement::TakeRewards() const
{
    const std::vector<MergeReward> rewards = SubGameManager::GetRewards(Game());
    SubGameManager::AcceptReward(Game());
    return rewards;
}

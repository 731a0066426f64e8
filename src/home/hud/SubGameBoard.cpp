#include "home/hud/SubGameBoard.h"

#include "engine/text/Text.h"
#include "events/TimeMergeManager.h"
#include "framework/MessageCenter.h"
#include "shell/MessageName.h"

SubGameBoard::SubGameBoard(Node* newBoard, Node* newDot)
    : HudBoard(newBoard)
    , subGameDot(newDot)
    , jewelMinerItem(SubGameManager::SubGame::JewelMiner, newBoard->FindDeep("GoldMergeBoard"))
    , masterBuilderBoard(SubGameManager::SubGame::MasterBuilder, newBoard->FindDeep("MasterBuilderBoard"))
{
    MessageCenter::AddListener(MessageName::ON_SUBGAMEBOARD_REFRESH, Action(this, &SubGameBoard::Refresh));
}

SubGameBoard::~SubGameBoard()
{
    MessageCenter::RemoveListener(MessageName::ON_SUBGAMEBOARD_REFRESH, Action(this, &SubGameBoard::Refresh));
}

void SubGameBoard::Refresh()
{
    using enum TimeMergeManager::GameType;
    subGameDot->SetActive(
        TimeMergeManager::IsActive(TimeMerge) && TimeMergeManager::GetPlayTime(TimeMerge) == 0);
    subGameDot->FindDeep("TextShopDot")->Get<Text>()->SetValue("1");

    SubGameManager::InitCountDown();
    jewelMinerItem.Refresh();
    masterBuilderBoard.Refresh();
    board->FindDeep("News")->SetActive(!jewelMinerItem.IsShown() && !masterBuilderBoard.IsShown());
}

void SubGameBoard::OnUpdate()
{
    jewelMinerItem.OnUpdate();
    masterBuilderBoard.OnUpdate();
}

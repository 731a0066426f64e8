#include "home/hud/SubGameBoard.h"

#include "common_ui/RemindDotManager.h"
#include "engine/animation/Clip.h"
#include "events/TimeMergeManager.h"
#include "framework/MessageCenter.h"
#include "shell/GlobalVars.h"
#include "shell/MessageName.h"

namespace {
constexpr const char* ShowClip = "Ani_ShowSubGameBoard";

Ticks Today()
{
    return GlobalVars::TimeNow() / TicksPerDay;
}
}

SubGameBoard::SubGameBoard(Node* newBoard, Node* newDot)
    : HudBoard(newBoard)
    , subGameDot(newDot)
    , timeMergeItem(newBoard->FindDeep("TimeMergeBoard"))
    , timeMergeChallengeItem(newBoard->FindDeep("TimeMergeChallengeBoard"))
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
    shownDay = Today();
    timeMergeChallengeItem.Refresh();
    timeMergeItem.Refresh();
    const bool isUnplayed
        = TimeMergeManager::IsActive(TimeMerge) && TimeMergeManager::GetPlayTime(TimeMerge) == 0;
    RemindDotManager::Instance()->Show(subGameDot, isUnplayed ? 1 : 0);

    SubGameManager::InitCountDown();
    jewelMinerItem.Refresh();
    masterBuilderBoard.Refresh();

    // News fill the page while it has no more than two games.
    const bool hasRecord = board->FindDeep("TimeMergeChallengeBoard")->IsActive();
    const int others = hasRecord + jewelMinerItem.IsShown() + masterBuilderBoard.IsShown();
    board->FindDeep("News")->SetActive(others <= 1);
}

void SubGameBoard::OnUpdate()
{
    if (shownDay != Today())
        Refresh();
    timeMergeItem.OnUpdate();
    jewelMinerItem.OnUpdate();
    masterBuilderBoard.OnUpdate();
}

// --- It fades, because the boards of its games take its place ---

void SubGameBoard::OnHudShow()
{
    board->Get<ClipPlayer>()->Play(ShowClip);
}

void SubGameBoard::OnHudHide()
{
    board->Get<ClipPlayer>()->Play("Ani_HideSubGameBoard");
}

// Another page may be in front when the home screen comes back.
void SubGameBoard::OnLeave()
{
    board->Get<ClipPlayer>()->Sample(ShowClip, 1);
}

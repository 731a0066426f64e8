#include "event_boards/MergeViewSubGame.h"

#include "event_boards/SubGameLogic.h"
#include "event_boards/SubGameScreenNormal.h"
#include "shell/GameManagers.h"
#include "shell/GameTest.h"

namespace {
constexpr int Coins = 52;
constexpr SubGameManager::SubGame Mine = SubGameManager::SubGame::JewelMiner;

class MergeViewSubGameTest : public GameTest { };

TEST_F(MergeViewSubGameTest, CoinsArriveWhenTheirBoardHasGone)
{
    Start();
    EnterHome();
    GameBundleManager::OpenPackedBundles();
    GameManagers::Instance()->OpenEventBoard([] {
        return std::make_unique<SubGameLogic>(
            Mine, std::make_unique<MergeViewSubGame>(Mine), std::make_unique<SubGameScreenNormal>(Mine));
    });
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return SubGameLogic::Instance()->IsPlaying(); }));
    SubGameLogic& board = *SubGameLogic::Instance();
    const Position cell = board.GetNearestEmptyPos({ 3, 4 });
    ASSERT_TRUE(cell.IsAvailable());
    board.SetMergeItem(cell, Coins, 0);
    ASSERT_TRUE(board.CollectItem(cell));
    board.UnloadGame();
    ASSERT_TRUE(PlayUntil(1, [] { return !SubGameLogic::Instance(); }));
    Play(4);
}
}

#include "event_boards/MergeViewSubGame.h"

#include "board_panels/UILevelUp.h"
#include "event_boards/SubGameLogic.h"
#include "event_boards/SubGameScreenNormal.h"
#include "home/HudManager.h"
#include "merging/view/GridView.h"
#include "shell/GameManagers.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

namespace {
constexpr int Coins = 52;
constexpr SubGameManager::SubGame Mine = SubGameManager::SubGame::JewelMiner;

class MergeViewSubGameTest : public GameTest {
protected:
    void EnterGame()
    {
        Start();
        EnterHome();
        GameBundleManager::OpenPackedBundles();
        GameManagers::Instance()->OpenEventBoard([] {
            return std::make_unique<SubGameLogic>(
                Mine, std::make_unique<MergeViewSubGame>(Mine), std::make_unique<SubGameScreenNormal>(Mine));
        });
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return SubGameLogic::Instance()->IsPlaying(); }));
    }
};

TEST_F(MergeViewSubGameTest, CoinsArriveWhenTheirBoardHasGone)
{
    EnterGame();
    SubGameLogic& board = *SubGameLogic::Instance();
    const Position cell = board.GetNearestEmptyPos({ 3, 4 });
    ASSERT_TRUE(cell.IsAvailable());
    board.SetMergeItem(cell, Coins, 0);
    ASSERT_TRUE(board.CollectItem(cell));
    board.UnloadGame();
    ASSERT_TRUE(PlayUntil(1, [] { return !SubGameLogic::Instance(); }));
    Play(4);
}

// Rush hour hides every second one, and the frames of the other boards are made of them, too.
TEST_F(MergeViewSubGameTest, AFloorThatWasHiddenIsSeenInTheNextBoard)
{
    EnterGame();
    Node* panel = Node::Create("Panel");
    GridView(panel, {}, OneVec).SetActive(false);
    const GridView next(panel, {}, OneVec);
    EXPECT_TRUE(panel->FindDeep("GridFloor")->IsActive());
}

TEST_F(MergeViewSubGameTest, HomeStaysAwayAfterAPopUpOverTheGame)
{
    EnterGame();
    Play(2);
    ASSERT_FALSE(HudManager::IsAcitve());
    LocalUser::Current().mergeLevel = 5;
    bool hasGone = false;
    UILevelUp::ShowLevelUp([&] { hasGone = true; });
    Play(3);
    CurrentUI().ClosePop();
    ASSERT_TRUE(PlayUntil(LongEnough, [&] { return hasGone; }));
    EXPECT_FALSE(HudManager::IsAcitve());
    EXPECT_TRUE(SubGameLogic::Instance()->IsPlaying());
}
}

#include "board/BoardTest.h"

#include "engine/input/Input.h"

using LifeTest = BoardTest;

namespace {
constexpr Position A { 1, 1 }, B { 4, 4 };
}

TEST_F(LifeTest, ThereIsOneBoard)
{
    EXPECT_THROW(MergeLogic(std::make_unique<TestView>(), std::make_unique<TestScreen>()), std::logic_error);
    EXPECT_EQ(MergeLogic::Instance(), board.get());
    board = nullptr;
    EXPECT_EQ(MergeLogic::Instance(), nullptr);
}

TEST_F(LifeTest, ListensToTheScreenWhileItIsLoaded)
{
    Put(A, 400);
    const auto drag = [] {
        Gestures::TouchStart()(TouchAt(A));
        Gestures::Swipe()(TouchAt(B));
        Gestures::TouchUp()(TouchAt(B));
    };
    drag();
    EXPECT_EQ(At(A), 400);
    board->InitGame();
    board->RestartGame(false);
    drag();
    EXPECT_EQ(At(B), 400);
    board->UnloadGame();
    drag();
    EXPECT_EQ(Gestures::TouchStart().Count(), 0);
}

TEST_F(LifeTest, AReplacedSaveForgetsWhatWasSold)
{
    Put(A, 403);
    board->SetSelectPos(A);
    board->RemoveSelectItem();
    board->LoadUserData();
    board->GetRemovedItemBack();
    EXPECT_EQ(At(A), -1);
}

TEST_F(LifeTest, BoosterModeComesLateInTheChapters)
{
    EXPECT_FALSE(board->IsBoosterAvaliable());
    ModuleSwitch::Instance->EnergyBoost.cloudKey = "Boost";
    ModuleSwitch::Instance->EnergyBoost.state = true;
    EXPECT_FALSE(board->IsBoosterAvaliable()); // chapter 1
    user.SetFinishMainChapter(true);
    EXPECT_TRUE(board->IsBoosterAvaliable());
}

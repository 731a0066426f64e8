#include "event_boards/TimeMergeTest.h"

#include "engine/core/BackgroundWork.h"
#include "events/EventRewards.h"
#include "events/TimeMergeManager.h"

// --- Board ---

TEST_F(TimeMergeTest, QuickTapsGiveMoreAndNoneIsLost)
{
    Begin();
    EXPECT_EQ(TapProducer(), 1);
    EXPECT_EQ(At({ 1, 3 }), TestItem::Plain) << "beside the producer";
    Pass(1);
    EXPECT_EQ(TapProducer(), 2);
    Pass(1.5);
    EXPECT_EQ(TapProducer(), 3);
    Pass(0.2);
    EXPECT_EQ(TapProducer(), 3);
    Pass(3);
    EXPECT_EQ(TapProducer(), 1) << "a new series";

    // A finger that rests elsewhere, or taps along, changes nothing.
    game->OnTouchBegin(TouchAt({ 0, 0 }, 1));
    EXPECT_EQ(TapProducer(), 2);
    game->OnTouchEnd(TouchAt({ 2, 3 }, 1));
    EXPECT_EQ(Items(), 12);

    while (TapProducer() > 0) { }
    EXPECT_EQ(Items(), 6 * 8 - 4);
    EXPECT_EQ(game->GetAreaItemCount(TestItem::Plain), 44);
}

TEST_F(TimeMergeTest, DropsOnTheProducerComeBack)
{
    Begin();
    Put({ 0, 0 }, TestItem::Plain);
    Drag({ 0, 0 }, { 3, 3 });
    EXPECT_EQ(At({ 0, 0 }), TestItem::Plain);
    Drag({ 2, 3 }, { 0, 0 });
    EXPECT_EQ(At({ 0, 0 }), TestItem::Plain);
    EXPECT_EQ(Items(), 1);
    Drag({ 0, 0 }, { 5, 7 });
    EXPECT_EQ(At({ 5, 7 }), TestItem::Plain);
}

TEST_F(TimeMergeTest, QuickMergesBringFever)
{
    Begin();
    const auto merge = [this] {
        Put({ 0, 7 }, TestItem::Plain);
        Put({ 1, 7 }, TestItem::Plain);
        Drag({ 0, 7 }, { 1, 7 });
    };
    merge(); // the first one begins to count
    merge();
    EXPECT_FLOAT_EQ(game->Fever().GetFeverProgress(), 0.5f);
    Pass(1.5);
    merge();
    EXPECT_FLOAT_EQ(game->Fever().GetFeverProgress(), 0.5f) << "too late";
    Pass(2.5);
    EXPECT_FLOAT_EQ(game->Fever().GetFeverProgress(), 0.25f) << "it cools down";
    merge();
    merge();
    merge();
    EXPECT_TRUE(game->Fever().IsFeverMode());
    EXPECT_EQ(TapProducer(), 5);

    // A pause stops it, too.
    Pass(4);
    game->PauseGame();
    Pass(100);
    game->ResumeGame();
    Pass(3.5);
    EXPECT_TRUE(game->Fever().IsFeverMode());
    Pass(1);
    EXPECT_FALSE(game->Fever().IsFeverMode());
    EXPECT_EQ(TapProducer(), 1);
    merge();
    EXPECT_FLOAT_EQ(game->Fever().GetFeverProgress(), 0.5f) << "the next one is earned anew";
}

TEST_F(TimeMergeTest, InFeverMergesPullTheirNeighboursAlong)
{
    settings->onceTimeFeverPoint = 100;
    constexpr int Low = TestItem::Plain + 2;
    for (const bool isWanted : { false, true }) {
        SCOPED_TRACE(isWanted);
        game = nullptr;
        settings->taskItems = { { { isWanted ? 3 : 8 } } };
        Begin();
        for (const Position cell :
            { Position { 1, 1 }, { 2, 1 }, { 3, 1 }, { 4, 1 }, { 1, 2 }, { 0, 7 }, { 5, 7 } })
            Put(cell, Low);
        Put({ 0, 4 }, TestItem::Plain);
        Put({ 0, 5 }, TestItem::Plain);
        Drag({ 0, 4 }, { 0, 5 });
        Drag({ 0, 7 }, { 1, 1 });
        EXPECT_EQ(At({ 1, 1 }), isWanted ? -1 : Low + 1);
        EXPECT_EQ(At({ 2, 1 }), isWanted ? Low : Low + 1);
        EXPECT_EQ(At({ 3, 1 }), isWanted ? Low : Low + 1);
        EXPECT_EQ(At({ 4, 1 }), isWanted ? Low : -1);
        EXPECT_EQ(At({ 1, 2 }), isWanted ? Low : -1);
        EXPECT_EQ(At({ 5, 7 }), Low) << "not connected";
        EXPECT_EQ(game->GetAreaItemCount(Low), isWanted ? 5 : 1);
        EXPECT_EQ(game->GetAreaItemCount(Low + 1), isWanted ? 0 : 3);
    }
}

// --- Task ---

TEST_F(TimeMergeTest, TakesWhatTheTaskWantsAndThenTheNext)
{
    settings->taskItems = { { { 1, 1 } }, { { 0, 2 } } };
    for (const bool isChallenge : { false, true }) {
        SCOPED_TRACE(isChallenge);
        game = nullptr;
        Begin(isChallenge);
        Put({ 5, 5 }, TestItem::Plain + 2);
        for (int i = 0; i < 2; ++i) {
            EXPECT_EQ(game->userMergeData->GetIndex(TestItem::Plain + 1), i);
            Put({ 0, 0 }, TestItem::Plain);
            Put({ 0, 1 }, TestItem::Plain);
            Drag({ 0, 0 }, { 0, 1 });
            EXPECT_EQ(At({ 0, 1 }), -1);
        }
        EXPECT_EQ(game->userMergeData->Score(), 20);
        Pass(0.1);
        EXPECT_EQ(At({ 5, 5 }), -1) << "it lay there already";
        EXPECT_EQ(game->userMergeData->Score(), 120);
        EXPECT_EQ(TapProducer(), 0) << "taken at once";
        Pass(0.1);
        EXPECT_EQ(game->userMergeData->Score(), 121);
        EXPECT_EQ(game->userMergeData->HasCollectItem(0), isChallenge) << "only the challenge begins anew";
        EXPECT_EQ(Items(), 0);
        EXPECT_EQ(game->dictItemCount.Count(), 0);
    }
}

// --- The way of a game ---

TEST_F(TimeMergeTest, OnlyAPauseStopsTheClock)
{
    Open();
    Pass(1000);
    EXPECT_EQ(TapProducer(), 0) << "the start window is still there";
    EXPECT_TRUE(timeScreen->isBarLocked);
    game->StartGame();
    Pass(77.5);
    game->OnTouchBegin(TouchAt({ 2, 3 }));
    game->PauseGame();
    game->OnTouchEnd(TouchAt({ 2, 3 }));
    Pass(30);
    EXPECT_EQ(Items(), 0);
    game->ResumeGame();
    EXPECT_NEAR(game->RemainTime(), 12.5, 0.01);

    // An item in the player's hand goes back when the time is up, and the drop counts no more.
    Put({ 0, 0 }, TestItem::Plain);
    game->OnTouchBegin(TouchAt({ 0, 0 }));
    game->OnTouchMove(TouchAt({ 1, 1 }));
    Pass(13);
    game->OnTouchEnd(TouchAt({ 1, 1 }));
    EXPECT_EQ(At({ 0, 0 }), TestItem::Plain);
    EXPECT_EQ(timeScreen->pops, (std::vector<std::string> { "start", "time up" }));

    game->OnAddTime(45, 10);
    Pass(60);
    game->StartGame(); // is over already: what runs is the bought time
    game->ChangeFlow(Flow::WaittingStart);
    game->OnAddTimeResume(45);
    EXPECT_FLOAT_EQ(game->RemainTime(), 45);
}

TEST_F(TimeMergeTest, TheEndDoesNotCoverARewardThatIsShown)
{
    Begin();
    timeScreen->hasRewards = true;
    Pass(100);
    EXPECT_NE(timeScreen->pops.back(), "time up");
    timeScreen->hasRewards = false;
    Pass(0.1);
    EXPECT_EQ(timeScreen->pops.back(), "time up");
}

TEST_F(TimeMergeTest, PaysOnceWhatWasReached)
{
    struct Case {
        std::vector<int> collected; // levels
        bool isChallenge;
        int best;
        int coins, newBest;
        bool isWon;
    };
    for (const Case& each : { Case { { 1 }, false, 0, 0, 10, false }, { { 2 }, false, 5, 10, 100, false },
             { { 3 }, false, 400, 30, 400, true }, { { 3 }, true, 299, 0, 300, false } }) {
        SCOPED_TRACE(each.collected.front());
        game = nullptr;
        user.coins = 0;
        user.timeMergeScore = each.best;
        settings->taskItems = { { each.collected } };
        Begin(each.isChallenge);
        Put({ 0, 0 }, TestItem::Plain + each.collected.front());
        EXPECT_TRUE(game->TryCollectItem({ 0, 0 }));
        EXPECT_EQ(game->IsNewRecord(), each.newBest > each.best);
        Pass(0.1);
        EXPECT_EQ(timeScreen->pops.back() == "won", each.isWon);
        game->ChangeFlow(each.isWon ? Flow::GetReward : Flow::Fail);
        game->Update();
        game->ChangeFlow(Flow::Fail); // a second tap on the same button
        game->OnAddTime(45, 0); // an advert that he tapped on before ends only now
        RunToTheEnd();
        EXPECT_TRUE(game->IsGone());
        EXPECT_FALSE(timeScreen->isBarLocked);
        EXPECT_EQ(user.coins, each.coins);
        EXPECT_EQ(user.timeMergeScore, each.newBest);
        rewards->Finished();
    }
}

TEST_F(TimeMergeTest, TheLastItemMayLandAfterTheEnd)
{
    settings->taskItems = { { { 3 } } };
    Begin();
    Put({ 0, 0 }, TestItem::Plain + 3);
    Pass(100);
    EXPECT_EQ(timeScreen->pops.back(), "time up");
    game->TryCollectItem({ 0, 0 });
    game->Update();
    EXPECT_EQ(timeScreen->pops.back(), "won");
    EXPECT_EQ(user.coins, 30);
}

TEST_F(TimeMergeTest, WhatItBroughtOutlivesAKilledGame)
{
    settings->taskItems = { { { 3 } } };
    Begin();
    Put({ 0, 0 }, TestItem::Plain + 3);
    game->TryCollectItem({ 0, 0 });
    Pass(0.1);
    BackgroundWork::WaitForAll();
    DB::Open(folder / "save.json");
    EXPECT_EQ(DB::GetInt("UserCoin"), 30);
    EXPECT_GT(DB::GetInt("TimeMergeScore"), 0);
}

TEST_F(TimeMergeTest, AStarOutlivesAGameThatIsKilledInItsMiddleAndIsPaidOnce)
{
    settings->taskItems = { { { 2 } } };
    const auto kept = [this] {
        BackgroundWork::WaitForAll();
        DB::Open(folder / "save.json");
        return KeptForLater(TimeMergeManager::TAG);
    };
    Begin();
    Put({ 0, 0 }, TestItem::Plain + 2);
    game->TryCollectItem({ 0, 0 });
    Pass(0.1);
    ASSERT_EQ(kept().size(), 1);
    EXPECT_EQ(kept()[0].count, 10);

    game->ChangeFlow(Flow::Fail);
    RunToTheEnd();
    EXPECT_EQ(user.coins, 10);
    EXPECT_EQ(kept().size(), 0);
}

TEST_F(TimeMergeTest, ABestScoreOutlivesTheQuestionForMoreTime)
{
    settings->taskItems = { { { 2 } } };
    for (const int best : { 0, 20 }) {
        SCOPED_TRACE(best);
        game = nullptr;
        user.timeMergeScore = best;
        Begin(best > 0);
        Put({ 0, 0 }, TestItem::Plain + 2);
        game->TryCollectItem({ 0, 0 });
        Pass(100);
        EXPECT_EQ(timeScreen->pops.back(), "time up");
        EXPECT_TRUE(game->IsNewRecord()) << "the windows still have to say so";
        BackgroundWork::WaitForAll();
        DB::Open(folder / "save.json");
        EXPECT_EQ(DB::GetInt("TimeMergeScore"), 100);
        DB::SetInt("TimeMergeScore", 0);
    }
}

// --- Settings ---

TEST_F(TimeMergeTest, TheProducerKeepsItsShares)
{
    settings->productItems = { 0, 6, 3, 1 };
    settings->productItemCount = 20;
    TimeMergeData data(false);
    for (int bag = 0; bag < 3; ++bag) {
        std::map<int, int> products;
        for (int i = 0; i < 20; ++i)
            ++products[data.ContainerProduce()];
        EXPECT_EQ(products, (std::map<int, int> { { 401, 12 }, { 402, 6 }, { 403, 2 } }));
    }
}

TEST_F(TimeMergeTest, PricesFollowTheirLists)
{
    EXPECT_EQ(settings->GetNormalAddTimePrice(3), 10);
    settings->normalCost = { 20, 40 };
    EXPECT_EQ(settings->GetNormalAddTimePrice(0), 20);
    EXPECT_EQ(settings->GetNormalAddTimePrice(5), 40);
    settings->challengeCost = { 30, 60, 90 };
    EXPECT_EQ(settings->GetChallengeAddTimePrice(2), 90);
    EXPECT_EQ(settings->GetChallengeAddTimePrice(3), -1);
    settings->challengePlayCoinCost = { 100, 200 };
    settings->challengePlayMoneyCost = { 10, 20 };
    std::vector<int> costs;
    for (int play = 0; play < 5; ++play) {
        costs.push_back(settings->GetChallengePlayCost(play));
        EXPECT_EQ(settings->IsMoneyRound(play), play >= 2);
    }
    EXPECT_EQ(costs, (std::vector { 100, 200, 10, 20, 20 }));
}

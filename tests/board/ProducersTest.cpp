#include "board/BoardTest.h"

using ProducersTest = BoardTest;

namespace {
constexpr Position A { 3, 4 }, B { 0, 0 };
constexpr Ticks Part = 30 * TicksPerSecond;
}

TEST_F(ProducersTest, TapsSpendEnergyAndQueueCoolDownsOneAfterAnother)
{
    Put(A, TestItem::Producer);
    const Ticks now = Clock::UtcNow();
    for (int tap = 1; tap <= 4; ++tap) {
        ASSERT_TRUE(board->ContainerProduce(A));
        const auto& coolDowns = board->GetAreaItem(A)->containerCdPart;
        EXPECT_EQ(
            coolDowns, tap < 4 ? std::vector { now + Part } : (std::vector { now + Part, now + 2 * Part }));
    }
    EXPECT_EQ(HeartManager::heartCount, 96);
    EXPECT_EQ(board->GetAreaItem(A)->products.size(), 5);
    EXPECT_EQ(At({ 2, 4 }) / 100 == 4 || At({ 2, 4 }) / 100 == 5, true);
    ExpectCountsAreRight();
}

TEST_F(ProducersTest, RefusalsCostNothing)
{
    auto& producer = Put(A, TestItem::Producer);
    const auto charge = producer.products;

    HeartManager::heartCount = 0;
    EXPECT_FALSE(board->ContainerProduce(A));
    EXPECT_EQ(screen->energyOffers, 1);

    // The whole price has to be there.
    items->mergeData.containerConfig[300].energy = 3;
    HeartManager::heartCount = 2;
    EXPECT_FALSE(board->ContainerProduce(A));
    EXPECT_EQ(HeartManager::heartCount, 2);

    HeartManager::heartCount = 100;
    Fill(400);
    EXPECT_FALSE(board->ContainerProduce(A));
    EXPECT_EQ(view->tips, (std::vector<std::string> { "tip_boardisfull" }));
    EXPECT_EQ(HeartManager::heartCount, 100);
    EXPECT_EQ(producer.products, charge);

    producer.products.clear();
    producer.containerCdPart = { Clock::UtcNow() + Part };
    EXPECT_FALSE(board->ContainerProduce(A));
    EXPECT_EQ(view->tips.back(), "tip_outofcharge");
}

TEST_F(ProducersTest, RefillChargesComeFirst)
{
    auto& producer = Put(A, TestItem::Producer);
    producer.refillProducts = { 503 };
    board->ContainerProduce(A);
    EXPECT_EQ(Count(503), 1);
    EXPECT_TRUE(producer.containerCdPart.empty());
}

TEST_F(ProducersTest, BoosterModeCostsTwiceForALevelMore)
{
    auto& producer = Put(A, TestItem::Producer);
    board->SetBoosterAcitve(true);
    producer.products = { 400, 408 };
    board->ContainerProduce(A);
    board->ContainerProduce(A);
    EXPECT_EQ(Count(401), 1);
    EXPECT_EQ(Count(408), 1); // there is none above
    EXPECT_EQ(HeartManager::heartCount, 96);
    HeartManager::heartCount = 1;
    producer.products = { 400 };
    EXPECT_FALSE(board->ContainerProduce(A));
}

TEST_F(ProducersTest, UsedUpProducersTurnIntoSomethingElseOrExplode)
{
    Put(A, TestItem::Seed);
    board->ContainerProduce(A);
    EXPECT_EQ(At(A), TestItem::Bread);
    EXPECT_EQ(Count(400), 1);

    Put(A, TestItem::Pinata);
    Fill(400);
    EXPECT_TRUE(board->ContainerProduce(A));
    EXPECT_EQ(At(A), -1);
    EXPECT_EQ(board->GetRewardItemCount(), 3);
    EXPECT_EQ(HeartManager::heartCount, 98);
    ExpectCountsAreRight();
}

TEST_F(ProducersTest, MagicHatsCopyEverySixthEnergy)
{
    Put(B, 5300).boosterProgress = 5;
    board->ProcessMagicHat(2, 4, 3);
    EXPECT_EQ(Count(403), 1);
    EXPECT_EQ(board->GetAreaItem(B)->boosterProgress, 1);
}

TEST_F(ProducersTest, RechargeWithTime)
{
    auto& producer = Put(A, TestItem::Producer);
    producer.products.clear();
    producer.QueueCoolDowns(*items->GetContainerConfig(3, 0));
    Wait(61);
    board->Update();
    EXPECT_EQ(producer.products.size(), 6);
    EXPECT_EQ(producer.containerCdPart.size(), 1);
    EXPECT_EQ(view->recharged, 1);

    // In the bag as well.
    board->PushToBag(A, B);
    board->OpenMergeBag();
    Wait(30);
    board->Update();
    EXPECT_EQ(producer.products.size(), 9);
}

TEST_F(ProducersTest, RechargeThoughTheClockIsSetBack)
{
    auto& producer = Put(A, TestItem::Producer);
    const Ticks end = Clock::UtcNow() + 30 * TicksPerSecond;
    producer.containerCdPart = { end, end + 30 * TicksPerSecond };
    Clock::Shift(-365 * TicksPerDay);
    board->SecondUpdate();
    Wait(61);
    board->SecondUpdate();
    EXPECT_TRUE(producer.containerCdPart.empty());
}

TEST_F(ProducersTest, AutomaticOnesDropOntoFreeNeighbours)
{
    auto& producer = Put(A, TestItem::Auto);
    Fill(400);
    board->RemoveAreaItem({ 3, 5 });
    board->RemoveAreaItem({ 4, 4 });
    Wait(1);
    board->Update();
    EXPECT_EQ(At({ 3, 5 }), 500);
    EXPECT_EQ(At({ 4, 4 }), 500);
    EXPECT_EQ(producer.autoContainerTimes, 1);
    EXPECT_EQ(producer.autoContainerCd, Clock::UtcNow() + 120 * TicksPerSecond);

    Wait(59);
    board->Update();
    EXPECT_EQ(producer.autoContainerTimes, 1);
    Wait(2);
    board->Update();
    EXPECT_EQ(producer.autoContainerTimes, 2);
    Wait(600);
    board->Update();
    EXPECT_EQ(producer.autoContainerTimes, 3);
    EXPECT_EQ(producer.autoContainerCd, 0);
}

TEST_F(ProducersTest, CoolDownsCanBeSkipped)
{
    auto& producer = Put(A, TestItem::Producer);
    const auto inMinutes = [](int minutes) { return Clock::UtcNow() + minutes * 60 * TicksPerSecond; };
    board->SetSelectPos(A);
    producer.products.clear();
    producer.containerCdPart = { inMinutes(10), inMinutes(40), inMinutes(70) };
    EXPECT_EQ(board->GetContainerTimePrice(producer.containerCdPart[0]), 12);
    board->SkipCd(12);
    EXPECT_EQ(user.diamond, 88);
    EXPECT_EQ(producer.containerCdPart, (std::vector { inMinutes(30), inMinutes(60) }));
    EXPECT_EQ(producer.products.size(), 3);

    board->SkipCd(500);
    EXPECT_EQ(user.diamond, 88);
    EXPECT_EQ(producer.containerCdPart.size(), 2);

    board->ReduceCd(20);
    EXPECT_EQ(producer.containerCdPart, (std::vector { inMinutes(10), inMinutes(40) }));
    user.SetFreeCDChance(1);
    EXPECT_EQ(board->GetContainerTimePrice(inMinutes(10)), 0);
    board->ReduceCd(20);
    EXPECT_EQ(producer.containerCdPart, (std::vector { inMinutes(30) }));
    EXPECT_EQ(user.FreeCDChance(), 0);

    // Nothing is left to skip: nothing is paid.
    producer.containerCdPart.clear();
    board->SkipCd(3);
    EXPECT_EQ(user.diamond, 88);
}

TEST_F(ProducersTest, SkippingRefillsAWholeAutomaticStock)
{
    auto& producer = Put(A, TestItem::Auto);
    producer.autoContainerTimes = 1;
    producer.autoContainerCd = Clock::UtcNow() + 120 * TicksPerSecond;
    board->SetSelectPos(A);
    board->SkipCd(0);
    EXPECT_EQ(user.diamond, 92);
    EXPECT_EQ(producer.autoContainerTimes, 3);
    EXPECT_EQ(producer.autoContainerCd, 0);
}

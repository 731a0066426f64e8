#include "board/BoardTest.h"

#include "economy/ContainerStoreManager.h"

#include <set>

using SavedBoardTest = BoardTest;

namespace {
std::unique_ptr<UserMergeData> SaveAndLoad(const UserMergeData& data)
{
    UserMergeData::SaveUserData(&data);
    return UserMergeData::LoadUserData();
}

UserMergeData::MergeItemPtr Item(int mergeId, int lockLevel = 0)
{
    auto item = std::make_shared<UserMergeData::MergeItem>();
    item->groupId = mergeId / 100;
    item->mergeLevel = mergeId % 100;
    item->lockLevel = lockLevel;
    return item;
}
}

TEST_F(SavedBoardTest, ComesBackAsItWas)
{
    UserMergeData data;
    const auto producer = Item(302);
    producer->products = { 400, 500 };
    producer->containerCdPart = { 638'000'000'000'000'001 };
    data.mergeItems[{ 6, 2 }] = producer;
    data.bagItems[{ 1, 8 }] = Item(403);
    data.bagLockInfos[{ 2, 0 }] = 2;
    data.rewardItems.push_back({ 6200, { 404 } });
    data.containerBag.push_back({ 3, { Item(301) }, 0 });

    const Json saved = Json::parse(RecordText(data));
    EXPECT_EQ(saved["mergeItems"]["row"], 7);
    EXPECT_EQ(saved["mergeItems"]["col"], 9);
    EXPECT_EQ(saved["mergeItems"]["values"][6 * 9 + 2]["mergeLevel"], 2);
    EXPECT_EQ(saved["mergeItems"]["values"][0]["groupId"], -1);

    const auto loaded = SaveAndLoad(data);
    EXPECT_EQ(RecordText(*loaded->mergeItems[{ 6, 2 }]), RecordText(*producer));
    EXPECT_EQ(
        loaded->mergeItems.CountIf([](const auto& item) { return item != nullptr; }), 2); // with the basket
    EXPECT_EQ((loaded->bagItems[{ 1, 8 }]->Id()), 403);
    EXPECT_EQ((loaded->bagLockInfos[{ 2, 0 }]), 2);
    EXPECT_EQ(loaded->rewardItems[0].products, (std::vector { 404 }));
    EXPECT_EQ(loaded->GetContainerBag(3)->GetItem()->Id(), 301);
}

// One may come from the cloud while the home loads.
TEST_F(SavedBoardTest, OneReadAheadGivesWayToAnother)
{
    UserMergeData data;
    data.mergeItems[{ 0, 0 }] = Item(400);
    UserMergeData::SaveUserData(&data);
    UserMergeData::ReadAhead();
    data.mergeItems[{ 0, 0 }] = Item(401);
    EXPECT_EQ((SaveAndLoad(data)->mergeItems[{ 0, 0 }]->Id()), 401);
}

TEST_F(SavedBoardTest, LosesWhatNoLongerExists)
{
    UserMergeData data;
    data.mergeItems[{ 1, 1 }] = Item(409);
    data.bagItems[{ 1, 1 }] = Item(400);
    data.mergeItems[{ 2, 2 }] = std::make_shared<UserMergeData::MergeItem>();
    data.mergeItems[{ 2, 2 }]->rewardFromId = 400; // a bubble
    data.rewardItems = { { 9900, {} }, { 1403, {} }, { 1603, {} }, { 400, {} } };
    items->mergeData.groupConfig[28] = { .maxLevel = 5 };
    const auto loaded = SaveAndLoad(data);
    EXPECT_EQ(loaded->mergeItems.CountIf([](const auto& item) { return item != nullptr; }), 0);
    EXPECT_EQ((loaded->bagItems[{ 1, 1 }]->Id()), 400);
    ASSERT_EQ(loaded->rewardItems.size(), 3);
    EXPECT_EQ(loaded->rewardItems[0].mergeId, 2803);
    EXPECT_EQ(loaded->rewardItems[1].mergeId, 403);
}

TEST_F(SavedBoardTest, BringsTheBookUpToDate)
{
    UserMergeData data;
    data.mergeItems[{ 0, 0 }] = Item(400);
    data.mergeItems[{ 0, 1 }] = Item(401, 1);
    data.mergeItems[{ 0, 2 }] = Item(402, 2);
    data.bagItems[{ 0, 0 }] = Item(403);
    data.mergedInfos[400] = 3;
    const auto loaded = SaveAndLoad(data);
    EXPECT_EQ(*loaded->mergedInfos.Find(400), 3);
    EXPECT_EQ(*loaded->mergedInfos.Find(401), 1);
    EXPECT_FALSE(loaded->mergedInfos.Contains(402));
    EXPECT_FALSE(loaded->mergedInfos.Contains(403));
}

TEST_F(SavedBoardTest, TopsUpProducersThatDontRest)
{
    UserMergeData data;
    data.mergeItems[{ 0, 0 }] = Item(300);
    data.mergeItems[{ 0, 0 }]->products = { 400, 400 };
    data.mergeItems[{ 0, 1 }] = Item(300);
    data.mergeItems[{ 0, 1 }]->containerCdPart = { 1 };
    const auto loaded = SaveAndLoad(data);
    EXPECT_EQ((loaded->mergeItems[{ 0, 0 }]->products.size()), 9);
    EXPECT_EQ((loaded->mergeItems[{ 0, 1 }]->products.size()), 0);
}

TEST_F(SavedBoardTest, OpensBagCellsThatWerePaidFor)
{
    UserMergeData data;
    items->bagConfig.lockItems[{ 3, 3 }] = { .unlockType = MergeBagConfig::UnlockType::ByCoin, .price = 9 };
    data.bagLockInfos[{ 3, 3 }] = 1;
    data.bagProgress[{ 3, 3 }] = 3;
    data.bagLockInfos[{ 3, 4 }] = 2;
    data.bagLockInfos[{ 4, 4 }] = 2;
    const auto loaded = SaveAndLoad(data);
    EXPECT_EQ((loaded->bagLockInfos[{ 3, 3 }]), 0);
    EXPECT_EQ((loaded->bagLockInfos[{ 3, 4 }]), 1);
    EXPECT_EQ((loaded->bagLockInfos[{ 4, 4 }]), 2);
}

TEST_F(SavedBoardTest, PutsBackMissingBaskets)
{
    UserMergeData data;
    for (const Position cell : BoardCells)
        data.mergeItems[cell] = Item(cell == Position { 0, 2 } ? 403 : TestItem::Coins);
    data.mergeItems[{ 0, 0 }] = Item(404, 2); // locked: it stays
    for (const Position cell : BoardCells)
        if (data.mergeItems[cell]->groupId == 20)
            data.mergeItems[cell]->products = { 400 }; // no plain items
    data.containerBag.push_back({ 3, { Item(301) }, 0 });
    const auto loaded = SaveAndLoad(data);
    EXPECT_EQ((loaded->mergeItems[{ 0, 2 }]->containerBagGroupId), 3);
    EXPECT_EQ((loaded->mergeItems[{ 0, 0 }]->Id()), 404);
    EXPECT_EQ(loaded->rewardItems[0].mergeId, 403);
}

// A save that can't be read must not be lost with the next one.
TEST_F(SavedBoardTest, KeepsWhatItCannotRead)
{
    DB::SetString("UserMergeData", "{\"mergeItems\":");
    EXPECT_ANY_THROW(UserMergeData::LoadUserData()); // this test has no start board
    EXPECT_EQ(DB::GetString("UserMergeDataUnreadable"), "{\"mergeItems\":");
}

// A remote setting can make charges so small that a roll gives nothing.
TEST_F(SavedBoardTest, ProducersThatRollNothingStayEmpty)
{
    UserMergeData::MergeItem producer = *Item(300);
    items->mergeData.containerConfig[300].products.clear();
    producer.FillContainerByPart(0);
    EXPECT_TRUE(producer.products.empty());
}

// After an update of the items, or when someone has written into the save.
TEST_F(SavedBoardTest, HoldsNothingThatNoLongerExists)
{
    UserMergeData data;
    data.mergeItems[{ 0, 0 }] = Item(TestItem::Parcel);
    data.mergeItems[{ 0, 0 }]->products = { 9900, -5 };
    data.mergeItems[{ 0, 1 }] = Item(TestItem::Producer);
    data.mergeItems[{ 0, 1 }]->refillProducts = { 409, 400 };
    data.bagItems[{ 0, 2 }] = Item(1800);
    data.containerBag.push_back({ 3, { Item(9900), Item(301) }, 0 });
    data.rewardItems = { { TestItem::Parcel, { 9900, 400 } } };
    const auto loaded = SaveAndLoad(data);
    EXPECT_EQ((loaded->mergeItems[{ 0, 0 }]->products.size()), 2) << "filled anew: it could never be emptied";
    EXPECT_EQ((loaded->mergeItems[{ 0, 1 }]->refillProducts), (std::vector { 400 }));
    EXPECT_FALSE((loaded->bagItems[{ 0, 2 }]));
    EXPECT_EQ(loaded->containerBag[0].mergeItemList.size(), 1);
    EXPECT_EQ(loaded->rewardItems[0].products, (std::vector { 400 }));
}

// A twin frees what is locked. There is none of the best of a chain, nor of an opened gift.
TEST_F(SavedBoardTest, HoldsNothingThatCanNeverComeFree)
{
    UserMergeData data;
    data.mergeItems[{ 0, 0 }] = Item(408, 1);
    data.mergeItems[{ 0, 1 }] = Item(408, 2);
    data.mergeItems[{ 0, 2 }] = Item(407, 2);
    data.mergeItems[{ 0, 3 }] = Item(TestItem::Chest, 1);
    const auto loaded = SaveAndLoad(data);
    std::vector<int> locks;
    for (int y = 0; y < 4; ++y)
        locks.push_back(loaded->mergeItems[{ 0, y }]->lockLevel);
    EXPECT_EQ(locks, (std::vector { 0, 0, 2, 1 }));
    EXPECT_TRUE((loaded->mergeItems[{ 0, 3 }]->giftLock));
}

// The game data may be older than the save: downloaded data was lost, or the save comes from another device.
TEST_F(SavedBoardTest, ItemsOfNewerContentComeBackWithIt)
{
    UserMergeData data;
    const Position here { 3, 4 }, taken { 0, 0 };
    for (const Position cell : { here, taken })
        data.mergeItems[cell] = Item(9902, 1);
    data.mergeItems[taken]->refillProducts = { 401, 400 };
    data.bagItems[here] = Item(409);
    data.bagItems[taken] = Item(3); // the first chain of all
    data.rewardItems = { { 9901, { 400 } }, { TestItem::Parcel, { 9903, 400 } } };
    data.containerBag.push_back({ 3, { Item(301), Item(9904) }, 0 });
    const auto older = SaveAndLoad(data);
    EXPECT_FALSE(older->mergeItems[here]);
    older->mergeItems[taken] = Item(400);

    const auto stillOlder = SaveAndLoad(*older);
    EXPECT_EQ(DB::GetString("UserMergeData").find("\"mergeLevel\":9,"), std::string::npos)
        << "other builds read that text as it is";
    EXPECT_EQ(stillOlder->rewardItems.size(), 1);

    items->mergeData.groupConfig[0] = items->mergeData.groupConfig[99] = { .maxLevel = 5 };
    items->mergeData.groupConfig[4].maxLevel = 9;
    const auto newer = SaveAndLoad(*stillOlder);
    EXPECT_EQ((newer->mergeItems[here]->Id()), 9902);
    EXPECT_EQ((newer->mergeItems[here]->lockLevel), 1);
    EXPECT_EQ((newer->mergeItems[taken]->Id()), 400);
    EXPECT_EQ((newer->bagItems[here]->Id()), 409);
    EXPECT_EQ((newer->bagItems[taken]->Id()), 3);
    EXPECT_EQ(newer->containerBag[0].mergeItemList.size(), 2);
    std::multiset<int> queue;
    for (const auto& reward : newer->rewardItems) {
        queue.insert(reward.mergeId);
        if (reward.mergeId == 9902)
            EXPECT_EQ(reward.products, (std::vector { 401, 400 })) << "the refill was paid for";
    }
    EXPECT_EQ(queue, (std::multiset { TestItem::Parcel, 9901, 9902, 9903 }));
    EXPECT_EQ(SaveAndLoad(*newer)->rewardItems.size(), 4) << "they come back once";
}

// Orders still ask for what only they make.
TEST_F(SavedBoardTest, ProducersStayInUseWhileTheirChainIsShorter)
{
    constexpr Position A { 0, 0 }, B { 3, 4 };
    const auto startWithTopLevel = [this](int level) {
        items->mergeData.groupConfig[3].maxLevel = level;
        board->SaveUserData();
        board->LoadUserData();
        const UserMergeData& data = *board->userMergeData;
        std::multiset<int> levels; // wherever they are
        for (const auto* grid : { &data.mergeItems, &data.bagItems })
            for (const auto& item : grid->Values())
                if (item && item->groupId == 3)
                    levels.insert(item->mergeLevel);
        for (const auto& reward : data.rewardItems)
            levels.insert(reward.mergeId - 300);
        for (const auto& producer : data.containerBag[0].mergeItemList)
            levels.insert(producer->mergeLevel);
        return levels;
    };
    Put(A, 306);
    Put(A, 305, 0, true);
    board->userMergeData->rewardItems = { { 306, {} } };
    board->userMergeData->containerBag = { { 3, { Item(306), Item(303) }, 0 } };
    EXPECT_EQ(startWithTopLevel(4), (std::multiset { 3, 4, 4, 4, 4 }));

    EXPECT_TRUE(board->AddRewardToArea());
    Put(B, 3100);
    Drag(B, A);
    EXPECT_EQ(At(B), 304) << "scissors would cut a better one, so the two change places";
    board->SetMergeItem(
        Position::UnAvailablePos, std::exchange(board->userMergeData->mergeItems[B], {}), false);
    EXPECT_EQ(startWithTopLevel(5), (std::multiset { 3, 5, 5, 5, 5 }));
    EXPECT_EQ(startWithTopLevel(6), (std::multiset { 3, 5, 6, 6, 6 }));
}

TEST_F(SavedBoardTest, WhatAGiftOrARefillHeldComesBackOnce)
{
    constexpr Position Moved { 0, 0 }, Opened { 0, 1 }, Refilled { 0, 2 };
    UserMergeData data;
    data.mergeItems[Moved] = data.mergeItems[Opened] = Item(TestItem::Parcel);
    data.mergeItems[Moved]->products = { 9901, 9902 };
    data.mergeItems[Refilled] = Item(TestItem::Producer);
    data.mergeItems[Refilled]->refillProducts = { 9903, 9903 };
    const auto older = SaveAndLoad(*SaveAndLoad(data));
    EXPECT_EQ(older->mergeItems[Moved]->products.size(), 2) << "the usual ones";
    EXPECT_TRUE(older->rewardItems.empty());
    std::swap(older->mergeItems[Moved], older->bagItems[{ 5, 5 }]);
    older->mergeItems[Opened] = nullptr;

    items->mergeData.groupConfig[99] = { .maxLevel = 5 };
    const auto newer = SaveAndLoad(*older);
    EXPECT_EQ((newer->bagItems[{ 5, 5 }]->products), (std::vector { 9901, 9902 }));
    std::vector<int> queue;
    for (const auto& reward : newer->rewardItems)
        queue.push_back(reward.mergeId);
    EXPECT_EQ(queue, (std::vector { 9903, 9903, 9901, 9902 }));
}

TEST_F(SavedBoardTest, ABadValueCostsItsOwnCell)
{
    UserMergeData data;
    for (const Position cell : BoardCells)
        data.mergeItems[cell] = Item(400);
    data.bagItems[{ 1, 1 }] = Item(401);
    data.bagLockInfos[{ 2, 2 }] = 2;
    data.mergedInfos[400] = 3;
    const Json whole = Json::parse(RecordText(data));
    const std::pair<const char*, int> cases[] { { "/mergeItems/values/5", 62 }, { "/mergeItems/row", 63 },
        { "/mergeItems/values/7/products", 62 }, { "/bagItems", 63 }, { "/bagLockInfos/values/0", 63 },
        { "/mergedInfos/values/0", 63 }, { "/rewardItems", 63 }, { "/containerBag", 63 } };
    for (const auto& [place, count] : cases) {
        Json damaged = whole;
        damaged[Json::json_pointer(place)] = "?";
        DB::SetString("UserMergeData", damaged.dump());
        const auto loaded = UserMergeData::LoadUserData();
        EXPECT_EQ(
            loaded->mergeItems.CountIf([](const auto& item) { return item && item->Id() == 400; }), count)
            << place;
        if (place != std::string_view("/bagItems"))
            EXPECT_TRUE((loaded->bagItems[{ 1, 1 }])) << place;
        EXPECT_EQ((loaded->bagLockInfos[{ 2, 2 }]), 2) << place;
    }
}

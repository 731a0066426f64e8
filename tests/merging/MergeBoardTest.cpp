/*
 * Tests the rules of MergeBoard on a bare subclass, with four small item chains as content. A test
 * fills a grid, hands it to PlainBoard, plays through touches or direct calls and reads the cells
 * back. Time is virtual: the fixture sets it, Clock::BeginFrame moves it on, and SecondUpdate lets
 * the board act on it. In the starting grids an empty cell is a null pointer, while a hole is an
 * item with lockLevel -1.
 */
#include "merging/MergeBoard.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "framework/GameDebug.h"
#include "merging/MergeDataManager.h"

#include <gtest/gtest.h>

namespace {
// An id is the chain times 100 plus the level: 400 is chain 4 at level 0, and two of them merge
// into 401.
constexpr int Producer = 300, Flour = 400, Gift = 500, Scrap = 600;

MergeData Items()
{
    MergeData data;
    for (const int group : { 3, 4, 5, 6 })
        data.groupConfig[group] = { .maxLevel = 3, .name = "Group", .resName = "item_" };
    data.containerConfig[Producer] = { .times = 4, .cd = 40, .products = { { Flour, 1 } }, .cdPart = 2 };
    data.containerConfig[Scrap]
        = { .isAuto = true, .autoTimes = 8, .autoCd = 10, .autoProducts = { { Flour, 1 } } };
    data.giftConfig[Gift]
        = { .type = MergeData::ProductType::ByCount, .lockTime = 60, .products = { { Flour, 2 } } };
    return data;
}

// A board that has nothing but the rules of all.
class PlainBoard final : public MergeBoard {
public:
    explicit PlainBoard(ItemGrid start)
        : MergeBoard(itsView, itsScreen, { 0, -330, 0 })
        , items(std::move(start))
    {
        // Both calls wait for the body, because the base is constructed before itsView, itsScreen
        // and items and gets mere references to the first two.
        Build();
        ShowMergeArea();
    }
    ItemGrid& AreaItems() const override { return items; }
    bool ContainerProduce(Position cell) override
    {
        // Room is looked for before TakeProduct, so on a full board no product is taken. True
        // means that one has come out.
        const ItemPtr producer = ChargedProducer(cell);
        if (!producer)
            return false;
        const Position free = GetNearestEmptyPos(cell);
        if (!free.IsAvailable()) {
            RefuseForSpace(cell);
            return false;
        }
        Give(cell, free, producer->TakeProduct());
        Rest(cell, *producer, *MergeDataManager::Instance()->GetContainerConfig(3, 0));
        return true;
    }

    void Drag(Position from, Position to)
    {
        OnTouchBegin(TouchAt(from));
        OnTouchMove(TouchAt(to));
        OnTouchEnd(TouchAt(to));
    }
    Touch TouchAt(Position cell) const
    {
        const Vec3 point = GameAreaOffset() + GetPos(cell);
        return { .position = { point.x, point.y } };
    }

private:
    MergeView itsView;
    MergeScreen itsScreen;
    mutable ItemGrid items;
};

BoardItemPtr Hole()
{
    auto hole = std::make_shared<BoardItem>();
    hole->lockLevel = -1;
    return hole;
}

class MergeBoardTest : public testing::Test {
protected:
    MergeBoardTest()
    {
        Clock::UseVirtualTime(638'000'000'000'000'000);
        Clock::BeginFrame(10);
        Random::Seed(7);
        GameDebug::CloseLog(true);
    }

    MergeDataManager items { Items(), {} };
};
}

TEST_F(MergeBoardTest, HasAnySizeAndShape)
{
    ItemGrid small { 6, 8 }, withHoles { 7, 9 };
    // Two of the holes touch the middle cell {3, 4}, where the producer will stand, and two are
    // opposite corners.
    for (const Position hole : { Position { 0, 0 }, { 3, 3 }, { 4, 4 }, { 6, 8 } })
        withHoles[hole] = Hole();
    for (const ItemGrid& start : { small, withHoles }) {
        SCOPED_TRACE(start.Row());
        PlainBoard board(start);
        const Position middle { 3, 4 };
        board.SetMergeItem(middle, 3, 0);

        int cells = 0;
        for (const Position cell : start.Cells()) {
            const bool isHole = start[cell] != nullptr;
            // This comes to 48 for the small grid and 63 - 4 = 59 for the other. The producer is
            // not in start, so whatever lies there is a hole.
            cells += !isHole;
            EXPECT_EQ(
                board.GetBlockByTouch(board.TouchAt(cell).position), (isHole ? Position { -1, -1 } : cell));
        }
        EXPECT_EQ(board.GetBlockByTouch(board.TouchAt({ start.Row(), 0 }).position), Position(-1, -1));

        board.ContainerProduce(middle);
        board.ContainerProduce(middle);
        const auto made
            = board.AreaItems().FindAll([](const auto& item) { return item && item->Id() == Flour; });
        ASSERT_EQ(made.size(), 2);
        board.Drag(made[0], made[1]);
        EXPECT_EQ(board.GetAreaItem(made[1])->Id(), Flour + 1);
        EXPECT_FALSE(board.GetAreaItem(made[0]));

        // It comes back as it was: empty cells take items again, and holes stay holes.
        ItemGrid saved { start.Row(), start.Col() };
        Json::parse(RecordText(board.AreaItems())).get_to(saved);
        PlainBoard loaded(saved);
        EXPECT_EQ(RecordText(loaded.AreaItems()), RecordText(board.AreaItems()));
        // Starts at 2 because the producer and the merged flour hold a cell each, which leaves 46
        // or 57 to fill.
        for (int i = 2; i < cells; ++i) {
            const Position free = loaded.GetNearestEmptyPos(middle);
            ASSERT_TRUE(loaded.HasGridDatas(free));
            loaded.AddMergeItem(free, 6, 1);
        }
        EXPECT_FALSE(loaded.HasEmptyPos());
        // The producer has given two of its four products, so it is the lack of room that stops it
        // here.
        EXPECT_FALSE(loaded.ContainerProduce(middle));
        EXPECT_EQ(loaded.GetAreaItemCount(Scrap + 1), cells - 2);
    }
}

TEST_F(MergeBoardTest, HolesTakeNoPartInTheGame)
{
    ItemGrid start { 6, 8 };
    start[{ 2, 3 }] = Hole();
    PlainBoard board(start);
    board.SetMergeItem({ 2, 2 }, 4, 0);
    // A hole can be neither end of a drag: the flour stays where it was, and the hole cannot be
    // pulled away.
    board.Drag({ 2, 2 }, { 2, 3 });
    EXPECT_EQ(board.GetAreaItem({ 2, 2 })->Id(), Flour);
    board.Drag({ 2, 3 }, { 1, 1 });
    EXPECT_FALSE(board.GetAreaItem({ 1, 1 }));

    // An automatic producer fills what lies around it.
    board.SetMergeItem({ 3, 3 }, 6, 0);
    board.SecondUpdate();
    // Of the eight neighbours of {3, 3} one has the flour and one is the hole, so six are left,
    // though autoTimes would allow eight.
    EXPECT_EQ(board.GetAreaItemCount(Flour), 1 + 6);
    EXPECT_FALSE(board.HasGridDatas({ 2, 3 }));
}

TEST_F(MergeBoardTest, WaitsGoOnWithoutPlay)
{
    PlainBoard board(ItemGrid { 6, 8 });
    board.SetMergeItem({ 2, 2 }, 3, 0);
    board.SetMergeItem({ 0, 0 }, 5, 0);
    // Runs the producer dry: times is 4, and the fifth call returns false.
    while (board.ContainerProduce({ 2, 2 })) { }
    EXPECT_EQ(board.GetAreaItemCount(Flour), 4);
    board.SetSelectPos({ 0, 0 });
    EXPECT_TRUE(board.StartUnlockGift());
    EXPECT_FALSE(board.GiftProduce({ 0, 0 }));

    // 61 is past both waits, the gift's lockTime of 60 and the producer's cd of 40.
    Clock::BeginFrame(61);
    board.SecondUpdate();
    EXPECT_EQ(board.GetAreaItem({ 2, 2 })->products.size(), 4);
    EXPECT_TRUE(board.GiftProduce({ 0, 0 }));
    EXPECT_TRUE(board.GiftProduce({ 0, 0 }));
    EXPECT_FALSE(board.GetAreaItem({ 0, 0 }));
}

#include "board/BoardTest.h"

using HintsTest = BoardTest;
using Cells = std::vector<Position>;

TEST_F(HintsTest, SuggestMergesThatNoOrderNeeds)
{
    Put({ 4, 4 }, 402);
    Put({ 1, 5 }, 402);
    Put({ 1, 6 }, 402);
    const MergeHints::CellPairs pair { { { 1, 5 }, { 1, 6 } } };
    EXPECT_EQ(board->hints.GetMergeItemPos(false), pair);
    EXPECT_TRUE(board->hints.GetMergeItemPos(true).empty());
    AddOrder(1, { 402 });
    board->OnItemCountChange();
    EXPECT_TRUE(board->hints.GetMergeItemPos(false).empty());
    Fill(402);
    EXPECT_TRUE(board->hints.GetMergeItemPos(false).empty());
}

TEST_F(HintsTest, ShowNewPlayersHowToFreeItems)
{
    Put({ 0, 0 }, 402, 1);
    Put({ 4, 4 }, 402);
    EXPECT_TRUE(board->hints.GetMergeItemPos(false).empty());
    user.mergeLevel = 5;
    EXPECT_EQ(board->hints.GetMergeItemPos(false), (MergeHints::CellPairs { { { 4, 4 }, { 0, 0 } } }));
}

TEST_F(HintsTest, PointAtProducersThatHelp)
{
    Put({ 0, 0 }, 300);
    Put({ 1, 0 }, 300);
    Put({ 2, 0 }, TestItem::Pinata);
    EXPECT_EQ(board->hints.GetContainerHelpPos(false), (Cells { { 0, 0 }, { 2, 0 } }));
    AddOrder(1, { 401 });
    EXPECT_EQ(board->hints.GetContainerHelpPos(true), (Cells { { 0, 0 } }));
    HeartManager::heartCount = 0;
    EXPECT_TRUE(board->hints.GetContainerHelpPos(false).empty());
}

TEST_F(HintsTest, PointAtGiftsAndFullResources)
{
    Put({ 0, 0 }, TestItem::Chest);
    Put({ 1, 0 }, TestItem::Parcel);
    Put({ 2, 0 }, TestItem::Chest);
    Put({ 3, 0 }, 2003);
    Put({ 4, 0 }, 2002);
    EXPECT_EQ(board->hints.GetGiftHelpPos(), (Cells { { 0, 0 }, { 1, 0 }, { 2, 0 } }));
    board->UnlockGift({ 0, 0 });
    EXPECT_EQ(board->hints.GetGiftHelpPos(), (Cells { { 1, 0 } }));
    EXPECT_EQ(board->hints.GetMaxLevelResourcePos(), (Cells { { 3, 0 } }));
}

TEST_F(HintsTest, LeadToAnItem)
{
    Put({ 0, 0 }, 301);
    Put({ 1, 0 }, 400);
    Put({ 2, 0 }, 400);
    EXPECT_EQ(board->hints.GetTipPosition(402), (Cells { { 0, 0 }, { 1, 0 }, { 2, 0 } }));
    EXPECT_TRUE(board->hints.GetTipPosition(TestItem::Bread).empty());
}

// A chain whose own producer makes its first level has no source when none is left.
TEST_F(HintsTest, ProducersThatMakeEachOtherLeadNowhere)
{
    items->mergeData.containerConfig[300].products = { { 300, 1 } };
    EXPECT_TRUE(board->hints.GetTipPosition(400).empty());
}

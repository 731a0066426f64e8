#include "board_panels/UIMergeItemInfo.h"

#include "board_panels/BoardWindowTest.h"
#include "engine/widgets/Graphic.h"

namespace {
class ItemInfoTest : public BoardWindowTest<UIMergeItemInfo> {
protected:
    void Explain(int mergeId, bool forceShow = true)
    {
        window->SetItem(mergeId / 100, mergeId % 100, forceShow, true);
    }
    // How the cells "Item1", "Item2" … look: shown in full colour, grey, as a lock, or not at all.
    std::string Looks(const std::string& cells) const
    {
        std::string looks;
        for (int i = 1; const Node* cell = Part(cells + std::to_string(i)); ++i) {
            const Image* icon = cell->FindPath("ImageIcon")->Get<Image>();
            const bool isLock = icon->GetSprite() && icon->GetSprite()->Name() == "c_lock_1";
            if (IsShown(cell->Name()))
                looks += isLock ? 'L' : icon->GetColor().a < 1 ? 'g' : '*';
        }
        return looks;
    }
};

TEST_F(ItemInfoTest, ShowsTheChainAsFarAsThePlayerKnowsIt)
{
    board->SetUserMergedInfo(4, 0, 2);
    board->SetUserMergedInfo(4, 1, 1);
    Explain(TestItem::Plain + 3);
    EXPECT_EQ(TextOf("Title"), "Group4");
    EXPECT_EQ(Looks("Item"), "*gL*LLLLL");
    Explain(TestItem::Plain + 3, false);
    EXPECT_EQ(Looks("Item"), "*gLgLLLLL");
    std::string arrows;
    for (int i = 1; i <= 9; ++i)
        arrows += Part("Item" + std::to_string(i))->FindPath("ImageArrow")->IsActive() ? '>' : '.';
    EXPECT_EQ(arrows, ">>>.>>>..");
}

TEST_F(ItemInfoTest, TellsWhatAnItemGivesAndWhatGivesIt)
{
    board->SetUserMergedInfo(5, 0, 2);
    board->SetUserMergedInfo(3, 1, 1);
    Explain(TestItem::Producer);
    EXPECT_EQ(Looks("Contain"), "g*");
    EXPECT_FALSE(IsShown("FromListView"));
    // Producers 300 to 306, of which one is known, and the first one of the chests.
    Explain(TestItem::Plain);
    EXPECT_FALSE(IsShown("ContainsListView"));
    EXPECT_EQ(Looks("From"), "g*LLLLLL");
    Explain(TestItem::Chest);
    EXPECT_EQ(Looks("Contain"), "g");
    EXPECT_FALSE(IsShown("FromListView"));
}

TEST_F(ItemInfoTest, StepsIntoOtherItemsAndBack)
{
    Explain(TestItem::Plain);
    EXPECT_FALSE(IsShown("ButtonBack"));
    Click("From1/ButtonInfo");
    EXPECT_EQ(TextOf("Title"), "Group3");
    Click("Contain2/ButtonInfo");
    EXPECT_EQ(TextOf("Title"), "Group5");
    Click("ButtonBack");
    EXPECT_EQ(TextOf("Title"), "Group3");
    Click("ButtonBack");
    EXPECT_EQ(TextOf("Title"), "Group4");
    EXPECT_FALSE(IsShown("ButtonBack"));
}
}

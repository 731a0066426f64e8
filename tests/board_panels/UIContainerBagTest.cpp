#include "board_panels/UIContainerBag.h"

#include "engine/widgets/Graphic.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

namespace {
constexpr int Basket = 54, Bakery = 3;
constexpr Position Cell { 3, 3 };

class UIContainerBagTest : public GameTest {
protected:
    static UserMergeData::ContainerBag& PutBasket()
    {
        MergeLogic& board = *MergeLogic::Instance();
        const auto basket = std::make_shared<UserMergeData::MergeItem>();
        basket->groupId = Basket;
        basket->containerBagGroupId = Bakery;
        board.SetMergeItem(Cell, basket, false);
        return board.userMergeData->containerBag.emplace_back(
            UserMergeData::ContainerBag { .bagGroupId = Bakery });
    }
};
}

TEST_F(UIContainerBagTest, ProducersAreChosenAndTakenOut)
{
    Start();
    EnterBoard();
    MergeLogic& board = *MergeLogic::Instance();
    for (const Position cell : BoardCells)
        board.RemoveAreaItem(cell);
    auto& bag = PutBasket();
    for (const int level : { 4, 3, 2 }) {
        const auto producer = std::make_shared<UserMergeData::MergeItem>();
        producer->groupId = Bakery;
        producer->mergeLevel = level;
        bag.mergeItemList.push_back(producer);
    }

    UIContainerBag::PopWindow(bag);
    Play(1);
    const Node* cells = Scene::Find("UIContainerBag(Clone)")->FindDeep("Cells");
    // Those that are seen; the template is the first child.
    const auto shown = [cells] {
        std::vector<const Node*> found;
        for (const auto& cell : cells->Children())
            if (cell->IsActive())
                found.push_back(cell.get());
        return found;
    };
    const auto click = [&](std::size_t cell, const char* button) {
        shown().at(cell)->FindDeep(button)->Get<Button>()->Click();
        Play(1);
    };
    ASSERT_EQ(shown().size(), 3u);
    click(2, "ContainerIcon");
    EXPECT_EQ(bag.curSelectIndex, 2);
    EXPECT_EQ(shown()[2]->Get<Image>()->GetSprite()->Name(), "c_board_green");
    click(0, "OutBtn");
    EXPECT_EQ(shown().size(), 2u);
    EXPECT_EQ(board.GetItemPosByGroup(Bakery, false).size(), 1u);
}

TEST_F(UIContainerBagTest, TheItemBarOpensItOnlyForABasket)
{
    Start();
    EnterBoard();
    LocalUser::Current().SetFinishMainChapter(true); // there are more buttons then
    PutBasket();
    const Node* opener = Scene::Find("ButtonOpenBagUISub");
    for (const auto& [cell, isShown] : { std::pair(Cell, true), std::pair(Position { 2, 3 }, false) }) {
        MergeLogic::Instance()->SetSelectPos(cell);
        Play(0.5);
        EXPECT_EQ(opener->IsActiveInHierarchy(), isShown);
    }
}

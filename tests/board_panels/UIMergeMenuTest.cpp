#include "board_panels/UIMergeMenu.h"

#include "board/MergeTaskManager.h"
#include "board_panels/UIMergeItemBar.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/MessageCenter.h"
#include "merging/MergeDataManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "ui/StateUI.h"

namespace {
constexpr int Producer = 302, Pretzel = 404, TopOfBread = 409, Refill = 3201;

class UIMergeMenuTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterBoard();
        LocalUser::Current().mergeLevel = 10; // has a bag
        MessageCenter::SendMessage(MessageName::ON_LEVEL_CHANGE);
        board = MergeLogic::Instance();
        menu = CurrentUI().Get<UIMergeMenu>().Transform();
        for (const Position cell : BoardCells)
            board->RemoveAreaItem(cell);
        MergeTaskManager::Instance()->currentTasks.clear();
    }
    void Put(Position cell, int mergeId, bool inBag = false)
    {
        board->SetMergeItem(cell, mergeId / 100, mergeId % 100, inBag);
    }
    // What the bag says within the next minute; "" for nothing.
    std::string BagSays()
    {
        const Node* bubble = menu->FindDeep("BagTip");
        PlayUntil(10, [bubble] { return !bubble->IsActive(); });
        if (!PlayUntil(10, [bubble] { return bubble->IsActive(); }))
            return {};
        return menu->FindDeep("BagTipItem")->Get<Image>()->GetSprite()->Name();
    }
    static std::string IconOf(int mergeId) { return MergeDataManager::Instance()->GetItemIcon(mergeId); }

    MergeLogic* board = nullptr;
    Node* menu = nullptr;
};

TEST_F(UIMergeMenuTest, BubblesReachOverTheItemBar)
{
    EXPECT_GT(menu->SiblingIndex(), CurrentUI().Get<UIMergeItemBar>().Transform()->SiblingIndex());
}

TEST_F(UIMergeMenuTest, TheBagSaysWhatItHasForTheBoard)
{
    Put({ 6, 8 }, TopOfBread);
    Put({ 6, 8 }, TopOfBread, true);
    EXPECT_EQ(BagSays(), "");
    Put({ 0, 0 }, Pretzel);
    Put({ 0, 0 }, Pretzel, true);
    Put({ 1, 0 }, Refill, true);
    EXPECT_EQ(BagSays(), IconOf(Pretzel));

    // An order needs it.
    const auto order = std::make_shared<MergeTask::TaskItem>();
    order->collects.push_back({ Pretzel, 1 });
    MergeTaskManager::Instance()->currentTasks.push_back(order);
    EXPECT_EQ(BagSays(), "");

    // An empty producer could do with a refill.
    Put({ 3, 3 }, Producer);
    const auto producer = board->GetAreaItem({ 3, 3 });
    producer->products.clear();
    producer->containerCdPart = { Clock::UtcNow() + TicksPerDay };
    EXPECT_EQ(BagSays(), IconOf(Refill));
}

TEST_F(UIMergeMenuTest, TheOpenBagLeadsBackToTheBoard)
{
    const auto tap = [this](const char* button) {
        menu->FindDeep(button)->Get<Button>()->Click();
        Play(1.5);
    };
    EXPECT_TRUE(menu->FindDeep("BagProgress")->Get<Text>()->Value().starts_with("0/"));
    tap("ButtonMenuBag");
    EXPECT_TRUE(board->IsBagOpen());
    EXPECT_TRUE(menu->FindDeep("ButtonContainerStore")->IsActive());
    EXPECT_FALSE(menu->FindDeep("ButtonShop")->IsActive());
    tap("ButtonBack");
    EXPECT_FALSE(board->IsBagOpen());
    EXPECT_TRUE(board->IsPlaying());
    EXPECT_TRUE(menu->FindDeep("ButtonShop")->IsActive());
    tap("ButtonBack");
    EXPECT_FALSE(board->IsPlaying());
    EXPECT_TRUE(HudManager::IsShowOver());
}

TEST_F(UIMergeMenuTest, TheBagTellsWhatIsInItAndWhereItLeads)
{
    const auto says = [this](const char* part) { return menu->FindDeep(part)->IsActive(); };
    const auto fill = [this] {
        Play(0.1);
        return menu->FindDeep("BagProgress")->Get<Text>()->Value();
    };
    Play(1);
    EXPECT_TRUE(says("ToHome"));
    board->OpenMergeBag();
    Play(1);
    EXPECT_FALSE(says("ToHome"));
    EXPECT_TRUE(says("ToBoard"));

    EXPECT_EQ(fill(), "0/4");
    Put({ 0, 0 }, Pretzel, true);
    EXPECT_EQ(fill(), "1/4");
    LocalUser::Current().coins = 1000;
    board->UnlockBag({ 4, 0 });
    EXPECT_EQ(fill(), "1/5");
}
}

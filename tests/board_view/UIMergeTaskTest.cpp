#include "board_view/UIMergeTask.h"

#include "board/MergeTaskManager.h"
#include "board_panels/UIMergeItemBar.h"
#include "board_view/merge_task/UISubTaskCar.h"
#include "economy/SubTaskManager.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/HitTest.h"
#include "engine/widgets/ScrollView.h"
#include "playthrough/Monkey.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/gifts/UIEnergyGift.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/purchases/PurchaseOrder.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <initializer_list>

using RewardType = MergeReward::RewardType;

namespace {
constexpr int Wheat = 400, Flour = 401, Pretzel = 404;

// The strip above an empty board, with orders of the test's own.
class UIMergeTaskTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterBoard();
        board = MergeLogic::Instance();
        strip = &CurrentUI().Get<UIMergeTask>();
        for (const Position cell : BoardCells)
            board->RemoveAreaItem(cell);
        for (const TaskItemPtr& order : std::vector(Orders()))
            Retire(order->id);
        board->RefreshArea();
        Play(1);
        ASSERT_TRUE(Cards().empty());
    }

    static std::vector<TaskItemPtr>& Orders() { return MergeTaskManager::Instance()->currentTasks; }

    TaskItemPtr AddOrder(int id, const std::vector<int>& wanted, std::vector<MergeReward> rewards = {})
    {
        const auto order = std::make_shared<MergeTask::TaskItem>();
        order->id = id;
        order->type = MergeTask::TaskType::Main;
        for (const int mergeId : wanted)
            order->collects.push_back({ mergeId, 1 });
        order->rewards = rewards.empty() ? std::vector { Reward(RewardType::Star, 3) } : std::move(rewards);
        Orders().push_back(order);
        strip->OnTaskAdd(order);
        return order;
    }
    static MergeReward Reward(RewardType type, int count)
    {
        MergeReward reward;
        reward.type = type;
        reward.count = count;
        return reward;
    }
    // As the hub does it.
    void Retire(int id)
    {
        std::erase_if(Orders(), [id](const TaskItemPtr& order) { return order->id == id; });
        strip->OnTaskRemoveRefreshTask(id);
    }
    void Put(std::initializer_list<int> items)
    {
        for (const int mergeId : items)
            board->SetMergeItem(board->GetEmptyAreaPos(), mergeId / 100, mergeId % 100);
        board->RefreshArea();
    }

    // What the player sees, from left to right.
    std::vector<Node*> Cards() const
    {
        std::vector<Node*> cards;
        for (const auto& slot : strip->Transform()->FindDeep("Content")->Children())
            if (slot->IsActive() && slot->Name().starts_with("TaskItem"))
                cards.push_back(slot.get());
        std::ranges::sort(cards, {}, [](const Node* card) { return card->Position().x; });
        return cards;
    }
    std::vector<std::string> Rewards() const
    {
        std::vector<std::string> texts;
        for (const Node* card : Cards())
            texts.push_back(card->FindDeep("RewardItem1")->FindDeep("TextCount")->Get<Text>()->Value());
        return texts;
    }
    ScrollView& Row() const { return *strip->Transform()->GetInChildren<ScrollView>(); }
    // With orders that nobody can serve, the truck and a button.
    void FillRow()
    {
        for (int id = 1; id <= 5; ++id)
            AddOrder(id, { Pretzel });
        LocalUser::Current().mergeLevel = 20;
        LocalUser::Current().SetFinishMainChapter(true);
        MergeTaskManager::Instance()->TryStartSubTasks();
        const auto order = std::make_shared<MergeTask::TaskItem>();
        order->collects.push_back({ Pretzel, 1 });
        SubTaskManager::Instance()->subTaskData = { .taskItem = order, .PlayedEnter = true };
        strip->RefreshCar();
        strip->RefreshCarBoard();
        strip->BuildButton()->SetActive(true);
    }
    static bool CanServe(const Node* card) { return card->FindDeep("ButtonCollect")->IsActive(); }
    static void Serve(const Node* card) { card->FindDeep("ButtonCollect")->Get<Button>()->Click(); }
    static int Ticks(const Node* card)
    {
        int ticks = 0;
        card->VisitTree(false, [&ticks](const Node& node) {
            ticks += node.Name() == "FinishIcon";
            return true;
        });
        return ticks;
    }

    MergeLogic* board = nullptr;
    UIMergeTask* strip = nullptr;
};

TEST_F(UIMergeTaskTest, SomeChainsHaveANeighbourWhoAsksForThem)
{
    constexpr int PaperBall = 1900, CakeCrumbs = 2600;
    const std::vector<std::pair<std::vector<int>, std::string>> cases { { { Wheat }, "npc_3" },
        { { PaperBall, Wheat }, "npc_item_CatThings" }, { { Wheat, CakeCrumbs }, "npc_item_Clues" } };
    for (const auto& [wanted, portrait] : cases) {
        AddOrder(10003, wanted);
        Play(1);
        EXPECT_EQ(Cards().at(0)->FindDeep("Npc")->Get<Image>()->GetSprite()->Name(), portrait);
        Retire(10003);
        Play(1);
    }
}

TEST_F(UIMergeTaskTest, OrdersStandByHowMuchOfThemIsThere)
{
    AddOrder(1, { Pretzel }, { Reward(RewardType::Star, 1) });
    AddOrder(2, { Wheat, Pretzel }, { Reward(RewardType::Star, 2) });
    AddOrder(3, { Flour }, { Reward(RewardType::Star, 3) });
    Put({ Wheat, Flour });
    Play(1);
    EXPECT_EQ(Rewards(), (std::vector<std::string> { "+3", "+2", "+1" }));
    EXPECT_TRUE(CanServe(Cards()[0]));
    EXPECT_FALSE(CanServe(Cards()[1]));
}

TEST_F(UIMergeTaskTest, FewOrdersStandInTheMiddle)
{
    AddOrder(1, { Pretzel });
    AddOrder(2, { Pretzel });
    Play(1);
    EXPECT_NEAR(Cards()[0]->Position().x + Cards()[1]->Position().x, 0, 0.1f);
}

TEST_F(UIMergeTaskTest, AnItemWantedTwiceMustBeThereTwice)
{
    AddOrder(1, { Wheat, Wheat });
    Put({ Wheat });
    Play(1);
    EXPECT_EQ(Ticks(Cards()[0]), 1);
    EXPECT_FALSE(CanServe(Cards()[0]));
    Put({ Wheat });
    Play(1);
    EXPECT_EQ(Ticks(Cards()[0]), 2);
    EXPECT_TRUE(CanServe(Cards()[0]));
}

TEST_F(UIMergeTaskTest, AnOrderForMoreThanACardHoldsIsServedWhenAllIsThere)
{
    AddOrder(1, { Wheat, Wheat, Wheat, Wheat, Wheat });
    Put({ Wheat, Wheat, Wheat, Wheat });
    Play(1);
    EXPECT_EQ(Ticks(Cards()[0]), 2); // and the missing one
    EXPECT_FALSE(CanServe(Cards()[0]));
    Put({ Wheat });
    Play(1);
    Serve(Cards()[0]);
    Play(5);
    EXPECT_TRUE(Cards().empty());
    EXPECT_EQ(board->GetAreaItemCount(Wheat), 0);
}

TEST_F(UIMergeTaskTest, AServedOrderPaysAndLeavesBeforeTheNextIsServed)
{
    AddOrder(1, { Wheat });
    AddOrder(2, { Flour });
    AddOrder(3, { Pretzel });
    Put({ Wheat, Flour, Pretzel });
    Play(1);
    const int stars = LocalUser::Current().star;
    const std::vector<Node*> cards = Cards();
    Serve(cards[0]);
    for (const Node* next : { cards[1], cards[2] }) {
        Play(0.35); // two taps on a window need that much
        Serve(next);
    }
    EXPECT_EQ(LocalUser::Current().star, stars + 3);
    Play(6); // no tap is forgotten
    EXPECT_TRUE(Cards().empty());
    EXPECT_EQ(LocalUser::Current().star, stars + 9);
    EXPECT_EQ(board->GetEmptyAreaCount(), Position::ColumnCount * Position::RowCount);
}

TEST_F(UIMergeTaskTest, AnOrderThatRetiresDuringAHandInLeavesNoCard)
{
    AddOrder(1, { Wheat });
    AddOrder(2, { Pretzel });
    Put({ Wheat });
    Play(1);
    Serve(Cards()[0]);
    Play(0.3);
    Retire(2);
    Play(3);
    EXPECT_TRUE(Cards().empty());
}

TEST_F(UIMergeTaskTest, AnOrderMayComeBackWhileItsCardIsStillPaying)
{
    AddOrder(1, { Wheat });
    Put({ Wheat });
    Play(1);
    Serve(Cards()[0]);
    AddOrder(1, { Pretzel }, { Reward(RewardType::Star, 8) });
    Play(3);
    EXPECT_EQ(Rewards(), std::vector<std::string> { "+8" });
}

TEST_F(UIMergeTaskTest, LargeRewardsStayOnTheCard)
{
    AddOrder(1, { Wheat }, { Reward(RewardType::Star, 100'000), Reward(RewardType::Coin, 100'000) });
    Play(1);
    const auto edge = [](const Node& node) {
        return node.LocalToWorld({ node.LocalRect().Max().x, 0, 0 }).x;
    };
    const Ref<Node> card = Cards()[0]->FindDeep("Body");
    EXPECT_LT(edge(*card->FindDeep("RewardItem2")), edge(*card));
}

TEST_F(UIMergeTaskTest, OddRewardsDoNotStopTheNextOrder)
{
    AddOrder(1, { Wheat }, { Reward(RewardType::RacePoint, 5) });
    AddOrder(2, { Flour },
        { Reward(RewardType::Coin, 5), Reward(RewardType::Diamond, 1), Reward(RewardType::Star, 1) });
    Put({ Wheat, Flour });
    for (int left = 2; left > 0; --left) {
        Play(3);
        ASSERT_EQ(Cards().size(), left);
        Serve(Cards()[0]);
    }
    Play(3);
    EXPECT_TRUE(Cards().empty());
}

TEST_F(UIMergeTaskTest, LeavingTheBoardDuringAHandInEndsItProperly)
{
    AddOrder(1, { Wheat });
    AddOrder(2, { Flour });
    Put({ Wheat, Flour });
    for (const double seconds : { 0.1, 0.8 }) {
        Play(1);
        Serve(Cards()[0]);
        Play(seconds);
        board->HideMergeArea(true);
        Play(3);
        EXPECT_FALSE(UIMergeTask::Processing());
        board->ShowMergeArea();
        Play(1);
        EXPECT_EQ(Cards().size(), Orders().size());
    }
    EXPECT_TRUE(Cards().empty());
}

TEST_F(UIMergeTaskTest, TheGiftButtonOffersBasketsFirst)
{
    const auto queue = [this] {
        std::vector<int> ids;
        for (const auto& item : board->GetRewardItems())
            ids.push_back(item.mergeId);
        return ids;
    };
    constexpr int Basket = 5400;
    board->GetRewardItems().clear();
    strip->RefreshGiftBtn();
    EXPECT_FALSE(strip->GiftButton()->IsActive());
    for (const int mergeId : { Wheat, Basket, Flour, Basket })
        board->GetRewardItems().emplace_back().mergeId = mergeId;
    strip->RefreshGiftBtn();
    EXPECT_TRUE(strip->GiftButton()->IsActive());
    EXPECT_EQ(queue(), (std::vector { Basket, Basket, Wheat, Flour }));

    strip->GiftButton()->Get<Button>()->Click();
    Play(2);
    EXPECT_EQ(queue().size(), 3u);
    EXPECT_EQ(board->GetItemPosByGroup(Basket / 100, false).size(), 1u);
}

TEST_F(UIMergeTaskTest, AFingerLeavesWithTheButtonThatItPointsAt)
{
    const auto isPointing = [] {
        const Node* finger = Scene::Find("FingerClick(Clone)");
        return finger && finger->IsActiveInHierarchy();
    };
    LocalUser::Current().mergeLevel = 3;
    board->GetRewardItems().emplace_back().mergeId = Wheat;
    strip->RefreshGiftBtn();
    ASSERT_TRUE(PlayUntil(3, isPointing));
    AddOrder(1, { Flour });
    Play(0.1);
    EXPECT_FALSE(isPointing());
}

TEST_F(UIMergeTaskTest, TheTruckLoadsTwoRowsOfItems)
{
    Node* truck = strip->Transform()->FindDeep("SubTaskCarPrefab");
    const auto rowOf = [&](int row) {
        int shown = 0;
        const Node* line = truck->FindDeep("Line_" + std::to_string(row));
        for (const auto& slot : line->Children())
            shown += line->IsActive() && slot->IsActive();
        return shown;
    };
    LocalUser::Current().mergeLevel = 20;
    LocalUser::Current().SetFinishMainChapter(true);
    MergeTaskManager::Instance()->TryStartSubTasks();
    ASSERT_TRUE(SubTaskManager::Instance());
    const std::pair<int, int> rows[] { { 1, 0 }, { 2, 0 }, { 3, 0 }, { 2, 2 }, { 3, 2 }, { 3, 3 } };
    for (const auto& [upper, lower] : rows) {
        auto order = std::make_shared<MergeTask::TaskItem>();
        order->type = MergeTask::TaskType::Sub;
        for (int i = 0; i < upper + lower; ++i)
            order->collects.push_back({ Wheat + i, 1 });
        SubTaskManager::Instance()->subTaskData
            = { .taskItem = order, .finishedCount = 0, .PlayedEnter = true };
        strip->RefreshCar();
        EXPECT_EQ(rowOf(1), upper);
        EXPECT_EQ(rowOf(2), lower);
    }
}

TEST_F(UIMergeTaskTest, ALoadedTruckDrivesOffFromWhereItStood)
{
    LocalUser::Current().mergeLevel = 20;
    LocalUser::Current().SetFinishMainChapter(true);
    AddOrder(1, { Pretzel });
    Put({ Wheat });
    MergeTaskManager::Instance()->TryStartSubTasks();
    SubTaskManager& feed = *SubTaskManager::Instance();
    const auto order = std::make_shared<MergeTask::TaskItem>(
        MergeTask::TaskItem { .rewards = { Reward(RewardType::Coin, 1) }, .type = MergeTask::TaskType::Sub });
    order->collects.push_back({ Wheat, 1 });
    feed.subTaskData = { .taskItem = order, .finishedCount = 1, .PlayedEnter = true };
    Orders().push_back(order);
    strip->RefreshCar();
    strip->RefreshCarBoard();
    Play(1);

    const Node* truck = strip->Transform()->FindDeep("SubTaskCarPrefab");
    const Node* tick = truck->FindDeep("CheckMark");
    const auto standsInFront = [&] { return truck->Parent()->SiblingIndex() < Cards()[0]->SiblingIndex(); };
    truck->FindDeep("ButtonCollect")->Get<Button>()->Click();
    ASSERT_FALSE(feed.HasTask());
    EXPECT_TRUE(PlayUntil(5, [&] { return !truck->IsActive() || !standsInFront() || !tick->IsActive(); }));
    EXPECT_FALSE(truck->IsActive());
    Play(0.1);
    EXPECT_FALSE(standsInFront());
}

TEST_F(UIMergeTaskTest, TheCardBesideTheTruckSaysWhatItMeans)
{
    LocalUser::Current().mergeLevel = 20;
    LocalUser::Current().SetFinishMainChapter(true);
    MergeTaskManager::Instance()->TryStartSubTasks();
    const auto order = std::make_shared<MergeTask::TaskItem>();
    order->collects.push_back({ Wheat, 1 });
    SubTaskManager::Instance()->subTaskData = { .taskItem = order, .PlayedEnter = true };
    strip->RefreshCar();
    strip->RefreshCarBoard();
    const auto explain = [&] {
        strip->Transform()->FindDeep("Pay")->Get<Button>()->Click();
        Play(0.5);
        return IsShown("UIGameTips") ? Scene::Find("TextTips")->Get<Text>()->Value() : "";
    };
    const std::string pay = explain();
    SubTaskManager::Instance()->SkipTask();
    Play(5);
    const std::string next = explain();
    EXPECT_NE(pay, "");
    EXPECT_NE(next, "");
    EXPECT_NE(pay, next);
}

TEST_F(UIMergeTaskTest, ATruckThatFindsNothingToLoadIsNotAnnounced)
{
    FillRow();
    const Node* card = strip->Transform()->FindDeep("SubTaskBoard");
    SubTaskManager::Instance()->SkipTask();
    Play(5);
    EXPECT_TRUE(card->IsActive());
    Clock::Shift(TicksPerDay / 24);
    Play(1);
    ASSERT_FALSE(SubTaskManager::Instance()->HasTask());
    EXPECT_FALSE(card->IsActive());
}

TEST_F(UIMergeTaskTest, ItemsFromTheBagServeAnOrder)
{
    AddOrder(1, { Wheat, Wheat });
    AddOrder(2, { Flour });
    for (const Position cell : { Position { 0, 0 }, Position { 1, 0 } })
        board->SetMergeItem(cell, Wheat / 100, Wheat % 100, true);
    board->SetMergeItem({ 2, 0 }, Flour / 100, Flour % 100, true);
    const int stars = LocalUser::Current().star;
    for (int left = 2; left > 0; --left) {
        Play(1);
        ASSERT_EQ(Cards().size(), left);
        Serve(Cards()[0]);
        Play(2);
        EXPECT_FALSE(UIMergeTask::Processing());
    }
    EXPECT_TRUE(Cards().empty());
    EXPECT_EQ(LocalUser::Current().star, stars + 6);
    EXPECT_EQ(board->GetBagItemCount(), 0);
}

TEST_F(UIMergeTaskTest, AnOrderThatBecomesCompleteCanBeServedAtOnce)
{
    for (int id = 1; id <= 3; ++id)
        AddOrder(id, { Pretzel });
    AddOrder(4, { Wheat });
    Play(1);
    Node* card = Cards().back();
    Put({ Wheat });
    EXPECT_TRUE(PlayUntil(0.2, [&] { return CanServe(card); }));
    for (int i = 0; i < 5; ++i) {
        const Node* button = card->FindDeep("ButtonCollect");
        const Vec2 place = GlobalVars::cameraUI->WorldToScreen(button->Position()).XY();
        const Graphic* touched = TouchedGraphic(place);
        ASSERT_TRUE(touched);
        const Node* top = &touched->GetNode();
        while (top && top != button)
            top = top->Parent();
        EXPECT_TRUE(top) << touched->GetNode().Path() << " is above it after " << i;
        Play(0.05);
    }
}

// Buttons and the truck before it may fill the strip.
TEST_F(UIMergeTaskTest, OrdersThatCanBeHandedInAreSeenWholeOneAfterTheOther)
{
    FillRow();
    AddOrder(6, { Wheat });
    AddOrder(7, { Flour, Flour, Flour }); // a wide card
    Play(1);
    Put({ Wheat, Wheat, Flour, Flour, Flour });
    for (const bool bringsAnother : { true, false, false }) {
        Play(3);
        const Node* card = Cards().front();
        const Node& window = Row().GetNode();
        const auto edge = [&](float x) { return window.WorldToLocal(card->LocalToWorld({ x, 0, 0 })).x; };
        ASSERT_TRUE(CanServe(card));
        EXPECT_GE(edge(card->LocalRect().Min().x), window.LocalRect().Min().x);
        EXPECT_LE(edge(card->LocalRect().Max().x), window.LocalRect().Max().x + 1);
        Serve(card);
        if (bringsAnother)
            AddOrder(8, { Wheat }); // complete as soon as it comes
    }
}

TEST_F(UIMergeTaskTest, TheRowStandsStillWhileAnOrderIsServed)
{
    FillRow();
    AddOrder(6, { Wheat });
    Row().SetNormalizedPosition({ 1, 0 });
    Put({ Wheat });
    Play(0.15);
    const float place = Row().ContentRect().x;
    Serve(Cards().front()); // it is on its way
    Play(0.5);
    EXPECT_EQ(Row().ContentRect().x, place);

    Play(3);
    for (const int id : { 7, 8, 9 })
        AddOrder(id, { Wheat });
    Play(1);
    Put({ Wheat, Wheat, Wheat });
    Play(2);
    Row().MoveIntoSight(*Cards()[4]); // no other ready one is seen whole
    const float later = Row().ContentRect().x;
    const Node* next = Cards()[1];
    Serve(Cards()[2]);
    Play(0.4);
    Serve(next); // waits for its turn
    EXPECT_TRUE(PlayUntil(5, [next] { return !CanServe(next); }));
    EXPECT_EQ(Row().ContentRect().x, later);
}

TEST_F(UIMergeTaskTest, QuickTapsTooManyOnPresentsHitNothingElse)
{
    FillRow();
    MergeReward::Item(Flour).Accept("Test");
    strip->RefreshGiftBtn();
    Play(1);
    const Vec2 place = Monkey::OnScreen(strip->GiftButton()->Position());
    const auto tap = [&] {
        Input::FingerDown(0, place);
        Play(0.05);
        Input::FingerUp(0, place);
        Play(0.3);
    };
    for (int i = 0; i < 3; ++i)
        tap();
    EXPECT_FALSE(strip->GiftButton()->IsActive());
    EXPECT_FALSE(CurrentUI().CurrentPop());
    Play(0.5);
    tap();
    EXPECT_TRUE(CurrentUI().CurrentPop()) << "he means what is there now";
}

// They stand at its start.
TEST_F(UIMergeTaskTest, TheRowGoesToTheReadyOrderAfterTheLastPresent)
{
    FillRow();
    AddOrder(6, { Wheat, Wheat, Wheat });
    Put({ Wheat, Wheat, Wheat });
    board->HideMergeArea(true);
    Play(1);
    for (const int present : { Flour, Flour })
        MergeReward::Item(present).Accept("Test");
    board->ShowMergeArea();
    const auto isSeen = [this](const Node* part) { return std::abs(Row().WayIntoSight(*part).x) < 1; };
    for (int left = 2; left > 0; --left) {
        Play(1);
        EXPECT_TRUE(isSeen(strip->GiftButton()));
        EXPECT_FALSE(isSeen(Cards().front()));
        strip->GiftButton()->Get<Button>()->Click();
    }
    for (float place = Cards().front()->Position().x, seconds = 0; seconds < 3; seconds += 0.1f) {
        Play(0.1);
        const float before = std::exchange(place, Cards().front()->Position().x);
        ASSERT_LE(place, before + 0.01f) << "it jerks when the button goes";
    }
    EXPECT_FALSE(strip->GiftButton()->IsActive());
    EXPECT_TRUE(isSeen(Cards().front()));
}

// The board may be full, and a basket may wait for a new producer.
TEST_F(UIMergeTaskTest, PresentsThatCanNotBeTakenLeaveAReadyOrderInSight)
{
    constexpr int Basket = 5400;
    FillRow();
    AddOrder(6, { Wheat, Wheat, Wheat });
    Put({ Wheat, Wheat, Wheat });
    const auto expectInSight = [this](int present) {
        board->HideMergeArea(true);
        Play(1);
        board->GetRewardItems() = { { present, {} } };
        board->ShowMergeArea();
        Play(2);
        EXPECT_NEAR(Row().WayIntoSight(*Cards().front()).x, 0, 1) << present;
    };
    expectInSight(Basket);
    while (board->GetEmptyAreaPos().IsAvailable())
        Put({ Flour });
    expectInSight(Flour);

    strip->MoveScroll(0); // he wants to take it nevertheless
    strip->GiftButton()->Get<Button>()->Click();
    Play(1);
    EXPECT_EQ(Row().WayIntoSight(*strip->GiftButton()).x, 0);

    board->RemoveAreaItem({ 6, 8 }); // there is room for one of two
    board->GetRewardItems().push_back({ Flour, {} });
    strip->GiftButton()->Get<Button>()->Click();
    Play(1);
    EXPECT_EQ(Row().WayIntoSight(*strip->GiftButton()).x, 0) << "the next tap is for the other one";
    Play(3);
    EXPECT_NEAR(Row().WayIntoSight(*Cards().front()).x, 0, 1);
}

TEST_F(UIMergeTaskTest, WhoServesALaterOrderStaysThere)
{
    FillRow();
    for (const int id : { 6, 7, 8, 9 })
        AddOrder(id, { Wheat });
    Play(1);
    Put({ Wheat, Wheat, Wheat, Wheat, Wheat });
    Play(2);
    Row().MoveIntoSight(*Cards()[2]);
    const float place = Row().ContentRect().x;
    ASSERT_NE(Row().WayIntoSight(*Cards()[0]).x, 0);
    Serve(Cards()[2]);
    AddOrder(10, { Wheat }); // complete as soon as it comes
    Play(3);
    EXPECT_EQ(Cards().size(), 9);
    EXPECT_EQ(Row().ContentRect().x, place);
    AddOrder(11, { Flour });
    Play(1);
    Put({ Flour });
    Play(2);
    EXPECT_NEAR(Row().WayIntoSight(*Cards().front()).x, 0, 1) << "he has completed another one";
}

TEST_F(UIMergeTaskTest, WhoHandsInTheLastReadyOrderSeesThatHeCanBuild)
{
    FillRow();
    strip->BuildButton()->SetActive(false);
    for (const int id : { 6, 7 })
        AddOrder(id, { Wheat, Wheat, Wheat });
    Row().SetNormalizedPosition({ 1, 0 }); // he looks at the last orders
    Put({ Wheat, Wheat, Wheat, Wheat, Wheat, Wheat });
    Play(2);
    LocalUser::Current().AddStar(100, "Test", true);
    for (int order = 0; order < 2; ++order) {
        Serve(Cards().front());
        Play(3);
    }
    ASSERT_TRUE(strip->BuildButton()->IsActive());
    EXPECT_EQ(Row().WayIntoSight(*strip->BuildButton()).x, 0);
}

TEST_F(UIMergeTaskTest, TheTruckLeavesWhoLooksAtTheLastOrdersInPeace)
{
    FillRow();
    strip->MoveScroll(1);
    Play(1);
    const float place = Cards().back()->Position().x;
    auto& data = SubTaskManager::Instance()->subTaskData;
    for (const TaskItemPtr& order : { std::make_shared<MergeTask::TaskItem>(), data.taskItem }) {
        data.taskItem = order;
        strip->RefreshCar();
        strip->RefreshCarBoard();
        Play(1);
        EXPECT_NEAR(Cards().back()->Position().x, place, 0.01f) << order->collects.size();
    }
}

// It may point at a button before the cards.
TEST_F(UIMergeTaskTest, TheRowStandsStillDuringALesson)
{
    constexpr int Baskets = 12, Basket = 5400;
    FillRow();
    AddOrder(6, { Wheat, Wheat, Wheat });
    Put({ Wheat, Wheat, Wheat });
    board->HideMergeArea(true);
    Play(1);
    MergeReward::Item(Basket).Accept("Test");
    std::vector<int> lessons = DB::GetIntArray("FtueFinishedList");
    std::erase(lessons, Baskets);
    DB::SetIntArray("FtueFinishedList", lessons);
    FtueManager::Instance()->ReloadOnSyncToClient();
    board->ShowMergeArea();
    ASSERT_TRUE(PlayUntil(2, [] { return CurrentUI().CurrentPop(); }));
    CurrentUI().ClosePop(); // reminds him of the booster
    ASSERT_TRUE(PlayUntil(5, [] { return Scene::Find("LightPanel/GiftItems"); }));
    const float place = Row().ContentRect().x;
    Play(1);
    EXPECT_EQ(Row().ContentRect().x, place);
}

TEST_F(UIMergeTaskTest, WhoMovesTheRowIsNotDisturbed)
{
    FillRow();
    AddOrder(6, { Wheat });
    Play(1);
    Vec2 finger = Monkey::OnScreen(Cards().front()->Position());
    Input::FingerDown(0, finger);
    for (int i = 0; i < 20; ++i) {
        if (i == 10)
            Put({ Wheat });
        const float before = Row().ContentRect().x;
        Input::FingerMove(0, finger -= { 4, 0 });
        Play(1 / 60.);
        if (i == 15) {
            MergeReward::Item(Flour).Accept("Test");
            strip->RefreshGiftBtn(); // the present has arrived
        }
        EXPECT_LE(Row().ContentRect().x, before);
    }
}

TEST_F(UIMergeTaskTest, AnItemThatWasLookedAtLeavesTheItemBarWithTheNextTap)
{
    AddOrder(1, { Pretzel });
    Play(1);
    const Node* bar = CurrentUI().Get<UIMergeItemBar>().Transform();
    Cards()[0]->FindDeep("CollectItem1")->FindDeep("ImageBg")->Get<Button>()->Click();
    CurrentUI().ClosePop();
    Play(1);
    EXPECT_TRUE(bar->FindDeep("FrontImageBg")->IsActive());
    EXPECT_FALSE(bar->FindDeep("AddItemTag")->IsActive());
    board->SetSelectPos(Position::UnAvailablePos, true); // an empty cell
    EXPECT_FALSE(bar->FindDeep("FrontImageBg")->IsActive());
}
}

TEST_F(UIMergeTaskTest, TheNewsOfAFullPiggyBankHoldsUpNoOrder)
{
    LocalUser::Current().mergeLevel = PiggyBankSettingData::Instance->OpenLevel;
    GameBundleManager::OpenPackedBundles();
    auto& bank = *PiggyBankManager::Instance();
    bank.CheckData(); // it opens
    bank.OnDev(bank.CurMaxDiamond() - 1);
    strip->RefreshPiggyBankBoard();
    const Node* slot = strip->Transform()->FindDeep("PiggyBankTaskItem(Clone)");
    ASSERT_TRUE(slot);
    EXPECT_FALSE(CanServe(slot));

    for (const bool isFirst : { true, false }) {
        AddOrder(1, { Wheat });
        Put({ Wheat });
        Play(1);
        ASSERT_TRUE(CanServe(Cards()[0]));
        Serve(Cards()[0]);
        Play(5);
        EXPECT_EQ(IsShown("UIPiggyBankFull"), isFirst);
        EXPECT_EQ(UIMergeTask::Processing(), isFirst);
        EXPECT_TRUE(CanServe(slot));
        for (int i = 0; i < 3; ++i) {
            Input::PressKey(Key::Back);
            Play(1);
        }
        EXPECT_FALSE(UIMergeTask::Processing());
        EXPECT_TRUE(Cards().empty());
    }
    bank.OnSold(bank.CurPurchaseId(), {});
    EXPECT_FALSE(CanServe(slot)) << "its payment came while the board was open";
}

TEST_F(UIMergeTaskTest, APiggyBankThatShowsItselfLeavesTheOrderBelowItWithinReach)
{
    LocalUser::Current().mergeLevel = PiggyBankSettingData::Instance->OpenLevel;
    GameBundleManager::OpenPackedBundles();
    PiggyBankManager::Instance()->OnDev(10000);
    PiggyBankManager::Instance()->OnPopFullWindow();
    strip->RefreshPiggyBankBoard();
    FillRow(); // it stands out of sight
    AddOrder(6, { Wheat });
    Put({ Wheat });
    Play(2);
    Serve(Cards()[0]);
    const Node* slot = strip->Transform()->FindDeep("PiggyBankTaskItem(Clone)");
    ASSERT_TRUE(PlayUntil(5, [slot] { return slot->Parent()->Name() == "AnimationPart"; }));
    Play(0.5);
    ASSERT_TRUE(slot->IsActiveInHierarchy());
    const Graphic* touched = TouchedGraphic(Monkey::OnScreen(slot->FindDeep("ButtonCollect")->Position()));
    ASSERT_TRUE(touched);
    EXPECT_TRUE(touched->GetNode().Path().find(slot->Name()) == std::string::npos);
    EXPECT_FALSE(CanServe(slot));
    Play(3);
    EXPECT_TRUE(CanServe(slot));
}

// Also when something else takes the place of the news.
TEST_F(UIMergeTaskTest, ADisplacedPieceOfNewsLetsTheHandInGoOn)
{
    LocalUser::Current().mergeLevel = PiggyBankSettingData::Instance->OpenLevel;
    GameBundleManager::OpenPackedBundles();
    PiggyBankManager::Instance()->OnDev(10000);
    strip->RefreshPiggyBankBoard();
    AddOrder(1, { Wheat });
    Put({ Wheat });
    Play(1);
    Serve(Cards()[0]);
    ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIPiggyBankFull"); }));
    CurrentUI().Pop<UIEnergyGift>();
    Play(2);
    EXPECT_FALSE(UIMergeTask::Processing());
}

TEST_F(UIMergeTaskTest, AnEmptyCellHasNoNameAfterAWantedItem)
{
    auto& bar = CurrentUI().Get<UIMergeItemBar>();
    const Node* name = bar.Transform()->FindDeep("TextItemName");
    bar.SetSelectItem(Pretzel);
    EXPECT_TRUE(name->IsActive());
    bar.SetSelectPos({ 2, 3 }, false);
    EXPECT_FALSE(name->IsActive()) << name->Get<Text>()->Value();
}

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemInfo.h"
#include "economy/HeartManager.h"
#include "engine/core/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "framework/AppExtensions.h"
#include "merging/MergeDataManager.h"
#include "merging/view/BlockView.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <gmock/gmock.h>

using testing::IsSupersetOf;
using testing::UnorderedElementsAre;

namespace {
constexpr int Flour = 401, Bread = 402, BreadCrate = 302, Present = 2101;
constexpr Position Producer { 3, 4 }, FreeCell { 3, 5 };

// The start board as the player touches it.
class MergeViewNormalTest : public GameTest {
protected:
    MergeViewNormalTest()
    {
        Start(1080, 2400);
        EnterBoard();
        LocalUser::Current().mergeLevel = 8;
        HeartManager::heartCount = 1000;
    }

    MergeLogic& Board() { return *MergeLogic::Instance(); }
    BlockView* Block(Position cell) { return Board().mergeView->GetMergeTransform(cell); }
    void Show()
    {
        Board().ShowMergeArea();
        Play(1);
    }
    UserMergeData::MergeItem& Put(Position cell, int mergeId)
    {
        Board().SetMergeItem(cell, mergeId / 100, mergeId % 100);
        Board().mergeView->RefreshItem(cell);
        return *Board().GetAreaItem(cell);
    }

    static Vec2 OnScreen(Position cell)
    {
        return GlobalVars::cameraGame
            ->WorldToScreen(MergeLogic::Instance()->GameAreaOffset() + MergeLogic::Instance()->GetPos(cell))
            .XY();
    }
    void Tap(Position cell)
    {
        Input::FingerDown(0, OnScreen(cell));
        Play(0.05);
        Input::FingerUp(0, OnScreen(cell));
        Play(0.02);
    }
    void Grab(Position cell, Vec2 to)
    {
        Input::FingerDown(0, OnScreen(cell));
        Play(0.02);
        Input::FingerMove(0, to);
        Play(0.02);
    }
    void Drag(Position from, Position to)
    {
        Grab(from, OnScreen(to));
        Input::FingerUp(0, OnScreen(to));
        Play(0.02);
    }

    // The parts of a block that tell its state and can be seen.
    std::vector<std::string> Badges(Position cell)
    {
        std::vector<std::string> shown;
        for (const char* part : { "Icon", "Fg", "Energy", "CdBg", "LockIcon", "Countdown", "AutoCdBg",
                 "Bubble", "FinishIcon", "ProgressBar", "MaxIcon", "HatProgress", "BasketFront" })
            if (AppExtensions::FindTransform(&Block(cell)->GetNode(), part)->IsActiveInHierarchy())
                shown.emplace_back(part);
        return shown;
    }

    void ExpectEverythingInItsPlace()
    {
        EXPECT_TRUE(Board().IsPlaying());
        EXPECT_EQ(
            std::ranges::count_if(Scene::Find("PlayArea/BlockPanel")->Children(),
                [](const auto& child) { return child->IsActive() && child->Name() == "MergeBlock(Clone)"; }),
            Board().userMergeData->mergeItems.CountIf([](const auto& item) { return item != nullptr; }));
        for (const Position cell : BoardCells) {
            SCOPED_TRACE(cell.ToString());
            const BlockView* block = Block(cell);
            ASSERT_EQ(block != nullptr, Board().GetAreaItem(cell) != nullptr);
            if (!block)
                continue;
            EXPECT_EQ(block->Item(), Board().GetAreaItem(cell));
            EXPECT_FALSE(block->IsMoving());
            EXPECT_TRUE(block->GetNode().IsActiveInHierarchy());
            EXPECT_EQ(block->GetNode().GetLayer(), Layer::Game);
            EXPECT_LT(
                (block->GetNode().LocalPosition() - MergeLogic::Instance()->GetPos(cell)).Length(), 0.1f);
            const Node* body = AppExtensions::FindTransform(&block->GetNode(), "Ani");
            EXPECT_TRUE(body->IsActive());
            EXPECT_NEAR(body->LocalScale().x, 1, 0.2);
            const Node* pictures = AppExtensions::FindTransform(&block->GetNode(), "G-PIC");
            EXPECT_EQ(pictures->LocalScale(), OneVec);
            EXPECT_EQ(pictures->LocalPosition(), Vec3 {});
        }
    }
};

TEST_F(MergeViewNormalTest, AnItemFollowsTheFingerAtOnceAndMerges)
{
    Put(FreeCell, Flour);
    Put({ 3, 3 }, Flour);
    const Vec2 finger = OnScreen({ 3, 4 }) + Vec2 { 20, -11 };
    Grab(FreeCell, finger);
    const Vec3 place = GlobalVars::cameraGame->WorldToScreen(Block(FreeCell)->GetNode().Position());
    EXPECT_LT((place.XY() - finger).Length(), 1);
    EXPECT_EQ(Block(FreeCell)->GetNode().GetLayer(), Layer::Drag);

    Input::FingerUp(0, OnScreen({ 3, 3 })); // where another one lies
    Play(0.02);
    EXPECT_FALSE(Block(FreeCell));
    ASSERT_TRUE(Block({ 3, 3 }));
    EXPECT_EQ(Block({ 3, 3 })->Item()->Id(), Bread);
    Play(2);
    ExpectEverythingInItsPlace();
}

TEST_F(MergeViewNormalTest, AnItemDroppedOnTheBagButtonIsInTheBag)
{
    const auto item = Board().GetAreaItem({ 2, 4 });
    const Vec2 button
        = GlobalVars::cameraUI->WorldToScreen(Board().mergeScreen->BagButton()->Position()).XY();
    Grab({ 2, 4 }, button + Vec2 { 60, 0 });
    Input::FingerUp(0, button + Vec2 { 60, 0 });
    Play(0.1);
    EXPECT_FALSE(Block({ 2, 4 }));
    EXPECT_EQ(Board().GetBagItem({ 0, 0 }), item);
    Board().OpenMergeBag();
    Play(1);
    ASSERT_TRUE(Block({ 0, 0 }));
    EXPECT_EQ(Block({ 0, 0 })->Item(), item);
    EXPECT_TRUE(Block({ 0, 0 })->GetNode().IsActiveInHierarchy());
}

TEST_F(MergeViewNormalTest, ABoostedItemGrowsOnItsWay)
{
    const auto picture = [&] {
        return AppExtensions::FindComponent<SpriteRenderer>(&Block(FreeCell)->GetNode(), "Icon")
            ->GetSprite()
            ->Name();
    };
    Board().SetBoosterAcitve(true);
    Tap(Producer);
    Tap(Producer);
    ASSERT_TRUE(Block(FreeCell));
    const int made = Block(FreeCell)->Item()->Id();
    const auto& items = *MergeDataManager::Instance();
    EXPECT_EQ(picture(), items.GetItemIcon(made - 1));
    Play(1);
    EXPECT_EQ(picture(), items.GetItemIcon(made));
}

TEST_F(MergeViewNormalTest, LeavingDuringAFlightLosesNothing)
{
    Tap(Producer);
    Tap(Producer);
    ASSERT_TRUE(Block(FreeCell));
    EXPECT_TRUE(Block(FreeCell)->IsMoving());
    Grab({ 2, 4 }, { 5, 5 });
    Board().HideMergeArea(true);
    Play(0.1);
    Show();
    ExpectEverythingInItsPlace();
    Input::FingerUp(0, { 5, 5 });
    Play(1);
    ExpectEverythingInItsPlace();
}

TEST_F(MergeViewNormalTest, WhoeverLeavesWhileTheBoardOpensCanComeBack)
{
    Board().HideMergeArea(true);
    Play(1);
    for (const double seconds : { 0.05, 0.2, 0.28 }) {
        Board().ShowMergeArea();
        Play(seconds);
        Board().HideMergeArea(true);
        Play(seconds);
    }
    Play(1);
    EXPECT_FALSE(Board().IsPlaying());
    EXPECT_FALSE(Scene::Find("MergeArea")->IsActiveInHierarchy());
    Show();
    Board().OpenMergeBag();
    Play(0.1);
    Board().HideMergeArea(true);
    Play(1);
    EXPECT_FALSE(Board().IsBagOpen());
    Show();
    ExpectEverythingInItsPlace();
}

TEST_F(MergeViewNormalTest, HoweverWildThePlayEverythingIsInItsPlaceAfterwards)
{
    for (int seed = 1; seed <= 12; ++seed) {
        SCOPED_TRACE(seed);
        Random::Seed(static_cast<std::uint64_t>(seed));
        Board().LoadAreaData();
        for (const auto& item : Board().userMergeData->mergeItems.Values())
            if (item && Random::Range(0, 2) == 0)
                item->lockLevel = 0;
        Board().RestartGame(true);
        std::array<bool, 2> isDown {};
        const auto somewhere = [this] {
            std::vector<Position> cells { { Random::Range(-1, 8), Random::Range(-2, 11) } };
            for (const Position cell : BoardCells)
                if (Board().GetGridLockLevel(cell) < 2)
                    cells.push_back(cell);
            // Now and then something comes of it.
            cells.insert(cells.end(), 9, Board().SelectPos());
            for (const Position twin : Board().GetSameMergeItemPos(Board().SelectPos()))
                cells.insert(cells.end(), 9, twin);
            return OnScreen(
                cells[static_cast<std::size_t>(Random::Range(0, static_cast<int>(cells.size())))]);
        };
        for (int frame = 0; frame < 1500; ++frame) {
            const int finger = Random::Range(0, 6) == 0;
            const int chance = Random::Range(0, 1000);
            if (chance < 150) {
                isDown[finger] ? Input::FingerUp(finger, somewhere())
                               : Input::FingerDown(finger, somewhere());
                isDown[finger] = !isDown[finger];
            } else if (chance < 450 && isDown[finger])
                Input::FingerMove(finger, somewhere());
            else if (chance == 500)
                Board().IsPlaying() ? Board().HideMergeArea(true) : Board().ShowMergeArea();
            else if (chance == 501 && Board().IsPlaying())
                Board().IsBagOpen() ? Board().CloseMergeBag() : Board().OpenMergeBag();
            if (CurrentUI().CurrentPop())
                CurrentUI().ClosePop();
            engine->SkipFrame(1 / 60.);
        }
        for (const int finger : { 0, 1 })
            if (isDown[finger])
                Input::FingerUp(finger, somewhere());
        Play(2);
        CurrentUI().ClosePop();
        Show();
        if (Board().IsBagOpen())
            Board().CloseMergeBag();
        Play(2);
        ExpectEverythingInItsPlace();
    }
}

TEST_F(MergeViewNormalTest, ABlockShowsWhatItsItemCanDo)
{
    constexpr Position Cell { 0, 0 };
    const auto redraw = [&](auto change) {
        change(*Board().GetAreaItem(Cell));
        Board().mergeView->RefreshItem(Cell);
        return Badges(Cell);
    };
    using Item = UserMergeData::MergeItem;

    Put(Cell, BreadCrate);
    EXPECT_THAT(Badges(Cell), UnorderedElementsAre("Icon", "Energy"));
    EXPECT_THAT(redraw([](Item& item) { item.products.clear(); }), UnorderedElementsAre("Icon", "CdBg"));
    EXPECT_THAT(redraw([](Item& item) { item.lockLevel = 1; }), UnorderedElementsAre("Icon", "Fg"));
    EXPECT_THAT(redraw([](Item& item) { item.lockLevel = 2; }), UnorderedElementsAre("Fg"));

    Put(Cell, Present);
    EXPECT_THAT(Badges(Cell), UnorderedElementsAre("Icon", "LockIcon"));
    EXPECT_THAT(redraw([](Item& item) {
        item.giftLock = false;
        item.giftCd = Clock::UtcNow() + TicksPerSecond;
    }),
        UnorderedElementsAre("Icon", "CdBg"));

    // A bubble never has the colour of what is wanted.
    Put(Cell, Flour);
    EXPECT_THAT(redraw([](Item& item) {
        item.groupId = -1;
        item.rewardFromId = Flour;
        item.rewardCd = Clock::UtcNow() + 90 * TicksPerSecond;
    }),
        UnorderedElementsAre("Icon", "Bubble", "Countdown"));
    EXPECT_EQ(Block(Cell)->CurrentColor(), BlockView::BgColor::None);

    // A cobweb that can be opened now glows instead.
    Put({ 3, 3 }, Flour);
    Put(Cell, Flour).lockLevel = 1;
    Board().OnItemCountChange();
    EXPECT_THAT(redraw([](Item&) {}), UnorderedElementsAre("Icon"));
    EXPECT_EQ(Block(Cell)->CurrentColor(), BlockView::BgColor::Blue);
}

TEST_F(MergeViewNormalTest, NoFrameStaysAroundWhatWasCollected)
{
    constexpr int Stamp = 4900;
    const Node* frame = Scene::Find("SelectFrame(Clone)");
    Put(FreeCell, Stamp);
    Tap(FreeCell);
    EXPECT_TRUE(frame->IsActive());
    Tap(FreeCell);
    EXPECT_FALSE(Board().GetAreaItem(FreeCell));
    EXPECT_FALSE(frame->IsActive());
}

TEST_F(MergeViewNormalTest, AMoveIsPointedOutAfterAWhileOfDoingNothing)
{
    const auto isPointing = [] {
        for (const char* finger : { "FingerDrag(Clone)", "FingerClick(Clone)", "FingerDoubleClick(Clone)" })
            if (const Node* node = Scene::Find(finger); node && node->IsActiveInHierarchy())
                return true;
        return false;
    };
    LocalUser::Current().mergeLevel = 5;
    Tap({ 0, 0 });
    Play(1.8);
    EXPECT_FALSE(isPointing());
    EXPECT_TRUE(PlayUntil(0.5, isPointing));
    Tap({ 0, 0 });
    EXPECT_FALSE(isPointing());
    EXPECT_FALSE(PlayUntil(1.8, isPointing));
    EXPECT_TRUE(PlayUntil(0.5, isPointing));

    // Experienced players see items lean towards each other, and no finger.
    LocalUser::Current().mergeLevel = 10;
    Tap({ 0, 0 });
    EXPECT_FALSE(PlayUntil(8, isPointing));
}

TEST_F(MergeViewNormalTest, NothingHappensWhereThereIsNoCell)
{
    MainBoardView& view = *Board().mergeView;
    const auto item = Board().GetAreaItem(Producer);
    int ended = 0;
    const Action onEnd = [&ended] { ++ended; };
    const std::pair<const char*, std::function<void(Position)>> calls[] {
        { "RefreshItem", [&](Position cell) { view.RefreshItem(cell); } },
        { "RefreshBag", [&](Position cell) { view.RefreshBag(cell); } },
        { "RefreshSelectFrame", [&](Position cell) { view.RefreshSelectFrame(cell, false); } },
        { "MoveSelectBlock", [&](Position cell) { view.MoveSelectBlock(cell, {}); } },
        { "ResetSelectBlock", [&](Position cell) { view.ResetSelectBlock(cell, true); } },
        { "ExchangeBlock", [&](Position cell) { view.ExchangeBlock(cell, Producer); } },
        { "MoveBagBlock", [&](Position cell) { view.MoveBagBlock(cell, {}); } },
        { "ResetSelectBagBlock", [&](Position cell) { view.ResetSelectBagBlock(cell); } },
        { "ExchangeBagBlock", [&](Position cell) { view.ExchangeBagBlock(Producer, cell); } },
        { "SetMergeItemAlpha", [&](Position cell) { view.SetMergeItemAlpha(cell, 1); } },
        { "MergeItem", [&](Position cell) { view.MergeItem(cell, *item); } },
        { "MergeReward", [&](Position cell) { view.MergeReward(cell, Producer); } },
        { "RefreshProduce", [&](Position cell) { view.RefreshProduce(cell, cell, onEnd); } },
        { "AddItemToMergeArea", [&](Position cell) { view.AddItemToMergeArea(Flour, cell); } },
        { "CollectItem", [&](Position cell) { view.CollectItem({}, cell); } },
        { "PlayCollectResEffect",
            [&](Position cell) {
                view.PlayCollectResEffect(cell, ::MergeReward::RewardType::Coin, 1, onEnd);
            } },
        { "PlayCollect", [&](Position cell) { view.PlayCollect(cell, {}, onEnd); } },
        { "UnlockGrid", [&](Position cell) { view.UnlockGrid(cell); } },
        { "PlayUnlockBag", [&](Position cell) { view.PlayUnlockBag(cell, true); } },
        { "OnPushToBag", [&](Position cell) { view.OnPushToBag(true, cell); } },
        { "PlayContainerCdStart", [&](Position cell) { view.PlayContainerCdStart(cell); } },
        { "PlayContainerCdEnd", [&](Position cell) { view.PlayContainerCdEnd(cell); } },
        { "PlayGiftOpenEnd", [&](Position cell) { view.PlayGiftOpenEnd(cell); } },
        { "UpdateBlockCd", [&](Position cell) { view.UpdateBlockCd(cell, 1, 1); } },
        { "UpdateBagBlockCd", [&](Position cell) { view.UpdateBagBlockCd(cell, 1); } },
        { "ShowBlockTips", [&](Position cell) { view.ShowBlockTips("tip_unlock", cell, "", ""); } },
        { "PlayContainerHelp", [&](Position cell) { view.PlayContainerHelp(cell, true); } },
        { "PlayEffect", [&](Position cell) { view.PlayEffect("Effect_Break", cell, OneVec, 0); } },
        { "PlayBlockEffect",
            [&](Position cell) { view.PlayBlockEffect(cell, "Effect_Bubble", true, true, nullptr); } },
        { "HideBlockEffect", [&](Position cell) { view.HideBlockEffect(cell); } },
        { "StopBlockAgile", [&](Position cell) { view.StopBlockAgile(cell); } },
        { "PlayBlockClickAnim", [&](Position cell) { view.PlayBlockClickAnim(cell); } },
        { "PlayBlockAnimation", [&](Position cell) { view.PlayBlockAnimation(cell, "Ani_ItemClick"); } },
        { "PlayChangeContainerBagItem", [&](Position cell) { view.PlayChangeContainerBagItem(cell); } },
        { "GetMergeTransform", [&](Position cell) { EXPECT_FALSE(view.GetMergeTransform(cell)); } },
        { "GetGridPos", [&](Position cell) { view.GetGridPos(cell); } },
        { "GetBagGridView", [&](Position cell) { EXPECT_FALSE(view.GetBagGridView(cell)); } },
    };
    for (const auto& [name, call] : calls)
        for (const Position nowhere : { Position::UnAvailablePos, Position { -1, -1 } })
            EXPECT_NO_THROW(call(nowhere)) << name;
    Play(3);
    EXPECT_EQ(ended, 6);
    ExpectEverythingInItsPlace();
}

TEST_F(MergeViewNormalTest, QuickTapsThatCloseAWindowLeaveTheBoardAlone)
{
    for (const bool isOnThatPlace : { true, false }) {
        Tap(Producer);
        CurrentUI().Get<UIMergeItemInfo>().SetItem(BreadCrate / 100, BreadCrate % 100, true, true);
        CurrentUI().Pop<UIMergeItemInfo>();
        Play(1);
        const int energy = HeartManager::HeartCount();
        Tap(isOnThatPlace ? Producer : FreeCell);
        Click("UIMergeItemInfo", "ButtonClose");
        for (int tap = 0; tap < 3; ++tap) {
            Play(0.2);
            Tap(Producer);
        }
        EXPECT_EQ(HeartManager::HeartCount() == energy, isOnThatPlace);
        Play(0.3);
        Tap(Producer);
        EXPECT_LT(HeartManager::HeartCount(), energy);
    }
}

TEST_F(MergeViewNormalTest, ItemsThatComeWhileTheBoardOpensAreThere)
{
    Play(1);
    Board().HideMergeArea(true);
    Play(1);
    Board().AddMergeItem(FreeCell, Flour / 100, Flour % 100);
    Board().ShowMergeArea();
    Play(0.1);
    ASSERT_FALSE(Board().IsPlaying());
    Board().AddMergeItem({ 3, 3 }, Flour / 100, Flour % 100);
    Play(1);
    ExpectEverythingInItsPlace();
}

TEST_F(MergeViewNormalTest, AnOpenedBoxStaysOpenWhenItsTwinGoes)
{
    constexpr Position Cell { 0, 0 };
    const auto lock = [&] {
        return AppExtensions::FindComponent<SpriteRenderer>(&Block(Cell)->GetNode(), "Fg")
            ->GetSprite()
            ->Name();
    };
    Put(Cell, Bread).lockLevel = 2;
    Board().mergeView->RefreshItem(Cell);
    Put(FreeCell, Bread);
    Board().SetGridLockLevel(Cell, 1);
    Board().OnItemCountChange();
    Board().mergeView->RefreshItem(Cell);
    EXPECT_THAT(Badges(Cell), UnorderedElementsAre("Icon"));
    Board().RemoveAreaItem(FreeCell);
    EXPECT_THAT(Badges(Cell), UnorderedElementsAre("Icon", "Fg"));
    EXPECT_EQ(lock(), Board().GetLockIcon(1));
}

TEST_F(MergeViewNormalTest, AnAnimationThatIsCutShortLeavesNoTrace)
{
    Play(1);
    const Node* body = AppExtensions::FindTransform(&Block(Producer)->GetNode(), "Ani");
    Block(Producer)->PlayAnimation("Ani_ContainerClick");
    Play(0.07);
    EXPECT_LT(body->LocalScale().y, 0.9f);
    Block(Producer)->PlayAnimation("ContainerNotGenerate");
    Play(0.07);
    EXPECT_EQ(body->LocalScale(), OneVec);
}
}

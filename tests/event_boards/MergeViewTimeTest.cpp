#include "event_boards/MergeViewTime.h"

#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "event_boards/TimeMergeLogic.h"
#include "event_boards/TimeMergeScreenNormal.h"
#include "event_boards/TimeMergeSettingData.h"
#include "framework/AppExtensions.h"
#include "merging/view/BlockView.h"
#include "shell/GameManagers.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"
#include "ui/StateUI.h"

namespace {
// Rush hour in which the lowest item is wanted, and comes out of the bag.
class MergeViewTimeTest : public GameTest {
protected:
    MergeViewTimeTest()
    {
        Start(1080, 2400);
        EnterHome();
        GameBundleManager::OpenPackedBundles();
        auto settings = std::make_shared<TimeMergeSettingData>(*TimeMergeSettingData::Instance);
        settings->productItems = { 1 };
        settings->productTimeCount = { 1 };
        settings->taskItems = { { { 0, 0, 7 } } };
        TimeMergeSettingData::Instance = settings;
        GameManagers::Instance()->OpenEventBoard([this] {
            auto newView = std::make_unique<MergeViewTime>();
            view = newView.get();
            return std::make_unique<TimeMergeLogic>(
                false, 0, std::move(newView), std::make_unique<TimeMergeScreenNormal>());
        });
        EXPECT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UITimeMergeStart"); }));
        Play(1);
        CurrentUI().ClosePop();
        EXPECT_TRUE(PlayUntil(1, [] { return Board().CurrentFlow() == TimeMergeLogic::GameFlow::Playing; }));
        Play(0.5);
    }

    static TimeMergeLogic& Board() { return *TimeMergeLogic::Instance(); }
    static TimeMergeData& Data() { return *Board().userMergeData; }
    static Vec2 OnScreen(Vec3 place) { return GlobalVars::cameraGame->WorldToScreen(place).XY(); }
    static Vec2 OnScreen(Position cell) { return OnScreen(Board().GameAreaOffset() + Board().GetPos(cell)); }
    void Drag(Vec2 from, Vec2 to)
    {
        Input::FingerDown(0, from);
        Play(0.02);
        Input::FingerMove(0, to);
        Play(0.02);
        Input::FingerUp(0, to);
        Play(0.02);
    }
    // Answers where the item will lie, which is on its way there.
    Position TapBag()
    {
        const Position cell = Board().GetNearestEmptyPos(TimeMergeLogic::ContainerPos);
        Drag(OnScreen(Board().GameAreaOffset()), OnScreen(Board().GameAreaOffset()));
        EXPECT_TRUE(view->GetMergeTransform(cell) && view->GetMergeTransform(cell)->IsMoving());
        return cell;
    }

    MergeViewTime* view = nullptr;
};

TEST_F(MergeViewTimeTest, WhatIsWantedArrivesWhateverThePlayerDoesMeanwhile)
{
    const Position other { 5, 5 };
    Board().SetMergeItem(other, Data().GetCollectItemId(0) / 100, 3);
    view->RefreshItem(other);
    const Position taken = TapBag();
    Drag(OnScreen(other), OnScreen(taken));
    EXPECT_EQ(Board().GetAreaItem(taken)->mergeLevel, 3);
    Play(2);
    EXPECT_FALSE(Board().GetAreaItem(other));
    EXPECT_TRUE(Data().IsFinishedCollect(0));

    const Position grabbed = TapBag();
    Drag(OnScreen(grabbed), OnScreen(other));
    EXPECT_TRUE(Data().IsFinishedCollect(1));
    const Position next = TapBag();
    Play(2);
    const BlockView* block = view->GetMergeTransform(next);
    ASSERT_TRUE(block);
    EXPECT_FALSE(block->IsMoving());
    EXPECT_EQ(AppExtensions::FindTransform(&block->GetNode(), "G-PIC")->LocalScale(), OneVec);
}
}

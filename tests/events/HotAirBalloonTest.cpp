#include "board/MergeTaskManager.h"
#include "events/balloon/HotAirBalloonManager.h"
#include "events/balloon/HotAirBloonSettingData.h"
#include "framework/App.h"
#include "framework/CountDownManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

namespace {
constexpr double FirstBalloon = 135; // seconds: two minutes, and until the next look

class HotAirBalloonTest : public GameTest {
protected:
    // One order for these items, of which the board has none.
    void Begin(const std::vector<int>& wanted)
    {
        Start();
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
        const int level = HotAirBloonSettingData::Instance->openLevel;
        LocalUser::Current().mergeLevel = level;
        DB::SetInt("MergeLevel", level);
        EnterBoard();
        GameBundleManager::OpenPackedBundles();
        auto order = std::make_shared<MergeTask::TaskItem>();
        order->id = 9000;
        order->type = MergeTask::TaskType::Main;
        for (const int mergeId : wanted)
            order->collects.push_back({ mergeId, 1 });
        MergeTaskManager::Instance()->currentTasks = { order };
    }
    static const Node* Balloon()
    {
        const Node* found = Scene::Find("BalloonPrefab(Clone)");
        return found && found->IsActiveInHierarchy() ? found : nullptr;
    }
    // Closes what comes by itself.
    bool WaitForBalloon()
    {
        return PlayUntil(FirstBalloon, [] {
            if (CurrentUI().CurrentPop())
                CurrentUI().ClosePop();
            return Balloon() != nullptr;
        });
    }
};
}

TEST_F(HotAirBalloonTest, ComesBringsWhatIsMissingAndWaitsForWindows)
{
    const std::vector<int> wanted { 703, 702 };
    Begin(wanted);
    ASSERT_TRUE(WaitForBalloon());
    EXPECT_GT(Clock::RealTime(), 120);

    Click("a_balloon_7");
    ASSERT_TRUE(PlayUntil(3, [] { return IsShown("UIHotAirBalloon"); }));
    const Vec3 place = HotAirBalloonManager::Instance()->GetBalloonPos();
    Play(5);
    EXPECT_EQ(HotAirBalloonManager::Instance()->GetBalloonPos().y, place.y) << "it waits";

    LocalUser::Current().diamond = 0;
    const auto waiting = [] { return MergeLogic::Instance()->userMergeData->rewardItems.size(); };
    const std::size_t before = waiting();
    Click("BuyBtn");
    Play(1);
    EXPECT_EQ(waiting(), before) << "nothing without diamonds";
    LocalUser::Current().diamond = 10000;
    while (CurrentUI().CurrentPop() && !IsShown("UIHotAirBalloon")) {
        CurrentUI().ClosePop();
        Play(1);
    }
    Click("BuyBtn");
    EXPECT_EQ(waiting(), before + wanted.size());
    EXPECT_LT(LocalUser::Current().diamond, 10000);
    EXPECT_FALSE(Balloon());
}

TEST_F(HotAirBalloonTest, FallsWithItsLastSmallBalloonAndThenShowsWhatItBrings)
{
    Begin({ 703 });
    ASSERT_TRUE(WaitForBalloon());
    Play(6);
    for (int i = 0; i < 4; ++i) {
        Scene::Find("BalloonPrefab(Clone)")->FindDeep("Button")->Get<Button>()->Click();
        Play(0.3);
    }
    EXPECT_TRUE(PlayUntil(5, [] { return IsShown("UIHotAirBalloon"); }));
    Click("BuyBtn"); // meant for a small balloon
    EXPECT_TRUE(IsShown("UIHotAirBalloon"));
    EXPECT_FALSE(Balloon());
    CurrentUI().ClosePop();
    EXPECT_FALSE(WaitForBalloon()) << "the next one takes its time all the same";
}

TEST_F(HotAirBalloonTest, ComesTwiceADayForAnOrder)
{
    Begin({ 703 });
    auto& settings = *HotAirBloonSettingData::Instance;
    settings.interval = settings.minInterval = 60;
    const auto orders = MergeTaskManager::Instance()->currentTasks;
    for (const char* day : { "today", "tomorrow" }) {
        MergeTaskManager::Instance()->currentTasks = orders;
        for (int i = 0; i < 2; ++i) {
            EXPECT_TRUE(WaitForBalloon()) << day;
            PlayUntil(FirstBalloon, [] { return !Balloon(); });
        }
        EXPECT_FALSE(WaitForBalloon()) << day;
        Clock::Shift(TicksPerDay); // the game stays open
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return !App::HasNewLoginDay(); }));
    }
}

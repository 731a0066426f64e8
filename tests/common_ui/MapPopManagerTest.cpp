#include "common_ui/MapPopManager.h"

#include "economy/GameRewardManager.h"
#include "shell/GameTest.h"

using PopPlace = MapPopManager::PopPlace;
using PopPriority = MapPopManager::PopPriority;

namespace {

class MapPopManagerTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterHome();
        Play(2);
        MapPopManager::Clear();
    }
    // One that writes down its name instead of a window.
    MapPopManager::PopItem& Add(const std::string& name)
    {
        return MapPopManager::Add(name).SetCondition([] { return true; }).SetPop([this, name] {
            popped += name + " ";
        });
    }
    std::string PoppedAfter(double seconds)
    {
        MapPopManager::CheckPopWindow();
        popped.clear();
        Play(seconds);
        return popped;
    }
    std::string popped;
};

TEST_F(MapPopManagerTest, OneASecondComesByPriorityAndOrder)
{
    Add("plain");
    Add("later").SetOrder(-100);
    Add("soon").SetOrder(1000);
    Add("first").SetPriority(PopPriority::High).SetOrder(-5);
    Add("alsoPlain");
    MapPopManager::Add("plain").SetOrder(5000).SetPop(nullptr); // it waits already
    Add("never").SetPriority(PopPriority::High).SetCondition([]() -> bool {
        throw std::runtime_error("lost");
    });
    EXPECT_EQ(PoppedAfter(0.5), "first ");
    EXPECT_EQ(PoppedAfter(5), "soon plain alsoPlain later ");
}

TEST_F(MapPopManagerTest, OneThatShowsMayAskToComeAgain)
{
    Add("again").SetPop([this] {
        popped += "once ";
        Add("again");
    });
    EXPECT_EQ(PoppedAfter(2), "once ");
    EXPECT_EQ(PoppedAfter(2), "again ");
    EXPECT_EQ(PoppedAfter(2), "");
}

TEST_F(MapPopManagerTest, TheyWaitForTheirTimeAndPlace)
{
    Add("map");
    Add("anywhere").SetPlace(PopPlace::AnyWhere);
    Add("late").SetTimeUp(static_cast<float>(Clock::RealTime() + 10) / 60);
    Add("advert").SetAdsPoint("Lottery");
    HudManager::Hide();
    EXPECT_EQ(PoppedAfter(3), "anywhere ");
    HudManager::Show();
    EXPECT_EQ(PoppedAfter(3), "map ");
    EXPECT_EQ(PoppedAfter(8), "late ");

    Add("quiet");
    GameRewardManager::Instance()->AppendMoney(5, "Test").Show(WindowMode::Normal);
    EXPECT_EQ(PoppedAfter(1), "") << "a reward is being shown";
}

}

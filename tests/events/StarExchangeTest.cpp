#include "engine/text/Text.h"
#include "engine/widgets/UIButtonTool.h"
#include "events/star_exchange/StarExchangeManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"

namespace {
constexpr int Stars = 95, Rate = 10;

class StarExchangeTest : public GameTest {
protected:
    void Begin()
    {
        Start();
        EnterHome();
        LocalUser::Current().SetFinishAllRoom(true);
        LocalUser::Current().star = Stars;
    }
    static void Press(const char* name) { Scene::Find(name)->Get<UIButtonTool>()->OnPointerDown({}); }
    static void Release(const char* name) { Scene::Find(name)->Get<UIButtonTool>()->OnPointerUp({}); }
};
}

TEST_F(StarExchangeTest, OpensForTwoHoursADayOnceAllRoomsAreDone)
{
    Start();
    EnterHome();
    EXPECT_FALSE(StarExchangeManager::IsActive());
    LocalUser::Current().SetFinishAllRoom(true);
    EXPECT_TRUE(StarExchangeManager::IsActive());
    EXPECT_TRUE(PlayUntil(10, [] { return IsShown("UIStarExchange"); })) << "it shows itself";
    EXPECT_TRUE(StarExchangeManager::PopedToday());
    Clock::Shift(TicksPerDay / 12);
    EXPECT_FALSE(StarExchangeManager::IsActive());
    EXPECT_TRUE(PlayUntil(2, [] { return !IsShown("UIStarExchange"); })) << "and closes in time";

    LocalUser::Current().SaveUserData();
    Stop();
    Start();
    EnterHome();
    LocalUser::Current().SetFinishAllRoom(true);
    EXPECT_FALSE(StarExchangeManager::IsActive()) << "a new start on the same day opens nothing";
    Clock::Shift(TicksPerDay / 2);
    EXPECT_TRUE(StarExchangeManager::IsActive()) << "midnight has come while the game ran";
    Clock::Shift(-TicksPerDay / 2);
    LocalUser::Current().SaveUserData();
    Clock::Shift(TicksPerDay);
    Stop();
    Start();
    EnterHome();
    LocalUser::Current().SetFinishAllRoom(true);
    EXPECT_TRUE(StarExchangeManager::IsActive());
}

TEST_F(StarExchangeTest, AHeldButtonStopsAtWhatTheStarsPayFor)
{
    Begin();
    const int diamonds = LocalUser::Current().diamond;
    ASSERT_TRUE(PlayUntil(10, [] { return IsShown("UIStarExchange"); }));
    const auto count = [] { return Scene::Find("DiamondCount")->Get<Text>()->Value(); };

    Press("ReduceBtn");
    EXPECT_EQ(count(), "0");
    Release("ReduceBtn");
    Press("AddBtn");
    Play(1);
    EXPECT_EQ(count(), "4") << "one at once and one every 0.3 seconds";
    Play(5);
    EXPECT_EQ(count(), "9");
    Release("AddBtn");
    Play(0.2);
    Click("ExchangeBtn");
    Click("ExchangeBtn");
    EXPECT_EQ(LocalUser::Current().diamond, diamonds + Stars / Rate);
    EXPECT_EQ(LocalUser::Current().star, Stars % Rate);
    StarExchangeManager::Exchange(1);
    EXPECT_EQ(LocalUser::Current().star, Stars % Rate) << "too few for another one";
}

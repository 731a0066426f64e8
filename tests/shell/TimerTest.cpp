#include "shell/Timer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class TimerTest : public testing::Test {
protected:
    TimerTest() { Timer::ClearDelayTask(); }
    Action Note(int number)
    {
        return [this, number] { ran.push_back(number); };
    }
    std::vector<int> ran;
};

TEST_F(TimerTest, RunsWhatIsDueInTheOrderInWhichItWasAdded)
{
    Timer::AddDelayFunc(0, Note(0));
    EXPECT_THAT(ran, ElementsAre(0)) << "at once";
    bool isReady = false;
    Timer::AddDelayFunc(2, Note(1));
    Timer::AddDelayFunc([&isReady] { return isReady; }, Note(2));
    Timer::AddDelayFunc(1, Note(3));
    Timer::Update(0.5f);
    EXPECT_THAT(ran, ElementsAre(0));
    isReady = true;
    Timer::Update(2);
    EXPECT_THAT(ran, ElementsAre(0, 1, 2, 3));
    Timer::Update(5);
    EXPECT_EQ(ran.size(), 4u);
}

TEST_F(TimerTest, GoesOnAfterDaysOfPlay)
{
    Timer::Update(30 * 86'400);
    const std::int64_t start = Timer::MillisecondNow();
    Timer::AddDelayFunc(0.95f, Note(1));
    for (int frame = 0; frame < 60; ++frame)
        Timer::Update(1 / 60.f);
    EXPECT_NEAR(static_cast<double>(Timer::MillisecondNow() - start), 1000, 2);
    EXPECT_THAT(ran, ElementsAre(1));
}

TEST_F(TimerTest, AMistakeMakesNothingRunTwice)
{
    Timer::AddDelayFunc(0.1f, Note(1));
    Timer::AddDelayFunc(0.1f, [] { throw std::runtime_error("a mistake"); });
    Timer::AddDelayFunc(0.1f, Note(2));
    EXPECT_THROW(Timer::Update(1), std::runtime_error);
    Timer::Update(1);
    EXPECT_THAT(ran, ElementsAre(1, 2));
}

TEST_F(TimerTest, CallbacksMayAddAndClear)
{
    Timer::AddDelayFunc(0.1f, [this] { Timer::AddDelayFunc(-1, Note(1)); });
    Timer::Update(1);
    EXPECT_THAT(ran, ElementsAre(1)) << "it was due, and is reached in the same step";
    Timer::AddDelayFunc(0.1f, Timer::ClearDelayTask);
    Timer::AddDelayFunc(0.1f, Note(2));
    Timer::Update(1);
    Timer::Update(1);
    EXPECT_THAT(ran, ElementsAre(1));
}

}

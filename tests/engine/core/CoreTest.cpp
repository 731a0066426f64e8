#include "engine/core/Action.h"
#include "engine/core/Clock.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/ParseJson.h"
#include "engine/core/Routine.h"

#include <gtest/gtest.h>

namespace {

struct Listener {
    int calls = 0;
    void Hear() { ++calls; }
};

TEST(ActionTest, TwoMadeFromTheSameMemberAreEqual)
{
    Listener first, second;
    Event<> event;
    event.Add({ &first, &Listener::Hear });
    event.Add({ &second, &Listener::Hear });
    event.Remove({ &first, &Listener::Hear });
    event();
    EXPECT_EQ(first.calls, 0);
    EXPECT_EQ(second.calls, 1);
}

TEST(EventTest, ListenersMayChangeTheListWhileItRuns)
{
    Event<> event;
    int calls = 0;
    Action once = [&] {
        ++calls;
        event.Remove(once);
        event.Add([&] { calls += 10; });
    };
    event.Add(once);
    event();
    EXPECT_EQ(calls, 1);
    event();
    EXPECT_EQ(calls, 11);
}

TEST(RefTest, ReadsAsNullOnceItsObjectIsDestroyed)
{
    auto object = std::make_unique<Object>();
    Ref<Object> ref = object.get();
    Ref<Object> copy = ref;
    EXPECT_EQ(copy, object.get());
    object.reset();
    EXPECT_FALSE(ref);
    EXPECT_EQ(copy, nullptr);
    EXPECT_THROW(ref->InstanceId(), std::logic_error);
}

class RoutineTest : public testing::Test {
protected:
    static void Frame(double seconds = 0.1)
    {
        Clock::BeginFrame(seconds);
        Routine::RunFrame();
    }
    ~RoutineTest() override { Routine::StopAll(); }
};

Routine Count(int* steps, int frames)
{
    for (int i = 0; i < frames; ++i) {
        ++*steps;
        co_await NextFrame();
    }
}

Routine CountTwice(int* steps)
{
    co_await Count(steps, 2);
    *steps += 100;
    co_await Seconds(1);
    *steps += 1000;
}

Routine Fail()
{
    co_await NextFrame();
    throw std::runtime_error("no luck");
}

Routine Catch(std::string* caught)
{
    try {
        co_await Fail();
    } catch (const std::exception& e) {
        *caught = e.what();
    }
}

Routine AwaitSignal(Signal signal, int* steps)
{
    co_await signal;
    ++*steps;
}

TEST_F(RoutineTest, RunsAtOnceAndGoesOnWhenItsInnerRoutineHasEnded)
{
    int steps = 0;
    Routine routine = CountTwice(&steps);
    EXPECT_EQ(steps, 1);
    Frame();
    EXPECT_EQ(steps, 2);
    Frame();
    EXPECT_EQ(steps, 102);
    Frame(0.5);
    EXPECT_EQ(steps, 102);
    Frame(0.6);
    EXPECT_EQ(steps, 1102);
    EXPECT_TRUE(routine.IsDone());
}

TEST_F(RoutineTest, EndsWithItsOwner)
{
    int steps = 0;
    auto owner = std::make_unique<Object>();
    Routine routine = Count(&steps, 5).StopWith(owner.get());
    Frame();
    owner.reset();
    Frame();
    EXPECT_EQ(steps, 2);
    EXPECT_TRUE(routine.IsDone());
}

TEST_F(RoutineTest, PassesExceptionsToWhoWaitsForIt)
{
    std::string caught;
    Catch(&caught);
    Frame();
    EXPECT_EQ(caught, "no luck");
}

TEST_F(RoutineTest, SignalResumesAllWhoWait)
{
    int steps = 0;
    Signal signal;
    AwaitSignal(signal, &steps);
    AwaitSignal(signal, &steps);
    EXPECT_EQ(steps, 0);
    signal.Set();
    EXPECT_EQ(steps, 2);
}

Routine Hold(std::shared_ptr<int>, Signal signal)
{
    co_await signal;
}
Routine HoldWithInner(std::shared_ptr<int> held, Signal signal)
{
    co_await Hold(held, signal);
}
Routine HoldForFrames(std::shared_ptr<int>)
{
    co_await WaitUntil { [] { return false; } };
}

TEST_F(RoutineTest, AllEndWithTheGameWhateverTheyWaitFor)
{
    const auto held = std::make_shared<int>();
    HoldForFrames(held);
    HoldWithInner(held, {});
    Routine known = Hold(held, {});
    Frame();
    EXPECT_EQ(held.use_count(), 5);
    Routine::StopAll();
    EXPECT_EQ(held.use_count(), 1);
    EXPECT_TRUE(known.IsDone());
}

struct Base {
    int level = 3;
    JSON_FIELDS(Base, level)
};
enum class Kind { Plain, Grand };
struct Derived : Base {
    std::string name = "none";
    Kind kind = Kind::Grand;
    std::shared_ptr<Base> shared;
    JSON_FIELDS_DERIVED(Derived, Base, name, kind, shared)
};

TEST(JsonRecordTest, WritesInOrderAndKeepsDefaultsOfMissingMembers)
{
    EXPECT_EQ(RecordText(Derived {}), R"({"level":3,"name":"none","kind":1,"shared":{"level":3}})");
    Derived read;
    ASSERT_TRUE(ParseRecord(R"({"kind":0,"name":null,"other":[1],"shared":{"level":8}})", read));
    EXPECT_EQ(read.level, 3);
    EXPECT_EQ(read.name, "none");
    EXPECT_EQ(read.kind, Kind::Plain);
    EXPECT_EQ(read.shared->level, 8);
    for (const char* wrong : { R"("many")", "1e300", "-1e300" })
        EXPECT_FALSE(ParseRecord(fmt::format(R"({{"level":{},"name":"x"}})", wrong), read)) << wrong;
    EXPECT_FALSE(ParseRecord(R"({"name":"x","kind":1e300})", read));
    EXPECT_EQ(read.name, "none");
}

// Copying or writing it would overflow the stack.
TEST(ParseJsonTest, WhatIsNestedTooDeeplyIsNoJson)
{
    const auto nested = [](int depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    for (const std::string& bad : { nested(100'000), R"({ "a": "\"", "b": )" + nested(100'000) + "}" }) {
        EXPECT_TRUE(ParseJson(bad, false).is_discarded());
        EXPECT_THROW(ParseJson(bad), Json::exception);
    }
    for (const std::string& good : { nested(100), Json { nested(1000), "\"" + nested(1000) }.dump() })
        EXPECT_EQ(ParseJson(good).dump(), good);
}

TEST(OrderedMapTest, ARemovedKeysPlaceGoesToTheNextNewKey)
{
    OrderedMap<std::string, int> map { { "a", 1 }, { "b", 2 }, { "c", 3 } };
    map.Remove("a");
    map["d"] = 4;
    map["e"] = 5;
    EXPECT_EQ(RecordText(map), R"({"keys":["d","b","c","e"],"values":[4,2,3,5]})");
}

TEST(DateTimeTest, GoesToTicksAndBack)
{
    const Ticks leapDay = DateTime { 2028, 2, 29, 23, 59, 58 }.ToTicks();
    const DateTime read = DateTime::FromTicks(leapDay + TicksPerSecond * 2);
    EXPECT_EQ(read.month, 3);
    EXPECT_EQ(read.day, 1);
    EXPECT_EQ(read.hour, 0);
    EXPECT_EQ(read.dayOfYear, 61);
    EXPECT_EQ(read.dayOfWeek, 3);
    EXPECT_EQ(DateTime::FromTicks(0).year, 1);
    EXPECT_EQ((DateTime { 2000, 1, 1 }.ToTicks()), 630'822'816'000'000'000);
}

}

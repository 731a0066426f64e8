/*
 * A sequence is built with Begin, Charge for each step and End, and then moves on through Update.
 * A step that has started waits for GoToNextFlow, which only leaves a signal for a later Update to
 * act on. The callbacks write into notes, and News hands these out and empties them, so each check
 * sees just what is new. The numbers in Step are therefore part of the tests: too few updates
 * would miss an event, and spare ones show that nothing more happens.
 */
#include "framework/FlowManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class FlowManagerTest : public testing::Test {
protected:
    Action Note(const std::string& what)
    {
        // Copies the text, because the steps given to Queue are gone when the callback runs.
        return [this, what] { notes.push_back(what); };
    }
    // A sequence of steps that note when they run and when they are complete.
    void Queue(const std::string& name, std::vector<std::string> steps,
        FlowManager::ContextPriority priority = FlowManager::ContextPriority::Normal)
    {
        flows.Begin(name, priority, Note(name + " over"));
        for (const std::string& step : steps)
            flows.Charge(step).Then(Note(step)).OnComplete(Note(step + " done"));
        flows.End();
    }
    void Step(int count = 1)
    {
        while (count-- > 0)
            flows.Update();
    }
    // What has happened since the last call.
    std::vector<std::string> News() { return std::exchange(notes, {}); }

    FlowManager flows { "Test" };
    std::vector<std::string> notes;
};

TEST_F(FlowManagerTest, PlaysStepsAndSequencesInOrder)
{
    Queue("first", { "a", "b" });
    Queue("second", { "c" });
    Step(2);
    EXPECT_THAT(News(), ElementsAre("a"));
    // Without a signal the step goes on, however many updates there are.
    Step(5);
    EXPECT_THAT(News(), ElementsAre());

    flows.GoToNextFlow();
    // One update completes "a" and the next one starts "b". The end of a sequence is reported
    // before the next sequence begins.
    Step();
    EXPECT_THAT(News(), ElementsAre("a done"));
    Step();
    EXPECT_THAT(News(), ElementsAre("b"));
    flows.GoToNextFlow();
    Step(3);
    EXPECT_THAT(News(), ElementsAre("b done", "first over", "c"));
    EXPECT_TRUE(flows.IsRunning());
    flows.GoToNextFlow();
    Step();
    EXPECT_THAT(News(), ElementsAre("c done", "second over"));
    EXPECT_FALSE(flows.IsRunning());
}

TEST_F(FlowManagerTest, SkipsStepsWhoseConditionFails)
{
    flows.Begin("offer", FlowManager::ContextPriority::Normal, Note("over"));
    flows.Charge("a").If([] { return false; }).Then(Note("a"));
    flows.Charge("b").If([] { return true; }).Then([this] {
        notes.push_back("b");
        // A signal given while the step is only just starting counts, too.
        flows.GoToNextFlow();
    });
    flows.Charge("c").If([] { return false; }).Then(Note("c"));
    flows.End();
    Step(4);
    // The sequence is over although its last step was skipped.
    EXPECT_THAT(News(), ElementsAre("b", "over"));
}

TEST_F(FlowManagerTest, StepsOfOneTagRunTogether)
{
    flows.Begin("stars");
    flows.Charge("a").TagParallel("fly").Then(Note("a"));
    flows.Charge("b").Then(Note("b"));
    flows.Charge("c").TagParallel("fly").Then(Note("c")).OnComplete(Note("c done"));
    flows.End();
    // "a" and "c" start together although "b" was charged between them. The group needs a signal
    // for each of its steps, so the first one below completes nothing.
    Step(2);
    EXPECT_THAT(News(), ElementsAre("a", "c"));
    flows.GoToNextFlow();
    Step(2);
    EXPECT_THAT(News(), ElementsAre());

    // Pushed back half-way, they still wait for their second signal.
    Queue("urgent", { "u" }, FlowManager::ContextPriority::High);
    Step(2);
    // This signal goes to "u". When the urgent sequence is over, "b" is next, and "c done" does
    // not appear.
    flows.GoToNextFlow();
    Step(4);
    EXPECT_THAT(News(), ElementsAre("u", "u done", "urgent over", "b"));
}

TEST_F(FlowManagerTest, HighPriorityTakesOverAtOnce)
{
    Queue("calm", { "a", "b" });
    Step(2);
    Queue("urgent", { "u" }, FlowManager::ContextPriority::High);
    flows.GoToNextFlow(); // late news of "a" does not hold it up
    Step(2);
    EXPECT_THAT(News(), ElementsAre("a", "u"));
    flows.GoToNextFlow();
    Step(3);
    // The calm sequence goes on behind the step that was pushed back: "a" is neither repeated nor
    // reported as done.
    EXPECT_THAT(News(), ElementsAre("u done", "urgent over", "b"));

    // Also when the last step of the one before brings it.
    flows.Begin("next");
    // "x" signals its own end, and completing it queues the urgent sequence. That one has to come
    // in before "y", which is next in line.
    flows.Charge("x").Then([this] { flows.GoToNextFlow(); }).OnComplete([this] {
        Queue("urgent", { "u" }, FlowManager::ContextPriority::High);
    });
    flows.Charge("y").Then(Note("y"));
    flows.End();
    flows.GoToNextFlow();
    Step(6);
    EXPECT_THAT(News(), ElementsAre("b done", "calm over", "u"));
    flows.GoToNextFlow();
    Step(4);
    EXPECT_THAT(News(), ElementsAre("u done", "urgent over", "y"));
}

TEST_F(FlowManagerTest, PauseHoldsBackSignals)
{
    Queue("show", { "a", "b" });
    Step(2);
    // Pausing a name that is not in the queue is accepted but has no effect, and Resume returns
    // false for it.
    flows.Pause("other");
    flows.Pause("show");
    // Given during the pause, so it is kept, and "a" completes after Resume.
    flows.GoToNextFlow();
    Step(3);
    EXPECT_THAT(News(), ElementsAre("a"));
    EXPECT_FALSE(flows.Resume("other"));
    EXPECT_TRUE(flows.Resume("show"));
    EXPECT_FALSE(flows.Resume("show"));
    Step(2);
    EXPECT_THAT(News(), ElementsAre("a done", "b"));
}

TEST_F(FlowManagerTest, InterruptGoesOnWithTheNextStep)
{
    bool isLate = false;
    flows.Begin("show");
    // Applies to the sequence rather than to one step, and is set between Begin and the first
    // Charge.
    flows.InterruptWhen([&] { return isLate; });
    flows.Charge("a").Then(Note("a")).OnComplete(Note("a done")).OnInterrupt(Note("a stopped"));
    flows.Charge("b").Then(Note("b"));
    flows.End();
    Step(3);
    isLate = true;
    // "a" gets OnInterrupt in place of OnComplete. The condition stays true, and "b" starts
    // nevertheless.
    Step(5);
    EXPECT_THAT(News(), ElementsAre("a", "a stopped", "b"));
}

TEST_F(FlowManagerTest, WhatThrowsEndsItsStepOnly)
{
    // Notes the name before it throws, so the notes show that a callback ran although it failed.
    const auto fail = [this](const std::string& what) -> Action {
        return [this, what] {
            notes.push_back(what);
            throw std::runtime_error(what + " failed");
        };
    };
    flows.Begin("reward", FlowManager::ContextPriority::Normal, fail("over"));
    // A condition that throws counts as not met.
    flows.Charge("condition").If([]() -> bool { throw std::runtime_error("no answer"); }).Then(Note("never"));
    // A step that fails needs no signal, and its OnComplete still runs.
    flows.Charge("a").Then(fail("a")).OnComplete(fail("a done"));
    // "b" fails and is finished with that, so the group needs one signal only, for "c".
    flows.Charge("b").TagParallel("fly").Then(fail("b"));
    flows.Charge("c").TagParallel("fly").Then(Note("c"));
    flows.Charge("d").Then([&] {
        // The signal and the exception must end "d" just once. If both counted, "e" would be ended
        // as well and "over" would come without the signal given below.
        flows.GoToNextFlow();
        fail("d")();
    });
    flows.Charge("e").Then(Note("e"));
    flows.End();
    Queue("next", { "x" });
    Step(9);
    EXPECT_THAT(News(), ElementsAre("a", "a done", "b", "c"));
    flows.GoToNextFlow();
    Step(9);
    EXPECT_THAT(News(), ElementsAre("d", "e"));
    flows.GoToNextFlow();
    Step(9);
    EXPECT_THAT(News(), ElementsAre("over", "x"));
}

TEST_F(FlowManagerTest, RefusesAnotherOrderOfBuilding)
{
    // Gives the message of the exception, or "accepted" if there was none. The messages are
    // compared word for word, so a change of their text has to be made here, too.
    const auto messageOf = [](auto&& misuse) -> std::string {
        try {
            misuse();
        } catch (const std::logic_error& e) {
            return e.what();
        }
        return "accepted";
    };
    EXPECT_EQ(messageOf([&] { flows.Charge("a"); }), "调用Begin后才能Charge");
    EXPECT_EQ(messageOf([&] { flows.End(); }), "调用流程应为Begin()--->Charge()---->End()");
    EXPECT_NE(messageOf([&] { flows.InterruptWhen([] { return true; }); }), "accepted");
    flows.Begin("one");
    EXPECT_EQ(messageOf([&] { flows.Begin("two"); }), "one 尚未调用End()!");
    // A sequence without steps cannot be ended. The refused calls leave "one" open, so steps can
    // still be charged below.
    EXPECT_EQ(messageOf([&] { flows.End(); }), "调用流程应为Begin()--->Charge()---->End()");
    // A step takes one kind of tag, and the first one given stands, whichever it is.
    EXPECT_EQ(
        messageOf([&] { flows.Charge("a").TagSwitch("x").TagParallel("y"); }), "a 已经被标记为 Switch Flow!");
    EXPECT_EQ(messageOf([&] { flows.Charge("b").TagParallel("x").TagSwitch("y"); }),
        "b 已经被标记为 Parallel Flow!");
}

}

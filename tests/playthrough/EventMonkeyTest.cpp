/*
 * Lets a random player loose on the game's events, once for each of four dates. The constructor
 * has a sensible player reach level 24, then sets the date and starts to collect logged errors;
 * the test starts the game from that save. In each of 1200 turns LeadToEvents may open an event or
 * move the clock, then the monkey does one thing. The test fails on a window that cannot be left
 * and on errors other than the one excused in the sink.
 */
#include "playthrough/Monkey.h"

#include "economy/HeartManager.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "events/UIInfiniteReward.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/UIBattlePass.h"
#include "events/hat_lottery/UIHatLotteryEntry.h"
#include "events/star_exchange/UIStarExchange.h"
#include "events/week_challenge/UIWeekChallenge.h"
#include "framework/GameDebug.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <gmock/gmock.h>

namespace {
// Has all events open, all the money that it wants, and finds its way to them more often than others.
class EventMonkeyTest : public GameTest, public testing::WithParamInterface<DateTime> {
protected:
    EventMonkeyTest()
    {
        constexpr int AllOpen = 24;
        ::Random::Seed(Seed());
        // Comes before the sink and before Start: errors of the sensible player are not counted,
        // and the game finds the save in place.
        ReachLevel(AllOpen, DefaultOptions().contentFolder, folder / "save");
        Clock::UseVirtualTime(GetParam().ToTicks());
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError
                && !line.ends_with("Too Much ContainerBag id")) // he has bought baskets for all chains
                errors.emplace_back(line);
        });
    }
    // The sink holds this, so it has to go before errors does.
    ~EventMonkeyTest() override { Log::SetSink(nullptr); }

    static unsigned Seed() { return static_cast<unsigned>(GetParam().day); }
    static const UIWindow* Pop() { return UIWindowManager::Instance()->CurrentPop(); }

    void GetRich()
    {
        LocalUser::Current().AddMoney(20000, "Test");
        LocalUser::Current().AddCoin(20000, "Test", false);
        HeartManager::AddHeart(5000, "Test", true);
    }
    // What leads to an event, when its turn has come.
    void LeadToEvents(int turn)
    {
        // 1200 turns make six rounds of this. A game gets two turns, because the first may just
        // turn to the page and the second then presses the button.
        switch (turn % 200) {
        case 0:
            return Open<UIBattlePass>();
        case 20:
            return Open<UIHatLotteryEntry>();
        case 40:
            return Open<UIInfiniteReward>();
        case 60:
            return Open<UIWeekChallenge>();
        case 80:
            return Open<UIStarExchange>();
        case 100:
            return BattlePassManager::Instance()->OnGetExp(30);
        case 120:
            return LocalUser::Current().AddStar(12, "Test", true);
        case 140:
        case 150:
            return PlayAGame();
        case 190:
            return ComeToMidnight();
        default:
            return;
        }
    }
    template <class Window> static void Open()
    {
        if (!Pop())
            CurrentUI().Pop<Window>();
    }
    static void PlayAGame()
    {
        // Presses the first PlayButton that is active or, from elsewhere, turns to the page if
        // neither a window nor a running board is in the way.
        if (HudManager::IsOnPage(HudManager::SubGamePage)) {
            for (const char* name : { "TimeMergeBoard", "GoldMergeBoard", "MasterBuilderBoard" })
                if (const Node* board = Scene::Find(name))
                    if (const auto play = board->FindDeep("PlayButton")->Get<Button>();
                        play->GetNode().IsActiveInHierarchy())
                        return play->Click();
        } else if (!Pop() && !MergeLogic::Instance()->IsPlaying())
            HudManager::PageTo(HudManager::SubGamePage);
    }
    static void ComeToMidnight()
    {
        constexpr Ticks Before = 3 * TicksPerSecond;
        // At noon this shifts by 11:59:57, to three seconds before midnight, so the day changes
        // while the monkey plays on.
        Clock::Shift(TicksPerDay - Clock::LocalNow() % TicksPerDay - Before);
    }

    // The hats are left by playing on.
    static bool ComesOut(Monkey& monkey, const UIWindow& window)
    {
        for (int i = 0; i < 1500 && Pop() == &window; ++i)
            monkey.DoSomething();
        return Pop() != &window;
    }

    std::vector<std::string> errors;
};
}

TEST_P(EventMonkeyTest, NeitherBreaksNorLocksAnything)
{
    Start();
    EnterHome();
    GameDebug::CloseLog(false);
    GetRich();
    Monkey monkey(Seed(), [this](double seconds) { Play(seconds); });
    const UIWindow* last = nullptr;
    int inOneWindow = 0;
    for (int i = 0; i < 1200; ++i) {
        SCOPED_TRACE(i);
        LeadToEvents(i);
        monkey.DoSomething();
        const UIWindow* window = Pop();
        // Counts turns in a row with the same window on top, from 0 when it first shows. Another
        // window, or none, sets it back to 0.
        inOneWindow = window && window == last ? inOneWindow + 1 : 0;
        last = window;
        if (inOneWindow < 150)
            continue;
        // The patient way is tried first, then up to 1500 more turns of play if that fails.
        ASSERT_TRUE(monkey.CanLeave(*window) || ComesOut(monkey, *window))
            << window->Name() << " cannot be left";
        inOneWindow = 0;
    }
    EXPECT_THAT(errors, testing::IsEmpty());
}

// Each has a game of its own: hats, the mine, rush hour and the house.
INSTANTIATE_TEST_SUITE_P(Days, EventMonkeyTest,
    testing::Values(DateTime { .year = 2026, .month = 3, .day = 6, .hour = 12 },
        DateTime { .year = 2026, .month = 3, .day = 14, .hour = 12 },
        DateTime { .year = 2026, .month = 3, .day = 16, .hour = 12 },
        DateTime { .year = 2026, .month = 3, .day = 21, .hour = 12 }),
    [](const auto& test) { return "OnMarch" + std::to_string(test.param.day); });

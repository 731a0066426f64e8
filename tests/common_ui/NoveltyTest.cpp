#include "common_ui/Novelty.h"

#include "engine/widgets/WidgetScreen.h"

namespace {
class NoveltyTest : public WidgetScreen { };

// Nobody buys what comes up while he taps on and on, and nobody has to ask long for what he has seen.
TEST_F(NoveltyTest, CountsTapsFromWhenItCanHaveBeenNoticed)
{
    struct {
        const char* who;
        double first, next;
        int counts; // the first tap that does
    } const players[] {
        { "calm", 0.9, 0.35, 1 },
        { "a little too quick", 0.7, 0.35, 2 },
        { "in two minds", 0.2, 0.7, 2 },
        { "taps on and on", 0.35, 0.35, 9 },
    };
    for (const auto& player : players) {
        Novelty price;
        price.Begin();
        int taps = 0;
        for (double pause = player.first; taps < 20; pause = player.next) {
            Wait(pause - 2 / 60.0);
            Down({});
            Up({});
            ++taps;
            if (price.TakesTap())
                break;
        }
        EXPECT_EQ(taps, player.counts) << player.who;
    }
}
}

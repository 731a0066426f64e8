#include "soak/TirelessPlayer.h"

#include "engine/core/Random.h"
#include "shell/StartGame.h"
#include "soak/HeadlessGame.h"
#include "support/TestFolder.h"

#include <gtest/gtest.h>

// Long runs are for build/release/bin/soak.
TEST(TirelessPlayerTest, FindsTheBoardInOrder)
{
    constexpr int Seed = 7, Moves = 3000, Whims = 25;
    const TestFolder folder;
    Random::Seed(Seed);
    HeadlessGame game(DefaultOptions().contentFolder, folder / "");
    TirelessPlayer player(game, Whims);
    for (int move = 1; move <= Moves; ++move)
        ASSERT_EQ(player.Move(), "") << "seed " << Seed << ", move " << move << ": " << player.LastMove();
}

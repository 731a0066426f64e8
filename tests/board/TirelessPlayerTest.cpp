#include "soak/TirelessPlayer.h"

#include "board/MergeTaskManager.h"
#include "economy/ChainManager.h"
#include "economy/EliteTaskManager.h"
#include "economy/StarTaxManager.h"
#include "engine/core/Random.h"
#include "shell/LocalUser.h"
#include "shell/StartGame.h"
#include "soak/HeadlessGame.h"
#include "support/TestFolder.h"

#include <algorithm>
#include <gtest/gtest.h>

// Long runs are for build/release/bin/soak.
namespace {
constexpr int Seed = 7;

// Something must have happened by the end.
void Play(HeadlessGame& game, int moves, int whims, bool (*hasHappened)())
{
    TirelessPlayer player(game, whims);
    bool isSeen = false;
    for (int move = 1; move <= moves; ++move) {
        ASSERT_EQ(player.Move(), "") << "seed " << Seed << ", move " << move << ": " << player.LastMove();
        isSeen = isSeen || hasHappened();
    }
    EXPECT_TRUE(isSeen);
}

bool HasServedOrders()
{
    return LocalUser::Current().mergeLevel >= 5;
}

bool HasChainRetired()
{
    const auto& elite = EliteTaskManager::Instance()->data;
    return !ChainManager::Instance()->userData.disusedContainer.empty() && elite.group0 + elite.group1 > 0;
}

// It wants the same item more than once.
bool HasCoverOrder()
{
    return std::ranges::any_of(MergeTaskManager::Instance()->currentTasks, [](const TaskItemPtr& order) {
        return order->collects.size() > 1 && order->collects.front() == order->collects.back();
    });
}

bool HasTax()
{
    return StarTaxManager::GetTaxPercent() != 1;
}
}

TEST(TirelessPlayerTest, FindsTheBoardInOrder)
{
    const TestFolder folder;
    Random::Seed(Seed);
    HeadlessGame game(DefaultOptions().contentFolder, folder / "");
    Play(game, 3000, 25, HasServedOrders);
}

// After the chapters, where they matter most.
TEST(TirelessPlayerTest, PlaysByTheRulesThatRemoteSettingsSwitchOn)
{
    const struct {
        std::string settings;
        int level; // of the player in the beginning
        bool (*hasHappened)();
    } rules[] { { "older_chains", 19, HasChainRetired }, { "item_values", 1, HasCoverOrder },
        { "star_tax", 19, HasTax } };
    const std::string content = DefaultOptions().contentFolder;
    for (const auto& [settings, level, hasHappened] : rules) {
        SCOPED_TRACE(settings);
        const TestFolder folder;
        Random::Seed(Seed);
        HeadlessGame game(
            content, folder / "", content + "/../content_server/settings/" + settings + ".json");
        while (!LocalUser::Current().FinishMainChapter())
            MergeLogic::Instance()->ForceFinishTask(MergeTaskManager::Instance()->currentTasks.front());
        while (LocalUser::Current().mergeLevel < level)
            LocalUser::Current().AddMergeExp(10, "Test", true);
        Play(game, 1200, 5, hasHappened);
    }
}

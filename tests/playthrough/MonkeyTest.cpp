/*
 * Lets the random player loose on the merge board, from four levels with a seed each. Belongings
 * reads what the player owns from the running game as soon as it is made, so two of them taken
 * around an action can be compared. The first test takes such a pair around each of 1500 turns,
 * and watches for windows that cannot be left and for logged errors. The second stops and restarts
 * the game four times, twice as if killed, and expects to find what was saved.
 */
#include "playthrough/Monkey.h"

#include "board/MergeTaskManager.h"
#include "economy/HeartManager.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "events/battle_pass/BattlePassManager.h"
#include "framework/GameDebug.h"
#include "merging/ItemGroups.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <map>
#include <numeric>

namespace {
using Items = std::map<int, int>; // what the items of each chain are worth, in items of its first level

// All that belongs to the player.
struct Belongings {
    Items items;
    std::vector<int> purse;
    int energy = HeartManager::HeartCount(); // refills meanwhile
    bool hasFreeEnergy = HeartManager::HasInfiniteEnergy();

    Belongings()
    {
        const UserMergeData& data = *MergeLogic::Instance()->userMergeData;
        for (const auto* cells : { &data.mergeItems, &data.bagItems })
            for (int x = 0; x < Position::ColumnCount; ++x)
                for (int y = 0; y < Position::RowCount; ++y)
                    if (const auto& item = (*cells)[{ x, y }]; item && item->rewardFromId == 0)
                        Add(item->Id()); // bubbles do not last
        for (const auto& reward : data.rewardItems)
            Add(reward.mergeId);
        for (const auto& basket : data.containerBag)
            for (const auto& producer : basket.mergeItemList)
                Add(producer->Id());
        const LocalUser& user = LocalUser::Current();
        purse = { user.coins, user.diamond, user.star, user.mergeLevel, user.mergeExp };
        // Purses are compared as a whole, so a season that begins or ends counts as a change, too.
        if (const auto* season = BattlePassManager::Instance()->CurrentData())
            purse.insert(purse.end(), { season->level, season->exp });
        const auto& paid = data.bagProgress.Values(); // items go there, too
        // Items paid towards the bag leave the board, and the higher sum here is then what came
        // for them.
        purse.insert(purse.begin(), std::accumulate(paid.begin(), paid.end(), 0));
    }
    void Add(int id)
    {
        // Level n is worth 2 to the n, so a merge keeps the total: two 402 are 4 + 4, one 403 is
        // 8.
        if (id / 100 != ItemGroup::Scissors) // whoever uses them has halves worth the same
            items[id / 100] += 1 << (id % 100);
    }

    // Something went and nothing came for it.
    bool HasLostSince(const Belongings& before) const
    {
        // True if a chain shrank while none grew and all else stayed the same. From {4: 8} to {4:
        // 6} is a loss; to {4: 6, 5: 1} is not, for a new chain counts as something in return.
        bool isLess = false;
        for (const auto& [group, worth] : before.items)
            isLess |= !items.contains(group) || items.at(group) < worth;
        for (const auto& [group, worth] : items)
            if (!before.items.contains(group) || before.items.at(group) < worth)
                return false;
        return isLess && purse == before.purse && energy == before.energy
            && hasFreeEnergy == before.hasFreeEnergy;
    }
};

std::vector<int> Orders()
{
    std::vector<int> ids;
    for (const auto& order : MergeTaskManager::Instance()->GetCurrentTasks())
        ids.push_back(order->id);
    // Sorted, so that two lists compare equal whatever order the manager gives.
    std::ranges::sort(ids);
    return ids;
}

struct Beginning {
    unsigned seed;
    int level; // that a sensible player has reached before
};

class MonkeyTest : public GameTest, public testing::WithParamInterface<Beginning> {
protected:
    MonkeyTest()
    {
        ::Random::Seed(GetParam().seed);
        if (GetParam().level > 1)
            ReachLevel(GetParam().level, DefaultOptions().contentFolder, folder / "save");
    }
    // The sink of the first test refers to a list local to that test, which is gone by now.
    ~MonkeyTest() override { Log::SetSink(nullptr); }

    Monkey MakeMonkey()
    {
        return Monkey(GetParam().seed, [this](double seconds) { Play(seconds); });
    }
};
}

TEST_P(MonkeyTest, NeitherBreaksNorLocksNorLosesAnything)
{
    std::vector<std::string> errors;
    Log::SetSink([&errors](bool isError, std::string_view line) {
        if (isError)
            errors.emplace_back(line);
    });
    Start();
    EnterBoard();
    GameDebug::CloseLog(false);
    Monkey monkey = MakeMonkey();

    const UIWindow* last = nullptr;
    int inOneWindow = 0;
    for (int i = 0; i < 1500; ++i) {
        const Belongings before;
        monkey.DoSomething();
        ASSERT_FALSE(Belongings().HasLostSince(before)) << "after " << i;
        const UIWindow* window = UIWindowManager::Instance()->CurrentPop();
        // Starts at 0, so a window that first shows at turn 10 and stays has to prove itself at
        // turn 160.
        inOneWindow = window && window == last ? inOneWindow + 1 : 0;
        last = window;
        if (inOneWindow < 150)
            continue;
        ASSERT_TRUE(monkey.CanLeave(*window)) << window->Name() << " cannot be left";
        inOneWindow = 0;
    }
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_P(MonkeyTest, FindsAllAsItWasWhenItQuitAndAsItWasSavedBeforeAKill)
{
    Start();
    EnterBoard();
    Monkey monkey = MakeMonkey();
    const std::string save = folder / "save", kept = folder / "kept";
    for (const bool isKilled : { true, false, true, false }) {
        for (int i = 0; i < 60; ++i)
            monkey.DoSomething();
        Play(1); // an advert that is closing still pays
        Application::SetPaused(true); // which saves
        // Taken while still paused, so that it matches what has just been saved.
        const Belongings before;
        const std::vector<int> orders = Orders();
        Application::SetPaused(false);
        // The save may still be on its way to the disk, and without this the copy could be of an
        // older one.
        BackgroundWork::WaitForAll();
        std::filesystem::copy_file(save, kept, std::filesystem::copy_options::overwrite_existing);
        // These ten turns must leave no trace: the kept save goes back into place after Stop, over
        // whatever was written since.
        for (int i = 0; isKilled && i < 10; ++i)
            monkey.DoSomething();
        Stop();
        // Whoever is killed has no time to save.
        if (isKilled)
            std::filesystem::copy_file(kept, save, std::filesystem::copy_options::overwrite_existing);

        Start();
        EnterBoard();
        const Belongings found;
        EXPECT_EQ(found.items, before.items);
        EXPECT_EQ(Orders(), orders);
        EXPECT_GE(found.energy, before.energy);
        EXPECT_EQ(found.purse, before.purse);
    }
}

INSTANTIATE_TEST_SUITE_P(Levels, MonkeyTest,
    testing::Values(Beginning { 1, 1 }, Beginning { 2, 5 }, Beginning { 3, 12 }, Beginning { 4, 20 }),
    [](const auto& test) { return "From" + std::to_string(test.param.level); });

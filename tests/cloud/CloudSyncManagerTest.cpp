#include "cloud/CloudSyncManager.h"
#include "support/CloudTest.h"

namespace {
using enum CloudSyncManager::SyncMode;

struct CloudSyncManagerTest : CloudTest {
    CloudSyncManager sync;
    std::shared_ptr<CloudUser> user = std::make_shared<CloudUser>();
};
}

TEST_F(CloudSyncManagerTest, EachRuleMergesBothWays)
{
    int best = 3, fastest = 3, theirs = 3, ours = 3;
    std::vector<int> levels { 1, 5, 3 };
    std::string name = "here";
    sync.SetSyncLocalObject(
        { { "best", UseBetter, UseBetter, &best }, { "fastest", UseLower, UseLower, &fastest },
            { "theirs", UseServer, UseServer, &theirs }, { "ours", UseClient, UseClient, &ours },
            { "levels", UseBetter, UseBetter, &levels }, { "name", UseClient, UseServer, &name } });
    for (const char* number : { "best", "fastest", "theirs", "ours" })
        user->Set(number, 5);
    user->Set("levels", "2,4,6");
    user->Set("name", "there");
    sync.SyncDataToClient(*user);
    EXPECT_EQ(std::tie(best, fastest, theirs, ours), std::make_tuple(5, 3, 5, 3));
    EXPECT_EQ(levels, (std::vector { 2, 5, 6 }));
    EXPECT_EQ(name, "there");
    EXPECT_EQ(DB::GetInt("best"), 5);

    best = 7;
    sync.SyncDataToCloud(*user);
    const Json expected { { "best", 7 }, { "fastest", 3 }, { "theirs", 5 }, { "ours", 3 },
        { "levels", "2,5,6" }, { "name", "there" } };
    for (const auto& [field, value] : expected.items())
        EXPECT_EQ((*user)[field], value) << field;
    EXPECT_EQ(sync.GetNeedSyncData(), expected);
}

// A new device takes what the server has, unless what was earned here explains the difference.
TEST_F(CloudSyncManagerTest, EarningsOfThisDeviceAreKept)
{
    int coins = 0;
    sync.SetSyncLocalObject({ { "coins", Mix, Mix, &coins } });
    user->Set("coins", 120);
    const auto firstSync = [&](int here, int change) {
        DB::DeleteKey("CloudSync_FirstInstall");
        DB::SetInt("coins_Change", change);
        coins = here;
        sync.SyncDataToClient(*user);
        return coins;
    };
    EXPECT_EQ(firstSync(0, 0), 120);
    EXPECT_EQ(firstSync(130, 10), 130);
    EXPECT_FALSE(DB::HasKey("coins_Change"));
    coins = 50;
    sync.SyncDataToClient(*user);
    EXPECT_EQ(coins, 50);
}

TEST_F(CloudSyncManagerTest, AnUnreadableFieldLeavesTheOthersAlone)
{
    int broken = 1, whole = 1;
    sync.SetSyncLocalObject(
        { { "broken", UseServer, UseServer, &broken }, { "whole", UseServer, UseServer, &whole } });
    user->Set("broken", "many");
    user->Set("whole", 2);
    sync.SyncDataToClient(*user);
    EXPECT_EQ(std::tie(broken, whole), std::make_tuple(1, 2));
}

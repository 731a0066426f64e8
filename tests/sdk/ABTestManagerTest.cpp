/*
 * Checks which tests are running, which group a player gets, when a change of group is refused and
 * how a feature finds its test by config type. Each case hands Run a JSON text, which replaces the
 * shared settings and starts ABTestManager again. A second Run within a case thus plays a later
 * launch, at which groups drawn earlier are kept.
 */
#include "sdk/ABTestManager.h"
#include "framework/App.h"
#include "sdk/SdkTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

class ABTestManagerTest : public SdkTest {
protected:
    // Starts the game with these tests.
    static void Run(const char* tests)
    {
        ABTestSettingData::Instance
            = std::make_shared<ABTestSettingData>(Json::parse(tests).get<ABTestSettingData>());
        ABTestManager::Init();
    }
    ~ABTestManagerTest() override { ABTestSettingData::Instance = nullptr; }
};

TEST_F(ABTestManagerTest, PlayersStayInTheirGroup)
{
    // Only Colours passes as a user test: Others is off on Android, Later asks for version
    // 999999999, and TestType 1 puts Sale in the event list.
    const char* tests = R"({ "ABTests": [
        { "TestName": "Colours", "GroupCount": 1000, "IsUsingInAndroid": true },
        { "TestName": "Others", "GroupCount": 1000, "IsUsingInAndroid": false },
        { "TestName": "Later", "GroupCount": 1000, "IsUsingInAndroid": true, "androidSetting": { "FirstVersion": 999999999 } },
        { "TestName": "Sale", "TestType": 1, "GroupCount": 1000, "IsUsingInAndroid": true } ] })";
    Run(tests);
    EXPECT_THAT(ABTestManager::GetUserTestList(), ElementsAre("Colours"));
    EXPECT_THAT(ABTestManager::GetEventTestList(), ElementsAre("Sale"));
    // With 1000 groups a second draw would rarely hit the same one by luck, so equality after the
    // next Run means that the group was kept.
    const int group = ABTestManager::GetABTestGroup("Colours");
    EXPECT_THAT(group, testing::AllOf(testing::Ge(0), testing::Lt(1000)));
    Run(tests);
    EXPECT_EQ(ABTestManager::GetABTestGroup("Colours"), group);

    // One group for all overrides the kept draw and makes SetABTestGroup refuse.
    Run(R"({ "ABTests": [{ "TestName": "Colours", "GroupCount": 1000, "IsUsingInAndroid": true,
        "androidSetting": { "IsAllUseOneGroup": true, "AllUseGroup": 2 } }] })");
    EXPECT_EQ(ABTestManager::GetABTestGroup("Colours"), 2);
    EXPECT_FALSE(ABTestManager::SetABTestGroup("Colours", 1));
    EXPECT_THAT(ABTestManager::GetEventTestList(), IsEmpty()) << "that test is over";
}

TEST_F(ABTestManagerTest, DevelopersChangeGroups)
{
    Run(R"({ "ABTests": [
        { "TestName": "Colours", "IsUsingInAndroid": true }, { "TestName": "Others" },
        { "TestName": "Sale", "TestType": 1 } ] })");
    // Without a GroupCount the groups are 0 and 1, so this is the one the player is not in: 1 - 0
    // = 1 and 1 - 1 = 0.
    const int other = 1 - ABTestManager::GetABTestGroup("Colours");
    EXPECT_TRUE(ABTestManager::SetABTestGroup("Colours", other));
    EXPECT_FALSE(ABTestManager::SetABTestGroup("Colours", other));
    EXPECT_EQ(ABTestManager::GetABTestGroup("Colours"), other);
    EXPECT_FALSE(ABTestManager::SetABTestGroup("Colours", 2));
    EXPECT_FALSE(ABTestManager::SetABTestGroup("Others", 1));
    EXPECT_FALSE(ABTestManager::SetABTestGroup("None", 1));
    // Sale takes a group without IsUsingInAndroid, although Others was refused; the report joins
    // name and group.
    EXPECT_TRUE(ABTestManager::SetABTestGroup("Sale", 1));
    EXPECT_THAT(ABTestManager::GetEventTestListToTA(), ElementsAre("Sale_1"));
}

TEST_F(ABTestManagerTest, FeaturesAskForTheirKind)
{
    Run(R"({ "ABTests": [{ "TestName": "A" }] })");
    EXPECT_FALSE(ABTestManager::IsABTesting<ABTest_LevelConfig>());
    Run(R"({ "ABTests": [{ "TestName": "A" },
        { "TestName": "B", "kind": "ABTest_LevelConfig", "IsUsingInAndroid": true, "levelExps": [5, 7],
          "androidSetting": { "IsAllUseOneGroup": true, "AllUseGroup": 1 } }] })");
    EXPECT_TRUE(ABTestManager::IsABTesting<ABTest_LevelConfig>());
    EXPECT_EQ(ABTestManager::GetABTestGroup<ABTest_LevelConfig>(), 1);
    EXPECT_THAT(ABTestManager::GetConfig<ABTest_LevelConfig>()->levelExps, ElementsAre(5, 7));
    // GetConfig finds D although it is not in use, so having a config does not mean that the test
    // is running.
    Run(R"({ "ABTests": [{ "TestName": "C", "kind": "ABTest_FirstRoom", "IsUsingInAndroid": true },
        { "TestName": "D", "kind": "ABTest_Loading" }] })");
    EXPECT_TRUE(ABTestManager::IsABTesting<ABTest_FirstRoom>());
    EXPECT_EQ(ABTestManager::GetConfig<ABTest_Loading>()->TestName, "D");
}

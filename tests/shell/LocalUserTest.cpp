/*
 * Checks the player's purse, level, rooms, play time and purchase tag against the values in DB.
 * The fixture supplies the user and the board; a test sets members or saved keys, calls one or two
 * methods and compares memory with what was stored. GlobalVars and the settings are shared state,
 * so tests set what they depend on first.
 */
#include "board/BoardTest.h"
#include "framework/MessageCenter.h"
#include "shell/GlobalVars.h"
#include "shell/MessageName.h"

namespace {

class LocalUserTest : public BoardTest { };

TEST_F(LocalUserTest, ANewPlayerIsGivenHisFirstMoney)
{
    MergeBaseSettingData& settings = *MergeBaseSettingData::Instance;
    settings.DefaultCoin = 0;
    settings.DefaultMoney = 50;
    settings.maxRoomCount = 3;
    // With three rooms the last index is 2, so the saved 8 has to be brought down to it.
    DB::SetInt("AvailableRoomIndex", 8);
    user.LoadUserDatas();
    EXPECT_EQ(user.coins, 0);
    EXPECT_FALSE(DB::HasKey("UserCoin"));
    EXPECT_EQ(user.diamond, 50);
    EXPECT_EQ(DB::GetInt("TotalGetDiamond"), 50);
    EXPECT_EQ(user.currentViewRoomIndex, 2) << "no room after the last one";

    user.UseDiamond(20, "Test");
    // Forgets everything in memory, so the 30 can come only from DB. It also shows that the first
    // 50 are not given a second time.
    user = {};
    user.LoadUserDatas();
    EXPECT_EQ(user.diamond, 30);
}

TEST_F(LocalUserTest, ABrokenSaveIsPlayable)
{
    // One more point on top of the largest int would overflow, and the total would turn negative.
    constexpr int Most = std::numeric_limits<int>::max();
    MergeBaseSettingData::Instance->maxRoomCount = 3;
    for (const char* key : { "MergeLevel", "MergeExp", "FixedViewRoomIndex" })
        DB::SetInt(key, Most);
    for (const char* key : { "AvailableRoomIndex", "UserCoin" })
        DB::SetInt(key, -7);
    user.LoadUserDatas();
    EXPECT_EQ(user.availableRoomIndex, 0);
    EXPECT_EQ(user.currentViewRoomIndex, 2);
    EXPECT_EQ(user.coins, 0);
    user.AddMergeExp(1, "Test", true);
    EXPECT_GT(user.GetCurrentLevelTotalExp(), 0);
}

TEST_F(LocalUserTest, OnlyWhatIsThereCanBeSpent)
{
    user.coins = 10;
    EXPECT_FALSE(user.UseCoin(11, "Test"));
    EXPECT_FALSE(user.UseCoin(-5, "Test"));
    // Two payments were refused, but just one is counted as a shortage.
    EXPECT_EQ(DB::GetInt("ResourceNotEnough_1"), 1);
    EXPECT_EQ(user.coins, 10);
    EXPECT_TRUE(user.UseCoin(10, "Test"));
    EXPECT_TRUE(user.UseCoin(0, "Test"));
    EXPECT_EQ(user.coins, 0);
    user.AddCoin(-5, "Test", true);
    EXPECT_EQ(user.coins, 0);
}

TEST_F(LocalUserTest, SeveralLevelsAtOncePayTogether)
{
    user.mergeLevel = 1;
    int levels = 0;
    // Kept in a variable because the same action has to be removed again. It refers to a local
    // counter and must not stay registered after the test.
    const Action count([&levels] { ++levels; });
    MessageCenter::AddListener(MessageName::ON_LEVEL_CHANGE, count);
    user.AddMergeExp(35, "Test", true); // the levels take 10, 20 and 30
    MessageCenter::RemoveListener(MessageName::ON_LEVEL_CHANGE, count);
    // 35 points pay 10 for level 2 and 20 for level 3; the 5 left over are short of the next 30.
    EXPECT_EQ(levels, 2);
    EXPECT_EQ(user.mergeLevel, 3);
    EXPECT_EQ(user.mergeExp, 5);
    EXPECT_EQ(user.GetCurrentLevelTotalExp(), 35);
    EXPECT_EQ(DB::GetInt("MergeExp"), 5);
    EXPECT_EQ(board->GetRewardItemCount(), 2) << "one for each level";
}

TEST_F(LocalUserTest, NothingIsSavedWhileAllIsBeingDeleted)
{
    GlobalVars::IsClearingData = true;
    EXPECT_FALSE(user.SaveUserData());
    // The flag is global, and while it is set nothing is saved.
    GlobalVars::IsClearingData = false;
    EXPECT_TRUE(user.SaveUserData());
}

TEST_F(LocalUserTest, PlayTimeIsWhatPassesBetweenItsCheckPoints)
{
    GlobalVars::PlayTime = 0;
    GlobalVars::RefreshCheckPlayTime();
    // Sets the point from which the first 90 seconds are measured.
    Clock::Shift(90 * TicksPerSecond);
    GlobalVars::RefreshPlayTime();
    Clock::Shift(30 * TicksPerSecond);
    GlobalVars::RefreshPlayTime();
    EXPECT_EQ(GlobalVars::PlayTime, 120);
    Clock::Shift(-TicksPerDay);
    GlobalVars::RefreshPlayTime();
    EXPECT_EQ(DB::GetInt("TotalPlayTime"), 120) << "the clock was set back";
}

TEST_F(LocalUserTest, WhoBuysNothingForThreeDaysIsNoCustomer)
{
    struct Case {
        int startDay;
        DateTime today;
        bool isDecided;
    };
    // Day 60 is 1 March, so 3 March is two days later and 4 March three. Day 364 is 30 December: 1
    // January comes two days after it and 5 January six, although the day's number has started
    // again at 1.
    for (const auto& [startDay, today, isDecided] :
        std::initializer_list<Case> { { 60, { .year = 2026, .month = 3, .day = 3 }, false }, // day 62
            { 60, { .year = 2026, .month = 3, .day = 4 }, true },
            { 364, { .year = 2027, .month = 1, .day = 1 }, false },
            { 364, { .year = 2027, .month = 1, .day = 5 }, true } }) {
        // A tag left by the case before would look like a decision.
        DB::DeleteKey("PurchaseUserTag");
        DB::SetInt("PurchaseTag_StartCheckDay", startDay);
        Clock::UseVirtualTime(today.ToTicks());
        GlobalVars::PurchaseCheck();
        EXPECT_EQ(DB::HasKey("PurchaseUserTag"), isDecided) << startDay << " " << today.day;
        // As long as nothing is decided, the player counts as a customer.
        EXPECT_EQ(GlobalVars::IsPurchaseUser(), !isDecided);
    }
}

}

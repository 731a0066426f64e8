/*
 * Covers the way from the contact window to a support mail, and the rewards that a code can bring.
 * The mail is checked through the last address handed to the device. Rewards are checked through
 * the user's balances and the items waiting in MergeLogic, also after a restart.
 */
#include "common_ui/settings/RewardCode.h"
#include "common_ui/settings/UIContactUs.h"
#include "common_ui/settings/UISupport.h"
#include "engine/device/Device.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <gmock/gmock.h>

namespace {
class ContactTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterHome();
    }
    void Press(const char* window, const char* button)
    {
        Click(window, button);
        Play(1);
    }
    // Counts the entries among the waiting reward items, not the pieces lying on the board.
    int BoardItems(int id) const
    {
        int count = 0;
        for (const auto& item : MergeLogic::Instance()->GetRewardItems())
            count += item.mergeId == id;
        return count;
    }
};

TEST_F(ContactTest, TheMailTellsTheSupportWhoWrites)
{
    CurrentUI().Pop<UIContactUs>();
    Play(1);
    Press("UIContactUs", "BtEmail");
    Press("UISupport", "ButtonBack");
    EXPECT_TRUE(IsShown("UIContactUs"));
    Press("UIContactUs", "BtEmail");
    Press("UISupport", "ButtonRecharge");
    EXPECT_FALSE(CurrentUI().CurrentPop());
    EXPECT_THAT(Device::LastUrl(), testing::StartsWith("mailto:"));
    // The brackets and the colon must arrive percent-encoded: %5B and %5D stand for the brackets
    // around the topic, %3A for the colon after ID.
    EXPECT_THAT(Device::LastUrl(), testing::HasSubstr("?subject=%5BRecharge%5D%5B"));
    EXPECT_THAT(Device::LastUrl(), testing::HasSubstr("ID%3A" + GlobalVars::GetDeviceId()));
}

TEST_F(ContactTest, ACodeBringsWhatItStandsFor)
{
    using enum CloudReward::RewardCodeGives;
    const LocalUser& user = LocalUser::Current();
    const int diamonds = user.diamond, coins = user.coins;
    // Gold goes to the diamonds and CP to the coins. A value that is not a number adds nothing, so
    // only 30 and 40 arrive.
    GiveCodeReward({ .RewardType = Gold, .Value1 = "30" });
    GiveCodeReward({ .RewardType = Gold, .Value1 = "many" });
    GiveCodeReward({ .RewardType = CP, .Value1 = "40" });
    EXPECT_EQ(user.diamond, diamonds + 30);
    EXPECT_EQ(user.coins, coins + 40);

    // Entries are an id and a count, parted by commas. The one with x for an id is skipped, and
    // the one after it still counts.
    GiveCodeReward({ .RewardType = Prop, .Value1 = "101|2,x|3,3700|1" });
    EXPECT_EQ(BoardItems(101), 2);
    EXPECT_EQ(BoardItems(3700), 1);
    Play(3);
    // Here 103 lacks its count, and the 101 behind it is not given either: its number stays at 2,
    // while 102 before it has arrived.
    GiveCodeReward({ .RewardType = Prop, .Value1 = "102|1,103,101|1" });
    EXPECT_EQ(BoardItems(102), 1);
    EXPECT_EQ(BoardItems(101), 2);

    // No save is asked for here, so the rewards must have been stored when they were given.
    Kill();
    SetUp();
    EXPECT_EQ(user.diamond, diamonds + 30);
    EXPECT_EQ(BoardItems(102), 1);
}

TEST_F(ContactTest, ACodeWithNothingInItLeavesTheWindowOpen)
{
    CurrentUI().Pop<UIContactUs>();
    Play(1);
    // The first has no count and the second names an id that yields no item. Neither gives
    // anything, so the window stays for another try.
    for (const char* mistake : { "101", "99999|1" })
        GiveCodeReward({ .RewardType = CloudReward::RewardCodeGives::Prop, .Value1 = mistake });
    Play(1);
    EXPECT_TRUE(IsShown("UIContactUs"));
    EXPECT_EQ(BoardItems(99999), 0);
}
}

#include "events/CloudInviterData.h"

#include <gtest/gtest.h>

TEST(CloudInviterDataTest, EachMilestoneHasItsOwnMark)
{
    using enum CloudInviterData::Milestone;
    CloudInviterData inviter;
    inviter.SetMark(fiveTen, 1);
    EXPECT_EQ(inviter.Mark(fiveTen), 1);
    EXPECT_EQ(inviter.Mark(fourTen), 0);
    EXPECT_EQ(inviter["fiveTen"], 1);
    EXPECT_EQ(inviter.openId(), "");
}

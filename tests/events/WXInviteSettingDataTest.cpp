#include "events/WXInviteSettingData.h"

#include "engine/core/JsonRecords.h"

#include <gtest/gtest.h>

TEST(WXInviteSettingDataTest, IsReadLikeOtherSettings)
{
    const auto settings = QVJson::FromEngineJson<WXInviteSettingData>(
        R"({ "InviteList": [{ "InviteCount": 3, "commonReward": { "type": 1, "count": 50 } }, {}] })");
    ASSERT_TRUE(settings);
    ASSERT_EQ(settings->InviteList.size(), 2u);
    EXPECT_EQ(settings->InviteList[0].commonReward.type, MergeReward::RewardType::Diamond);
    EXPECT_EQ(settings->InviteList[1].InviteCount, 0);
}

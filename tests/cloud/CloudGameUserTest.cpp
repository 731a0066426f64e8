#include "cloud/CloudGameUser.h"
#include "support/CloudTest.h"

namespace {
class CloudGameUserTest : public CloudTest { };
}

TEST_F(CloudGameUserTest, WhatItSaysOfThePlayerIsThereAtHisNextLogin)
{
    const auto anna = LogIn("anna");
    anna->SetAvailabeStage(1);
    anna->SetFinishedStageCount(2);
    anna->SetAvailabeChapter(3);
    anna->SetAvailabeRoom(4);
    anna->SetVersion("5");
    anna->SetHeadUrl("6");
    anna->SetChapter1("7");
    anna->SetChapter2("8");
    anna->SetDisplayName("User001");
    int saved = 0;
    anna->Save([&] { ++saved; });
    Wait();
    EXPECT_EQ(saved, 1);

    const auto again = LogIn("anna");
    EXPECT_EQ(again->AvailabeStage(), 1);
    EXPECT_EQ(again->FinishedStageCount(), 2);
    EXPECT_EQ(again->AvailabeChapter(), 3);
    EXPECT_EQ(again->AvailabeRoom(), 4);
    EXPECT_EQ(again->Version() + again->HeadUrl() + again->Chapter1() + again->Chapter2(), "5678");
    EXPECT_EQ(again->DisplayName(), "User" + std::to_string(anna->NumberId()));
    EXPECT_EQ(LogIn("bea")->AvailabeStage(), 0);
}

TEST_F(CloudGameUserTest, ItsSmallRecordsAreKeptWhereItShares)
{
    const auto anna = LogIn("anna");
    const CloudBucket shared("GameUserShareData");
    anna->SetShareDataBucket(shared);
    anna->PublicData.SetSentiment(3);
    Save(anna->PublicData);
    const auto found = Find(shared);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(CloudUserPublicData(found[0]).Sentiment(), 3);

    EXPECT_EQ(CloudUserUseCode()["DataType"], 3);
    auto code = anna->CreatePublicData<CloudUserUseCode>();
    code.SetRewordCode("CATNAP26");
    EXPECT_EQ(code.All(), (Json { { "Value1", "CATNAP26" } })) << "its kind is told by what it holds";
}

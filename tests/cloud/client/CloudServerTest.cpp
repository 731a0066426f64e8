#include "support/CloudTest.h"

namespace {
class CloudServerTest : public CloudTest { };
}

TEST_F(CloudServerTest, ARestartLosesNothing)
{
    const std::string file = folder / "cloud.sqlite";
    for (const bool isFirst : { true, false }) {
        CloudServer kept(file);
        TestServer web;
        kept.Serve(web);
        CloudInitializing::SetUrl(web.Url());
        LogIn("anna");
        CloudObject note { CloudBucket("Notes") };
        note.Set("n", 1);
        if (isFirst)
            Save(note);
        EXPECT_EQ(Find(CloudBucket("Notes")).size(), 1u);
    }
}

// Or one purchase would pay on every account that a phone has seen.
TEST_F(CloudServerTest, AnOrderBelongsToTheFirstAccountThatNamesIt)
{
    const auto claim = [](const char* transaction) {
        CloudObject order { CloudBucket("PaidOrderTable") };
        order.Set("transaction", transaction);
        return std::pair(Save(order).responseCode, order);
    };
    LogIn("anna");
    const CloudObject hers = claim("T1").second;
    EXPECT_EQ(claim("T1").first, 409);
    EXPECT_EQ(Run([&](CloudCallback onEnd) { hers.Delete(std::move(onEnd)); }).responseCode, 403);
    LogIn("bea");
    EXPECT_EQ(claim("T1").first, 409);
    EXPECT_EQ(claim("T2").first, 200);
    CloudObject sly { CloudBucket("PaidOrderTable") };
    sly.Set("transaction", "T1");
    sly.SetOnePerUser();
    EXPECT_EQ(Save(sly).responseCode, 409);
    EXPECT_EQ(Find(CloudBucket("PaidOrderTable")).size(), 1);
}

TEST_F(CloudServerTest, AnOverwrittenSaveIsKept)
{
    const std::string file = folder / "cloud.sqlite";
    CloudServer kept(file);
    TestServer web;
    kept.Serve(web);
    CloudInitializing::SetUrl(web.Url());
    LogIn("anna");
    CloudObject copy { CloudBucket("UserBigSave") };
    for (const char* save : { "first", "second" }) {
        copy.Set("SavedData", save);
        EXPECT_TRUE(Save(copy).IsSuccess());
    }
    const auto overwritten = Database(file).Run("SELECT fields FROM overwritten");
    ASSERT_EQ(overwritten.size(), 1);
    EXPECT_EQ(overwritten[0][0], R"({"SavedData":"first"})");
}

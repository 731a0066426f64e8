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

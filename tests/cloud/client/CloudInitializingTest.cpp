#include "cloud/client/CloudFileBucket.h"
#include "engine/core/Log.h"
#include "support/CloudTest.h"

#include <gmock/gmock.h>

namespace {
class CloudInitializingTest : public CloudTest { };
}

TEST_F(CloudInitializingTest, ASiteHasItsServerAndAnUnknownOneNone)
{
    EXPECT_EQ(CloudInitializing::GetUrl("US"), server.Url());
    EXPECT_EQ(CloudInitializing::GetUrl("jp"), server.Url());
    EXPECT_EQ(CloudInitializing::GetUrl("moon"), "");
}

TEST_F(CloudInitializingTest, TheLogTellsNobodyHowToLogIn)
{
    std::string log;
    Log::SetSink([&](bool, std::string_view line) { log += line; });
    LogIn("anna", "a password");
    CloudObject note { CloudBucket("Notes") };
    note.Set("word", "hello");
    Save(note);
    Log::SetSink(nullptr);
    EXPECT_THAT(log, testing::HasSubstr("hello"));
    EXPECT_THAT(log, testing::Not(testing::HasSubstr("a password")));
    EXPECT_THAT(log, testing::Not(testing::HasSubstr(CloudInitializing::Current().token)));
}

// Large files have a server of their own, once its address is known.
TEST_F(CloudInitializingTest, FilesGoToTheirServer)
{
    TestServer files;
    httplib::Headers sent;
    files.Post(
        "/api/apps/files/buckets/HeadBucket/query", [&](const httplib::Request& request, auto& response) {
            sent = request.headers;
            response.set_content(R"({"results":[]})", "application/json");
        });
    const Json address { { "AppId", "files" }, { "AppKey", "key" }, { "Token", "theirs" },
        { "Url", files.Url() } };
    Files::Write(folder / "makers.json", Json { { "FileServerBucket", { { "1", address } } } }.dump());
    cloud.Provide(folder / "makers.json");
    LogIn("anna");
    Find(CloudFileBucket("HeadBucket"));
    CloudFileBucket::Forget();
    EXPECT_EQ(sent.find("Authorization")->second, "Bearer theirs");
    EXPECT_EQ(sent.find("x-kii-appkey")->second, "key");
}

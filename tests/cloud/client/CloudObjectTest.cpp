#include "cloud/client/CloudObjectBody.h"
#include "support/CloudTest.h"

namespace {
struct CloudObjectTest : CloudTest {
    // The body of the last request that changed a record.
    std::string lastSent;
    CloudObjectTest()
    {
        server.set_post_routing_handler([this](const httplib::Request& request, const httplib::Response&) {
            if (request.path.find("/objects") != std::string::npos)
                lastSent = request.body;
        });
    }
};
}

TEST_F(CloudObjectTest, ARecordIsCreatedOnceThenSendsItsChanges)
{
    LogIn("anna");
    const CloudBucket bucket("Notes");
    CloudObject note(bucket);
    note.Set("a", 1);
    note.Set("b", "x");
    EXPECT_TRUE(Save(note).IsSuccess());
    EXPECT_EQ(lastSent, R"({"a":1,"b":"x"})");
    EXPECT_FALSE(note.Id().empty());

    lastSent.clear();
    EXPECT_EQ(Save(note).responseCode, 200);
    EXPECT_EQ(lastSent, "");

    CloudObject same = Find(bucket).at(0);
    EXPECT_EQ(same.Id(), note.Id());
    EXPECT_GT(same.ModifyTime(), DateTime { .year = 2020 }.ToTicks());
    same.Set("a", "1"); // reads the same
    same.Set("c", true);
    Save(same);
    EXPECT_EQ(lastSent, R"({"c":true})");
    note.Refresh();
    Wait();
    EXPECT_TRUE(note.Get<bool>("c"));
}

// The server's answer doesn't say what it has made of the change.
TEST_F(CloudObjectTest, AValueThatGoesBackIsSent)
{
    LogIn("anna");
    const CloudBucket bucket("Notes");
    CloudObject note(bucket);
    for (const int value : { 1, 2, 1 }) {
        note.Set("n", value);
        Save(note);
    }
    EXPECT_EQ(Find(bucket).at(0).Get<int>("n"), 1);
}

TEST_F(CloudObjectTest, WhatChangesWhileASaveIsUnderWayIsSentByTheNext)
{
    LogIn("anna");
    const CloudBucket bucket("Notes");
    CloudObject note(bucket);
    note.Set("n", 1);
    note.Save();
    note.Set("n", 2);
    Wait();
    EXPECT_EQ(note.Get<int>("n"), 2);
    note.Save();
    note.Set("n", 3);
    Wait();
    Save(note);
    EXPECT_EQ(Find(bucket).at(0).Get<int>("n"), 3);
}

TEST_F(CloudObjectTest, ASafeSaveNeverReplacesWhatAnotherDeviceHasSaved)
{
    LogIn("anna");
    const CloudBucket bucket("Notes");
    const auto create = [&] {
        CloudObject note(bucket);
        note.SetOnePerUser();
        note.Set("n", 1);
        return Save(note).responseCode;
    };
    EXPECT_EQ(create(), 200);
    EXPECT_EQ(create(), 409);

    CloudObject here = Find(bucket).at(0), there = Find(bucket).at(0);
    const auto change = [&](CloudObject& note, int value) {
        note.Set("n", value);
        return Run([&](auto onEnd) { note.SafeSave(onEnd); }).responseCode;
    };
    EXPECT_EQ(change(here, 2), 200);
    EXPECT_EQ(change(there, 3), 409);
    EXPECT_EQ(change(here, 4), 200);
    EXPECT_EQ(Find(bucket).at(0).Get<int>("n"), 4);
}

TEST_F(CloudObjectTest, MembersReadAsWhatIsAskedFor)
{
    const CloudObject object(CloudBucket("Notes"),
        { { "text", "12" }, { "word", "abc" }, { "half", 2.5 }, { "more", 3.5 }, { "big", 5'000'000'000 },
            { "yes", "True" }, { "null", nullptr }, { "list", { 1 } }, { "_modified", 86'400'000 },
            { "huge", 1e300 }, { "_created", 9'000'000'000'000'000'000 } });
    EXPECT_EQ(object.Get<std::int64_t>("huge", 7), 7);
    EXPECT_GT(object.CreateTime(), object.ModifyTime());
    EXPECT_EQ(object.Get<int>("text"), 12);
    EXPECT_EQ(object.Get<int>("word"), 0);
    EXPECT_EQ(object.Get<int>("half"), 2);
    EXPECT_EQ(object.Get<int>("more"), 4);
    EXPECT_EQ(object.Get<int>("big", 7), 7);
    EXPECT_EQ(object.Get<std::string>("half"), "2.5");
    EXPECT_EQ(object.Get<std::string>("list", "none"), "none");
    EXPECT_TRUE(object.Get<bool>("yes"));
    EXPECT_TRUE(object.Has("null"));
    EXPECT_EQ(object["missing"], "");
    EXPECT_EQ(object.ModifyTime(), (DateTime { .year = 1970, .day = 2 }).ToTicks());
}

TEST_F(CloudObjectTest, PlayersReadAndWriteWhatIsTheirOwn)
{
    LogIn("anna");
    CloudObject note { CloudBucket("Notes") };
    note.Set("secret", "x");
    Save(note);

    LogIn("bea");
    const CloudBucket bucket("Notes");
    EXPECT_TRUE(Find(bucket).empty());
    CloudObject stolen(bucket, note.All());
    EXPECT_EQ(Run([&](auto onEnd) { stolen.Refresh(onEnd); }).responseCode, 403);
    stolen.Set("secret", "y");
    EXPECT_EQ(Save(stolen).responseCode, 403);
    EXPECT_EQ(Run([&](auto onEnd) { stolen.Delete(onEnd); }).responseCode, 403);
    CloudObject mail { CloudBucket("GameMailTable") };
    mail.Set("Account", "0");
    EXPECT_EQ(Save(mail).responseCode, 403);
}

TEST_F(CloudObjectTest, WhoDeletesABucketDeletesWhatIsHis)
{
    const auto clear = [](const char* table) {
        return Run([&](CloudCallback onEnd) { CloudBucket(table).Delete(std::move(onEnd)); }).responseCode;
    };
    const auto write = [] {
        CloudObject note { CloudBucket("Notes") };
        note.Set("n", 1);
        Save(note);
    };
    LogIn("anna");
    write();
    LogIn("bea");
    write();
    EXPECT_EQ(clear("Notes"), 200);
    EXPECT_TRUE(Find(CloudBucket("Notes")).empty());
    for (const char* table : { "PaidOrderTable", "RacePlayerTable" })
        EXPECT_EQ(clear(table), 403) << table;
    LogIn("anna");
    EXPECT_EQ(Find(CloudBucket("Notes")).size(), 1u);
}

TEST_F(CloudObjectTest, ABodyIsKeptAndCanBePublished)
{
    LogIn("anna");
    CloudObject picture { CloudBucket("HeadBucket") };
    picture.Set("of", "a cat");
    Save(picture);
    const std::string bytes("\xff\xd8\0\x01", 4);
    EXPECT_TRUE(Run([&](auto onEnd) { picture.Body().UploadImgBody(bytes, onEnd); }).IsSuccess());
    std::string read, url;
    picture.Body().DownLoadText([&](const std::string& text, const CloudRequestState&) { read = text; });
    picture.Body().Publish([&](const std::string& address) { url = address; });
    Wait();
    EXPECT_EQ(read, bytes);
    ASSERT_TRUE(url.starts_with(server.Url())) << url;
    EXPECT_EQ(httplib::Client(server.Url()).Get(url.substr(server.Url().size()))->body, bytes);
}

// What a broken or foreign server says ends as a failure, and the record stays as it was.
TEST_F(CloudObjectTest, NonsenseIsAFailure)
{
    const std::pair<const char*, WebRequestResult> cases[] { { "", WebRequestResult::DataProcessingError },
        { "<html>", WebRequestResult::DataProcessingError }, { "[1]", WebRequestResult::ProtocolError },
        { R"({"objectID":7})", WebRequestResult::ProtocolError } };
    for (const auto& [answer, result] : cases) {
        TestServer liar;
        liar.Post(".*",
            [answer = answer](const auto&, auto& response) { response.set_content(answer, "text/plain"); });
        CloudInitializing::SetUrl(liar.Url());
        CloudObject note { CloudBucket("Notes") };
        note.Set("n", 1);
        EXPECT_EQ(Save(note).result, result) << answer;
        EXPECT_EQ(note.Id(), "") << answer;
    }
    CloudInitializing::SetUrl("");
    CloudObject note { CloudBucket("Notes") };
    note.Set("n", 1);
    EXPECT_EQ(Save(note).result, WebRequestResult::ConnectionError);
}

#include "cloud/client/CloudServerCodeEntry.h"
#include "support/CloudTest.h"

namespace {
class CloudUserTest : public CloudTest { };
}

TEST_F(CloudUserTest, AnAccountIsMadeOnceAndOpensWithItsPasswordOnly)
{
    const auto user = LogIn("anna");
    EXPECT_EQ(user->Account(), "anna");
    EXPECT_GT(user->NumberId(), 0);
    EXPECT_EQ(Run([&](auto onEnd) { user->Register(onEnd); }).responseCode, 409);

    const auto stranger = std::make_shared<CloudUser>();
    stranger->SetCredentials({ "anna", "87654321" });
    EXPECT_EQ(Run([&](auto onEnd) { stranger->Login(onEnd); }).responseCode, 401);
    EXPECT_EQ(stranger->UserId(), "");
}

TEST_F(CloudUserTest, AnAccountIsFoundByItsNumberAndByItsOwnNameAlone)
{
    const auto anna = LogIn("anna"), bea = LogIn("bea");
    const auto find = [](const char* name, const Json& value) {
        const auto user = std::make_shared<CloudUser>();
        user->Set(name, value);
        Run([&](auto onEnd) { user->Refresh(onEnd); });
        return user->UserId();
    };
    EXPECT_EQ(find("numid", anna->NumberId()), anna->UserId());
    EXPECT_EQ(find("numid", 7), "");
    EXPECT_EQ(find("loginName", "bea"), bea->UserId());
    EXPECT_EQ(find("loginName", "anna"), "");
}

TEST_F(CloudUserTest, ATokenLogsInAfterARestartAndIsKeptWhereSecretsAre)
{
    const std::string id = LogIn("anna")->UserId();
    const std::string token = CloudInitializing::Current().token;
    CloudInitializing::SetToken(token); // from now on he is the player of this device
    Preferences::Save();
    for (const char* file : { "preferences.json", "secrets.json" })
        EXPECT_EQ(Files::Read(folder / file).value_or("").find(token), std::string::npos) << file;

    CloudInitializing::Init(nullptr, "test", "us");
    EXPECT_EQ(CloudInitializing::Current().token, "");
    CloudInitializing::DetectToken();
    const auto user = std::make_shared<CloudUser>();
    EXPECT_TRUE(Run([&](auto onEnd) { user->LoginWithToken(onEnd); }).IsSuccess());
    EXPECT_EQ(user->UserId(), id);

    CloudInitializing::SetToken("");
    CloudInitializing::DetectToken();
    const auto nobody = std::make_shared<CloudUser>();
    EXPECT_EQ(Run([&](auto onEnd) { nobody->LoginWithToken(onEnd); }).responseCode, 401);
}

TEST_F(CloudUserTest, AnOlderTokenMovesIntoTheSecureStore)
{
    DB::SetString("kiitoken", "from the save");
    CloudInitializing::DetectToken();
    CloudInitializing::DetectToken();
    EXPECT_EQ(CloudInitializing::Current().token, "from the save");
    EXPECT_FALSE(DB::HasKey("kiitoken"));
}

TEST_F(CloudUserTest, OnlyChangedFieldsAreSent)
{
    const auto user = LogIn("anna");
    std::vector<std::string> sent;
    user->OnFieldsChange.Add([&](const std::string& field) { sent.push_back(field); });
    const auto update = [&](auto onEnd) { user->Update(onEnd); };
    EXPECT_TRUE(Run(update).IsSuccess());
    EXPECT_TRUE(sent.empty());

    user->SetDisplayName("Anna");
    user->SetLoginTime(user->ServerTime());
    EXPECT_TRUE(Run(update).IsSuccess());
    EXPECT_TRUE(Run(update).IsSuccess());
    EXPECT_EQ(sent, std::vector<std::string> { "DisplayName" });
    EXPECT_EQ(LogIn("anna")->DisplayName(), "Anna");
    EXPECT_THROW(std::make_shared<CloudUser>()->Update({}), std::logic_error);
}

TEST_F(CloudUserTest, TheServersClockIsKnownFromTheLoginOn)
{
    TestServer ahead;
    std::string time = "2150-06-01T12:00:00Z";
    ahead.Get("/api/apps/test/users/me", [&time](const auto&, httplib::Response& response) {
        response.set_content(Json { { "_id", "1" }, { "_time", time } }.dump(), "application/json");
    });
    CloudInitializing::SetUrl(ahead.Url());
    const auto user = std::make_shared<CloudUser>();
    Run([&](auto onEnd) { user->LoginWithToken(onEnd); });
    EXPECT_EQ(DateTime::FromTicks(user->ServerTime()).year, 2150);
    EXPECT_FALSE(user->Has("_time"));

    time = "soon";
    EXPECT_EQ(Run([&](auto onEnd) { user->LoginWithToken(onEnd); }).result, WebRequestResult::ProtocolError);
}

TEST_F(CloudUserTest, APlatformVouchesForItsPlayers)
{
    httplib::Client platform(server.Url());
    const auto signIn = [&](const char* name) {
        return Json::parse(
            platform
                .Post("/platforms/google/sign-in", Json { { "player", name } }.dump(), "application/json")
                ->body);
    };
    const Json anna = signIn("Anna"), bea = signIn("Bea");
    EXPECT_EQ(signIn("Anna")["id"], anna["id"]);
    const auto user = std::make_shared<CloudUser>();
    const auto enter = [&](auto onEnd) { user->Register(onEnd); };

    user->SetCredentials({ anna["id"], bea["proof"], "google" });
    EXPECT_EQ(Run(enter).responseCode, 401);
    user->SetCredentials({ anna["id"], anna["proof"], "google" });
    EXPECT_TRUE(Run(enter).IsSuccess());
    EXPECT_TRUE(Run([&](auto onEnd) { user->Login(onEnd); }).IsSuccess());
    // Somebody who only knows her id gets an account of his own.
    EXPECT_NE(LogIn(anna["id"])->UserId(), user->UserId());
}

TEST_F(CloudUserTest, PlayersDeleteOnlyThemselves)
{
    LogIn("anna");
    LogIn("bea");
    const auto clear = [&](const char* name) {
        int status = 0;
        CloudServerCodeEntry::Execute("clear_user1", { { "loginName", name } },
            [&](const Json&, const CloudRequestState& state) { status = state.responseCode; });
        Wait();
        return status;
    };
    EXPECT_EQ(clear("anna"), 403);
    EXPECT_EQ(clear("bea"), 200);
    EXPECT_EQ(clear("bea"), 401);
}

// Some servers still have it.
TEST_F(CloudUserTest, TheOlderFormOfAccountsIsUnderstood)
{
    const Json account { { "userID", "u1" }, { "loginName", "anna" }, { "emailAddress", "812@somewhere" } };
    TestServer older;
    std::vector<std::string> asked;
    const auto answer = [&](const Json& content) {
        return [&, content](const httplib::Request& request, httplib::Response& response) {
            asked.push_back(request.method + " " + request.path + " " + request.body);
            response.set_header("Date", "Mon, 01 Jun 2150 20:00:00 +0800");
            response.set_content(content.dump(), "application/json");
        };
    };
    older.Post("/api/oauth2/token", answer({ { "id", "u1" }, { "access_token", "t" } }));
    older.Get("/api/apps/test/users/(.+)", answer(account));
    older.Post("/api/apps/test/users/u1", answer(Json::object()));
    Files::Write(folder / "resources/CloudServerSetting.json",
        Json { { "servers", { { { "sites", { "cn" } }, { "url", older.Url() }, { "type", 1 } } } } }.dump());
    Resources::Clear();
    CloudInitializing::Init(nullptr, "test", "cn");

    const auto user = std::make_shared<CloudUser>();
    user->SetCredentials({ "anna", "12345678" });
    EXPECT_TRUE(Run([&](auto onEnd) { user->Login(onEnd); }).IsSuccess());
    EXPECT_EQ(user->UserId(), "u1");
    EXPECT_EQ(user->NumberId(), 812);
    const DateTime time = DateTime::FromTicks(user->ServerTime());
    EXPECT_EQ(time.year, 2150);
    EXPECT_EQ(time.hour, 12);
    user->SetDisplayName("Anna");
    EXPECT_TRUE(Run([&](auto onEnd) { user->Update(onEnd); }).IsSuccess());
    EXPECT_EQ(asked.back(), R"(POST /api/apps/test/users/u1 {"DisplayName":"Anna"})");
}

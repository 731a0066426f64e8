#include "cloud/MailManager.h"
#include "cloud/LoginTest.h"
#include "framework/LocalizationManager.h"
#include "framework/LocalizationSettingData.h"
#include "framework/app/TestApp.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {
constexpr int Build = 120;

// A player on two phones, who has come far enough for mail.
class MailManagerTest : public LoginTest {
protected:
    MailManagerTest()
    {
        Clock::UseVirtualTime(DateTime { .year = 2026, .month = 3, .day = 1, .hour = 12 }.ToTicks());
        Scene::Clear();
        Node* node = Node::Create("Loader");
        node->SetActive(false);
        node->Add<TestLoader>()->buildVersionNum = Build;
        node->SetActive(true);
        ModuleSwitch::Instance = std::make_shared<ModuleSwitch>();
        ModuleSwitch::Instance->Mail.cloudKey = "Mail";
        ModuleSwitch::Instance->Mail.state = true;
        LocalUser::Current().mergeLevel = MailManager::OpenLevel;
    }
    ~MailManagerTest() override
    {
        LocalUser::Current().mergeLevel = 1;
        ModuleSwitch::Instance = nullptr;
        Scene::Clear();
    }

    // Letters by id; each gets its id as its English title.
    void Write(const std::map<std::string, Json>& letters)
    {
        Json tables;
        for (const auto& [id, letter] : letters) {
            tables["GameMailTable"][id]
                = Json { { "Account", "0" }, { "StartVersion", 0 }, { "EndVersion", 0 }, { "MailType", 1 } };
            if (letter.is_object())
                tables["GameMailTable"][id].update(letter);
            tables["LocalizationMailTable"][id + "_en"]
                = { { "MailID", id }, { "Language", "English" }, { "Title", id }, { "Content", "Hello!" } };
        }
        Files::Write(folder / "makers.json", tables.dump());
        cloud.Provide(folder / "makers.json");
    }

    void TakePhone(const std::string& name)
    {
        Preferences::Save();
        DB::Save();
        Preferences::Open(folder / (name + ".json"));
        DB::Open(folder / (name + ".save"));
        box.emplace();
        Load();
    }
    void Load()
    {
        box->Load();
        Wait();
    }
    MailManager::Mail Find(const std::string& id) const
    {
        for (const MailManager::Mail& mail : box->GetMailList())
            if (mail.Id() == id)
                return mail;
        throw std::runtime_error("There is no letter " + id);
    }
    std::vector<std::string> Letters() const
    {
        std::vector<std::string> ids;
        for (const MailManager::Mail& mail : box->GetMailList())
            ids.push_back(mail.Id());
        return ids;
    }
    // Whether it brings its presents.
    bool Accept(const std::string& id)
    {
        std::vector<bool> answers;
        box->AcceptMail(Find(id), [&](bool isOurs) { answers.push_back(isOurs); });
        Wait();
        EXPECT_EQ(answers.size(), 1);
        return answers.at(0);
    }

    std::optional<MailManager> box;
};
}

TEST_F(MailManagerTest, LettersReachThoseForWhomTheyAre)
{
    AutoLogin();
    const std::string normal
        = R"({"mailSetting":{"$type":"CloudMailSettingData_NormalReward, Any","rewards":{}}})";
    const std::string upgrade = R"({"mailSetting":{"$type":"CloudMailSettingData_Upgrade, Any"}})";
    Write({
        { "everybody", {} },
        { "me", { { "Account", login->Account() } } },
        { "somebody else", { { "Account", "somebody" } } },
        { "from 110 to 130", { { "EndVersion", 110 }, { "StartVersion", 130 } } },
        { "until 110", { { "StartVersion", 110 } } },
        { "from 130", { { "EndVersion", 130 } } },
        { "presents", { { "ExtraData", normal } } },
        { "nothing more", { { "ExtraData", "BsonNull" } } },
        { "for older players",
            { { "EndVersion", Build }, { "StartVersion", Build }, { "ExtraData", upgrade } } },
        { "broken", { { "ExtraData", "{" } } },
        { "unknown", { { "ExtraData", R"({"mailSetting":{"$type":"Sheep, Any"}})" } } },
    });
    TakePhone("old");
    ASSERT_TRUE(box->IsLoadOK());
    EXPECT_THAT(
        Letters(), UnorderedElementsAre("everybody", "me", "from 110 to 130", "presents", "nothing more"));
    EXPECT_EQ(box->GetNoReadCount(), 5);

    LocalUser::Current().mergeLevel = MailManager::OpenLevel - 1;
    Load();
    EXPECT_FALSE(box->IsLoadOK());
    LocalUser::Current().mergeLevel = MailManager::OpenLevel;
    box->LoadFirst();
    Wait();
    EXPECT_TRUE(box->IsLoadOK());
}

TEST_F(MailManagerTest, PresentsArriveOnceForAllPhones)
{
    Write({ { "a", {} }, { "b", {} }, { "notice", { { "MailType", 0 } } } });
    AutoLogin();
    TakePhone("old");
    EXPECT_TRUE(Accept("a"));
    EXPECT_FALSE(Accept("a"));
    EXPECT_TRUE(Accept("notice"));
    EXPECT_FALSE(Accept("notice"));

    TakePhone("new");
    EXPECT_TRUE(box->IsAccept(Find("a")));
    EXPECT_FALSE(Accept("a"));
    EXPECT_TRUE(Accept("notice")) << "Each phone has its own";
    EXPECT_TRUE(Accept("b"));
    TakePhone("old");
    EXPECT_EQ(box->GetNoReadCount(), 0);
}

// The other phone takes it after this one has looked and before it has said so.
TEST_F(MailManagerTest, OfTwoPhonesAtTheSameMomentOneGetsThePresents)
{
    Write({ { "a", {} }, { "b", {} } });
    AutoLogin();
    TakePhone("old");
    std::atomic<bool> isFirst = true;
    const Json record { { "coverid", 1 }, { "Account", login->Account() },
        { "AcceptMailList", R"({"data":["a"]})" }, { "By_a", "the other phone" } };
    server.set_pre_routing_handler([&](const httplib::Request& request, httplib::Response&) {
        if (request.path.ends_with("/UserMailTable/objects") && isFirst.exchange(false)) {
            httplib::Headers headers = request.headers;
            headers.erase("Content-Length");
            httplib::Client(server.Url()).Post(request.path, headers, record.dump(), "application/json");
        }
        return httplib::Server::HandlerResponse::Unhandled;
    });
    EXPECT_FALSE(Accept("a"));
    EXPECT_FALSE(isFirst);
    EXPECT_TRUE(box->IsAccept(Find("a")));
    EXPECT_TRUE(Accept("b"));
    server.set_pre_routing_handler(nullptr);
}

TEST_F(MailManagerTest, NoPresentIsLostOnTheWay)
{
    Write({ { "a", {} }, { "b", {} } });
    AutoLogin();
    TakePhone("old");
    LoseServer();
    EXPECT_FALSE(Accept("a"));
    EXPECT_FALSE(box->IsAccept(Find("a")));
    FindServer();
    EXPECT_TRUE(Accept("a"));

    // The game is killed before it has saved them.
    DB::Open(folder / "empty.save");
    EXPECT_FALSE(box->IsAccept(Find("a")));
    EXPECT_TRUE(Accept("a"));
    EXPECT_FALSE(Accept("a"));
}

// The answer comes while a save from the cloud takes this one's place, and nothing can be stored.
TEST_F(MailManagerTest, PresentsWaitForASaveThatCanKeepThem)
{
    Write({ { "a", {} } });
    AutoLogin();
    TakePhone("old");
    bool isOurs = true;
    box->AcceptMail(Find("a"), [&](bool answer) { isOurs = answer; });
    DB::LockWrite();
    Wait();
    DB::UnlockWrite();
    EXPECT_FALSE(isOurs);
    EXPECT_TRUE(Accept("a"));
    EXPECT_FALSE(Accept("a"));
}

// He can't wait for the answer. Whose list it is, and where it belongs, was clear before.
TEST_F(MailManagerTest, WhoLogsOutMeanwhileFindsHisListAgain)
{
    Write({ { "a", {} }, { "b", {} } });
    TakePhone("old");
    AutoLogin();
    Load();
    box->AcceptMail(Find("a"), {});
    login->LogOut();
    Wait();
    AutoLogin();
    Load();
    EXPECT_TRUE(Accept("b"));
}

TEST_F(MailManagerTest, AnotherAccountHasAcceptedNothing)
{
    Write({ { "a", {} }, { "b", {} } });
    AutoLogin();
    TakePhone("old");
    EXPECT_TRUE(Accept("a"));
    social->Login({}, {}, SocialPlatform::Google);
    TestPlatform::answer(PlatformAccount::Outcome::Success, SignedIn("Anna"));
    Wait();
    Load();
    EXPECT_TRUE(Accept("b"));
    EXPECT_FALSE(Accept("a")) << "This game has had its presents";

    TakePhone("new");
    EXPECT_FALSE(box->IsAccept(Find("a")));
    EXPECT_TRUE(box->IsAccept(Find("b")));
}

TEST_F(MailManagerTest, LettersStayForAWeekUnlessTheyAreThrownAway)
{
    Write({ { "a", {} }, { "b", {} }, { "c", {} } });
    AutoLogin();
    TakePhone("old");
    Accept("a");
    box->DeleteAllAccept();
    EXPECT_THAT(Letters(), ElementsAre("b", "c"));
    Accept("b");
    box->SortGameMailList();
    EXPECT_THAT(Letters(), ElementsAre("c", "b"));

    Clock::Shift(6 * TicksPerDay);
    Write({ { "b", { { "Account", "somebody" } } }, { "d", {} } });
    Load();
    EXPECT_THAT(Letters(), UnorderedElementsAre("c", "d"));
    EXPECT_EQ(box->GetPassTimeTicks(Find("c")), 6 * TicksPerDay);
    Clock::Shift(TicksPerDay);
    Load();
    EXPECT_THAT(Letters(), ElementsAre("d"));
    Clock::Shift(-7 * TicksPerDay);
    Load();
    EXPECT_THAT(Letters(), ElementsAre("d")) << "What is gone does not come back";
}

TEST_F(MailManagerTest, ALetterWithoutWordsIsLeftOut)
{
    Write({ { "a", {} }, { "b", {} }, { "c", {} } });
    Files::Write(folder / "more.json", R"({ "LocalizationMailTable": {
        "a_ja": { "MailID": "a", "Language": "Japanese", "Title": "A", "Content": "" },
        "b_ja": { "MailID": "b", "Language": "Japanese", "Title": "BsonNull", "Content": "" },
        "c_en": { "MailID": "c", "Language": "English", "Title": " ", "Content": "" } } })");
    cloud.Provide(folder / "more.json");
    AutoLogin();
    LocalizationSettingData::Instance = std::make_shared<LocalizationSettingData>();
    LocalizationSettingData::Instance->activeLanguages = { GameLanguage::English, GameLanguage::Japanese };
    LocalizationManager::SetCurLanguage(GameLanguage::Japanese);
    TakePhone("old");
    LocalizationManager::SetCurLanguage(GameLanguage::English);
    LocalizationSettingData::Instance = nullptr;
    EXPECT_THAT(Letters(), ElementsAre("a", "b"));
    EXPECT_EQ(box->GetMailLocalization(Find("a"))->Title(), "A");
    EXPECT_EQ(box->GetMailLocalization(Find("b"))->Title(), "b");
}

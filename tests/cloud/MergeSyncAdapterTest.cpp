#include "cloud/MergeSyncAdapter.h"
#include "board/MergeTaskManager.h"
#include "cloud/CloudLoginManager.h"
#include "cloud/MailManager.h"
#include "cloud/SocialLoginManager.h"
#include "cloud/client/CloudBucket.h"
#include "cloud/sync/SaveProgress.h"
#include "economy/GameRewardManager.h"
#include "economy/SubTaskManager.h"
#include "engine/core/Random.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/text/Text.h"
#include "events/SubGameManager.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/hat_lottery/HatLotteryManager.h"
#include "framework/App.h"
#include "home/RoomOrderManager.h"
#include "home/UserRoomManager.h"
#include "local_services/cloud/CloudServer.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shell/MergeProjectSetting.h"
#include "shop/ShopManager.h"
#include "shop/gifts/StartGiftManager.h"
#include "soak/HeadlessGame.h"
#include "soak/TirelessPlayer.h"
#include "support/TestServer.h"
#include "ui/StateUI.h"

#include <regex>

namespace {
// Anna, who has two phones.
class MergeSyncAdapterTest : public GameTest {
protected:
    MergeSyncAdapterTest()
    {
        cloud.Serve(web);
        server = web.Url();
    }

    void TakePhone(const std::string& name)
    {
        Stop();
        for (const char* part : { "save", "save.old", "data" }) {
            const std::filesystem::path used = folder / part;
            if (std::filesystem::exists(used))
                std::filesystem::rename(used, folder / (phone + "." + part));
            if (const std::string other = folder / (name + "." + part); std::filesystem::exists(other))
                std::filesystem::rename(other, used);
        }
        phone = name;
    }
    void GoHome()
    {
        Start();
        MergeProjectSetting::GetCurrent()->code = edition;
        EnterHome();
    }
    void SignIn()
    {
        Preferences::SetString("LocalPlayer_google", "Anna"); // her phone knows her
        SocialLoginManager::Instance()->Login({}, {}, SocialPlatform::Google);
        ASSERT_TRUE(PlayUntil(LongEnough,
            [] { return SocialLoginManager::Instance()->CurrentLoginState() == SocialLoginState::Success; }));
    }
    static void Reach(int level)
    {
        LocalUser::Current().mergeLevel = level;
        DB::SetInt("MergeLevel", level);
        LocalUser::Current().SaveUserData();
    }

    std::optional<CloudObject> CloudCopy()
    {
        std::optional<std::vector<CloudObject>> copies;
        CloudBucket("UserBigSave").Query({}, [&](const auto& found, const auto&) { copies = found; });
        PlayUntil(LongEnough, [&] { return copies.has_value(); });
        return copies && !copies->empty() ? std::optional(copies->front()) : std::nullopt;
    }
    int CloudLevel()
    {
        const auto copy = CloudCopy();
        return copy ? SaveProgress::Of(copy->Get<std::string>("SavedData")).level : 0;
    }
    bool IsAsked()
    {
        return PlayUntil(LongEnough, [] { return IsShown("UIMessageBox"); });
    }
    void Agree()
    {
        ASSERT_TRUE(IsAsked());
        Click("ButtonCenter");
        ASSERT_TRUE(PlayUntil(LongEnough, DB::IsWriteLocked));
    }
    void SendSave()
    {
        MergeSyncAdapter::Instance()->ForceUploadToCloud();
        Play(2);
    }

    // The save without what each phone has of its own: launches, the shelf that it fills by its own clock, and more.
    static std::string Image(std::vector<std::string> own = {})
    {
        LocalUser::Current().SaveUserData();
        Json values = Json::parse(DB::LoadRawBytes())["values"];
        own.insert(own.end(), { "TodayLoginCount", "FsUserDataKey" });
        for (const std::string& key : own)
            values.erase(key);
        values.erase(fmt::format("VersionFirstLoadStartState{}", App::Instance()->BuildVersionNum()));
        return std::regex_replace(values.dump(1), std::regex("\\b6[0-9]{17}\\b"), "a time");
    }

    static std::vector<int> Orders()
    {
        std::vector<int> ids;
        for (const TaskItemPtr& order : MergeTaskManager::Instance()->currentTasks)
            ids.push_back(order->id);
        return ids;
    }

    // With money; answers how many diamonds that brings.
    int Buy()
    {
        const auto& row = ShopSettingData::Instance->DiamondItems.front();
        Play(3); // the store opens
        ShopManager::BuyItem(row, [] { GameRewardManager::Instance()->Finished(); });
        EXPECT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UIStoreSheet"); }));
        const int before = LocalUser::Current().diamond;
        Click("StoreBuyBtn");
        EXPECT_TRUE(
            PlayUntil(LongEnough, [&] { return LocalUser::Current().diamond == before + row.diamondCount; }));
        return row.diamondCount;
    }
    bool HasDiamonds(int count)
    {
        return PlayUntil(LongEnough, [&] { return LocalUser::Current().diamond == count; });
    }

    CloudServer cloud { ":memory:" };
    TestServer web;
    std::string phone = "first";
    int edition = 1;
};
}

TEST_F(MergeSyncAdapterTest, TheFurtherSaveIsOfferedUntilItIsTaken)
{
    GoHome();
    Reach(12);
    SignIn();
    SendSave();
    ASSERT_EQ(CloudLevel(), 12);

    TakePhone("second");
    GoHome();
    Reach(3);
    SignIn();
    ASSERT_TRUE(IsAsked());
    SendSave();
    EXPECT_EQ(CloudLevel(), 12) << "Nothing is sent before she has answered";
    Kill();
    GoHome();
    Agree();
    Kill(); // before the home has loaded anew

    GoHome();
    EXPECT_EQ(LocalUser::Current().mergeLevel, 12);
    const std::string replaced = folder / "data/replaced_saves/";
    ASSERT_EQ(Files::List(replaced).size(), 1);
    EXPECT_EQ(SaveProgress::Of(*Files::Read(replaced + Files::List(replaced)[0])).level, 3);
}

// Both speak by the same box, and whoever came second would take the other's words and button.
TEST_F(MergeSyncAdapterTest, TheOfferWaitsForTheEndOfAPurchase)
{
    GoHome();
    Reach(12);
    SignIn();
    SendSave();
    TakePhone("second");
    GoHome();
    Reach(3);
    Play(3); // the store opens
    ShopManager::BuyItem(ShopSettingData::Instance->DiamondItems.front(), nullptr);
    SignIn();
    EXPECT_FALSE(PlayUntil(5, [] { return IsShown("UIMessageBox"); }));
    ASSERT_TRUE(IsShown("UIStoreSheet"));
    Click("StoreCancelBtn");
    ASSERT_TRUE(IsAsked());
    const auto title = [] { return Scene::Find("UIMessageBox(Clone)")->FindDeep("TextTitle")->Get<Text>(); };
    const std::string aboutThePurchase = title()->Value();
    Play(2);
    EXPECT_EQ(title()->Value(), aboutThePurchase);
    Click("ButtonCenter");
    Play(1);
    EXPECT_FALSE(DB::IsWriteLocked()) << "it took nothing in";
    ASSERT_TRUE(IsAsked());
    EXPECT_NE(title()->Value(), aboutThePurchase);
    Agree();
}

TEST_F(MergeSyncAdapterTest, TheSaveOfANewerGameIsNotReplaced)
{
    GoHome();
    Reach(12);
    SignIn();
    SendSave();
    CloudObject copy = *CloudCopy();
    DB::SetInt("AppVer", 1'000'000);
    DB::SetInt("MergeLevel", 9);
    copy.Set("SavedData", DB::LoadRawBytes());
    copy.Save();
    ASSERT_TRUE(PlayUntil(LongEnough, [this] { return CloudLevel() == 9; }));
    Stop();
    GoHome();
    Reach(12);
    Play(3);
    SendSave();
    EXPECT_EQ(CloudLevel(), 9);
}

// Also when another phone's save, or that of a home from before, takes the place of the one that had it.
TEST_F(MergeSyncAdapterTest, WhatWasPaidForIsInEachSaveOfTheAccount)
{
    GoHome();
    const int first = LocalUser::Current().diamond;
    SignIn();
    int owned = first + Buy();
    Play(5); // the account hears of it
    SendSave();

    TakePhone("second");
    GoHome();
    Reach(12);
    SignIn();
    EXPECT_TRUE(HasDiamonds(owned));
    SendSave();

    TakePhone("first");
    GoHome();
    Agree();
    EXPECT_TRUE(HasDiamonds(owned));

    TakePhone("third");
    GoHome();
    owned += Buy(); // as a guest
    SignIn();
    Play(5);
    UIWindowManager::Instance()->ClosePop(); // news that came first
    Agree();
    EXPECT_TRUE(HasDiamonds(owned));
    SendSave();
    Play(5);
    EXPECT_EQ(LocalUser::Current().diamond, owned) << "once";
}

// The letter is done for all her phones, so that its present must be in the save that they get.
TEST_F(MergeSyncAdapterTest, ThePresentOfALetterIsInTheCloudAtOnce)
{
    Files::Write(folder / "makers.json", R"({
        "GameMailTable": { "a": { "Account": "0", "StartVersion": 0, "EndVersion": 0, "MailType": 1, "ExtraData":
            { "mailSetting": { "$type": "CloudMailSettingData_NormalReward, Any",
                "rewards": { "mergeRewards": [{ "type": 5, "count": 70 }] } } } } },
        "LocalizationMailTable": { "a_en": { "MailID": "a", "Language": "English", "Title": "A" } } })");
    cloud.Provide(folder / "makers.json");
    GoHome();
    Reach(12);
    SignIn();
    SendSave();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return MailManager::Instance()->IsLoadOK(); }));
    GameBundleManager::OpenPackedBundles();
    Play(3);
    CurrentUI().ClosePop(); // the present for signing in
    Play(1);
    for (const char* button : { "MailBtn", "CellBg", "ClaimButton" }) {
        Click(button);
        Play(1);
    }
    EXPECT_NE(CloudCopy()->Get<std::string>("SavedData").find("GotMail_a"), std::string::npos);
}

// Saves that are kept as files need the app's analytics, which not every phone has.
TEST_F(MergeSyncAdapterTest, WhatWasPaidForAlsoReachesAPhoneThatNoSaveCan)
{
    edition = 305;
    const auto enter = [this] {
        GoHome();
        QuillvanePlugin::Firebase = {};
        SignIn();
    };
    enter();
    const int owned = LocalUser::Current().diamond + Buy();
    Play(5);
    TakePhone("second");
    enter();
    EXPECT_TRUE(HasDiamonds(owned));
}

// Those who look after these editions see how the saves fare.
TEST_F(MergeSyncAdapterTest, FilesReportWhatBecomesOfTheSave)
{
    edition = 305;
    const std::string reports = folder / "data/reports.jsonl";
    Files::Write(reports, "");
    GoHome();
    SignIn();
    Play(40);
    Stop();
    GoHome();
    Play(40);
    std::string told;
    const std::string text = *Files::Read(reports);
    const std::regex event(R"re("SyncTo(\w+:\w+)")re");
    for (std::sregex_iterator found(text.begin(), text.end(), event), end; found != end; ++found)
        told += (*found)[1].str() + " ";
    EXPECT_EQ(told,
        "Client:StartCheck Client:NotFound Cloud:Start Cloud:Success Client:StartCheck Client:DontNeed ");
}

// One letter of the list is wrong when it arrives.
TEST_F(MergeSyncAdapterTest, AnOrderThatContradictsItselfBringsNothing)
{
    GoHome();
    SignIn();
    const int owned = LocalUser::Current().diamond + Buy();
    Play(5); // the account hears of it
    Stop();
    web.set_post_routing_handler([](const httplib::Request& request, httplib::Response& response) {
        if (request.path.ends_with("PaidOrderTable/query"))
            response.body = std::regex_replace(
                response.body, std::regex(R"("transaction":"TEST)"), R"("transaction":"TESU)");
    });
    GoHome();
    SignIn();
    Play(10);
    EXPECT_EQ(LocalUser::Current().diamond, owned);
}

TEST_F(MergeSyncAdapterTest, ACopyThatCannotBeReadIsNotReplaced)
{
    GoHome();
    Reach(12);
    SignIn();
    SendSave();
    const std::string whole = CloudCopy()->Get<std::string>("SavedData");
    const auto flip = [](std::string text) { return text[text.size() / 2] ^= 1, text; };
    const std::string bad[] { whole.substr(0, whole.size() / 2), flip(whole),
        std::regex_replace(whole, std::regex(R"("format":1)"), R"("format":2)") };
    int number = 0;
    for (const std::string& damaged : bad) {
        CloudObject copy = *CloudCopy();
        copy.Set("SavedData", damaged);
        copy.Save();
        Play(1);
        TakePhone("another " + std::to_string(++number));
        GoHome();
        SignIn();
        EXPECT_TRUE(IsAsked()) << number;
        SendSave();
        EXPECT_EQ(CloudCopy()->Get<std::string>("SavedData"), damaged) << number;

        copy = *CloudCopy();
        copy.Set("SavedData", whole); // it was only the way
        copy.Save();
        Click("ButtonCenter");
        ASSERT_TRUE(PlayUntil(90, [] { return MergeSyncAdapter::Instance()->IsWaitingSync(); })) << number;
    }
}

// Something on the way answers from its memory. Each save is large.
TEST_F(MergeSyncAdapterTest, AfterRefusalsTheSaveIsSentLessAndLess)
{
    GoHome();
    SignIn();
    SendSave();
    int sent = 0;
    web.set_pre_routing_handler([&](const httplib::Request& request, httplib::Response& response) {
        if (request.path.find("UserBigSave/objects") == request.path.npos)
            return httplib::Server::HandlerResponse::Unhandled;
        ++sent;
        response.status = 409;
        return httplib::Server::HandlerResponse::Handled;
    });
    MergeSyncAdapter::Instance()->ForceUploadToCloud();
    Play(300);
    EXPECT_GT(sent, 2);
    EXPECT_LT(sent, 10);
}

// Whatever a manager has kept of the old save would get into the new one.
TEST_F(MergeSyncAdapterTest, WhatIsTakenInIsLikeAFreshStart)
{
    const std::string played = folder / "played";
    std::filesystem::create_directory(played);
    {
        Random::Seed(1);
        HeadlessGame game(DefaultOptions().contentFolder, played);
        TirelessPlayer player(game, 20);
        const auto hasSideOrder
            = [] { return SubTaskManager::Instance() && SubTaskManager::Instance()->HasTask(); };
        while (!hasSideOrder() && player.Play()) { }
        game.SaveAndRestart();
    }
    std::filesystem::copy_file(played + "/save.json", folder / "save");
    GoHome();
    SignIn();
    SendSave();
    const std::string fresh = Image();
    const std::vector<int> orders = Orders();

    TakePhone("second");
    GoHome();
    SignIn();
    Agree();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return !DB::IsWriteLocked() && HudManager::IsShowOver(); }));
    EXPECT_EQ(Image(), fresh);
    EXPECT_EQ(Orders(), orders);
}

// Offers, days and seasons end between the upload and the day on which another phone takes the home in.
TEST_F(MergeSyncAdapterTest, WhatHasEndedMeanwhileEndsOnTheOtherPhoneToo)
{
    const std::vector<std::string> launches { "OpenAppCount", "EveryDayFlag", "PerDayItems", "TotalPlayTime",
        "LogedStartDiscount" };
    GoHome();
    Reach(25);
    Stop();
    GoHome(); // everything opens
    SignIn();
    Play(3);
    ASSERT_FALSE(StartGiftManager::Closed());
    SendSave();

    Clock::Shift(40 * TicksPerDay);
    const std::string cloudServer = std::exchange(server, "http://127.0.0.1:1");
    Stop();
    GoHome();
    Play(3);
    const std::string stayed = Image(launches);

    server = cloudServer;
    TakePhone("second");
    GoHome();
    SignIn();
    HudManager::PageTo(HudManager::ShopPage); // it, too, asks what there is
    Agree();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return !DB::IsWriteLocked() && HudManager::IsShowOver(); }));
    Play(3);
    EXPECT_TRUE(StartGiftManager::Closed());
    EXPECT_EQ(Image(launches), stayed);
}

// The other phone had older content: a piece stood in for a better one, and it knew a room that this one lacks.
TEST_F(MergeSyncAdapterTest, AHomeFromOtherContentStaysMended)
{
    constexpr int Better = 1, StandIn = 2, Style = 2, UnknownRoom = 99, NextRoom = 2;
    GoHome();
    Reach(12);
    SignIn();
    const int first = RoomOrderManager::GetRoomId(0), second = RoomOrderManager::GetRoomId(1),
              third = RoomOrderManager::GetRoomId(NextRoom);
    DB::SetString("UserLocalRoomOrder",
        fmt::format(R"({{ "orders": [{}, {}, {}, {}] }})", first, second, UnknownRoom, third));
    DB::SetString("UserRoomData0",
        fmt::format(R"({{ "roomId": {}, "furnitures": [{{ "furnitureId": {} }}] }})", first, StandIn));
    DB::SetString("UserRoomData0_Kept",
        fmt::format(R"({{ "originals": [{{ "furnitureId": {}, "currentObjId": {} }}], "standIns": [{}] }})",
            Better, Style, StandIn));
    SendSave();

    TakePhone("second");
    GoHome();
    SignIn();
    Agree();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return !DB::IsWriteLocked() && HudManager::IsShowOver(); }));
    UserRoomManager& rooms = *UserRoomManager::Instance();
    EXPECT_FALSE(rooms.GetFurniture(0, StandIn));
    rooms.JumpToNewRoom(NextRoom);
    rooms.UnlockFurniture(NextRoom, StandIn);
    Stop();
    GoHome();
    EXPECT_EQ(UserRoomManager::Instance()->GetFurniture(0, Better)->currentObjId, Style);
    EXPECT_EQ(RoomOrderManager::GetRoomId(NextRoom), third);
    EXPECT_TRUE(UserRoomManager::Instance()->GetFurniture(NextRoom, StandIn));
}

// Presents that nobody has taken, the free play of a new day, and the room for energy that a ticket has bought.
TEST_F(MergeSyncAdapterTest, WhatWaitsInASaveIsThereOnEachPhone)
{
    const auto leave = [](const char* key, int diamonds) {
        DB::SetList<MergeReward>(key, { { .type = MergeReward::RewardType::Diamond, .count = diamonds } });
    };
    GoHome();
    SignIn();
    Reach(SubGameManager::OpenLevel(SubGameManager::SubGame::JewelMiner));
    Play(1.5);
    BattlePassManager::Instance()->OnSold({});
    leave("WeekChallengeLateReward", 1);
    leave("HatLottery_Kept", 10);
    leave("JewelMinerRewards", 100);
    DB::SetInt("HatLotteryPlayCount", 3);
    SendSave();
    const int diamonds = LocalUser::Current().diamond, room = HeartManager::MaxCount;

    Clock::Shift(TicksPerDay);
    TakePhone("second");
    GoHome();
    ASSERT_LT(HeartManager::MaxCount, room);
    SignIn();
    Agree();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return !DB::IsWriteLocked() && !IsLoading(); }));
    EXPECT_EQ(HeartManager::MaxCount, room);
    EXPECT_EQ(HatLotteryManager::GetPlayCount(), 0);
    bool hasSeenGame = false;
    for (int i = 0; i < 12; ++i) {
        hasSeenGame |= IsShown("UIJewelMinerEventEnd");
        CurrentUI().ClosePop();
        Play(2);
    }
    EXPECT_TRUE(hasSeenGame);
    EXPECT_EQ(LocalUser::Current().diamond, diamonds + 11);
}

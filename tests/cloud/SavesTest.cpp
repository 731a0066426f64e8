#include "cloud/CloudLoginManager.h"
#include "cloud/sync/FirebaseSyncAdapter.h"
#include "cloud/sync/QVCloudSyncAdapter.h"
#include "sdk/outside/OutsideServices.h"
#include "sdk/outside/local/LocalFileStorage.h"
#include "support/CloudTest.h"

namespace {
constexpr const char* Good = "good";

std::string NameOf(FailedResult why)
{
    return why == FailedResult::EmptyData ? "empty" : why == FailedResult::Changed ? "changed" : "failed";
}

struct SavesTest : CloudTest {
    CloudLoginManager login;
    QVCloudSyncAdapter transport;
    std::string received;

    void Enter(const std::string& name)
    {
        login.CurrentUser().Set("_id", LogIn(name)->UserId());
        login.currLoginState = CloudLoginState::LoginSuccess;
    }
    std::string DownLoad()
    {
        std::string outcome;
        transport.SyncDataToClient(
            "", [&](const std::string& save) { received = save, outcome += Good; },
            [&](FailedResult why) { outcome += NameOf(why); });
        Wait();
        return outcome;
    }
    std::string UpLoad(const std::string& save)
    {
        std::string outcome;
        transport.SyncDataToCloud(
            "", save, [&] { outcome += Good; }, [&](FailedResult why) { outcome += NameOf(why); });
        Wait();
        return outcome;
    }
    // As another device of the same player does it.
    static void ChangeElsewhere(const std::string& save)
    {
        const auto found = Find(CloudBucket("UserBigSave"));
        CloudObject object = found.empty() ? CloudObject(CloudBucket("UserBigSave")) : found.front();
        object.SetOnePerUser();
        object.Set("SavedData", save);
        EXPECT_TRUE(Save(object).IsSuccess());
    }
};
}

TEST_F(SavesTest, TheSaveTravelsByteForByte)
{
    DB::SetString("DisplayName", "小猫 \"Ömer\"\n🐈");
    const std::string save = DB::LoadRawBytes();
    Enter("anna");
    EXPECT_EQ(UpLoad(save), "failed") << "nobody has looked what is there";
    EXPECT_EQ(DownLoad(), "empty");
    EXPECT_EQ(UpLoad(save), Good);
    EXPECT_EQ(DownLoad(), Good);
    EXPECT_EQ(received, save);
}

TEST_F(SavesTest, ASaveOfAnotherDeviceIsSeenBeforeItIsReplaced)
{
    Enter("anna");
    DownLoad();
    ChangeElsewhere("first of B");
    EXPECT_EQ(UpLoad("first of A"), "changed");
    EXPECT_EQ(UpLoad("first of A"), "changed");
    EXPECT_EQ(DownLoad(), Good);
    EXPECT_EQ(received, "first of B");
    EXPECT_EQ(UpLoad("second of A"), Good);
    EXPECT_EQ(UpLoad("third of A"), Good);
    ChangeElsewhere("second of B");
    EXPECT_EQ(UpLoad("fourth of A"), "changed");
    DownLoad();
    EXPECT_EQ(received, "second of B");
}

TEST_F(SavesTest, AnAccountNeverReachesTheSaveOfTheOneBefore)
{
    Enter("anna");
    DownLoad();
    UpLoad("anna's");
    Enter("bea");
    EXPECT_EQ(UpLoad("bea's"), "failed");
    EXPECT_EQ(DownLoad(), "empty");

    // An answer that comes after the account has changed.
    std::string outcome;
    Enter("anna");
    transport.SyncDataToClient(
        "", [&](const std::string&) { outcome += Good; }, [&](FailedResult why) { outcome += NameOf(why); });
    login.CurrentUser().Set("_id", "somebody");
    Wait();
    EXPECT_EQ(outcome, "failed");
    Enter("anna");
    DownLoad();
    EXPECT_EQ(received, "anna's");
}

TEST_F(SavesTest, ADeletedSaveIsGone)
{
    const auto remove = [this] {
        std::string outcome;
        transport.DeleteCloudData(
            "", [&] { outcome += Good; }, [&] { outcome += "failed"; });
        Wait();
        return outcome;
    };
    EXPECT_EQ(remove(), "failed");
    Enter("anna");
    DownLoad();
    UpLoad("a save");
    login.currLoginState = CloudLoginState::UnLogin;
    EXPECT_EQ(remove(), Good);
    EXPECT_EQ(DownLoad(), "failed") << "without a login";
    Enter("anna");
    EXPECT_EQ(DownLoad(), "empty");
}

// Some editions keep files in place of records.
TEST_F(SavesTest, AFileOfAnotherDeviceIsSeenBeforeItIsReplacedToo)
{
    FirebaseSyncAdapter files;
    std::string outcome;
    const auto onFailed = [&](FailedResult why) { outcome = NameOf(why); };
    const auto upLoad = [&](const std::string& save) {
        files.SyncDataToCloud(
            "anna", save, [&] { outcome = Good; }, onFailed);
        Wait();
        return outcome;
    };
    const auto downLoad = [&] {
        files.SyncDataToClient(
            "anna", [&](const std::string& save) { outcome = save; }, onFailed);
        Wait();
        return outcome;
    };
    std::unique_ptr<FileStorage> otherPhone = std::make_unique<LocalFileStorage>();
    const auto takeOtherPhone = [&] { std::swap(OutsideServices::Current().files, otherPhone); };

    Enter("anna");
    EXPECT_EQ(downLoad(), "empty");
    EXPECT_EQ(upLoad("first of A"), Good);
    takeOtherPhone();
    EXPECT_EQ(upLoad("first of B"), "changed");
    EXPECT_EQ(downLoad(), "first of A");
    EXPECT_EQ(upLoad("second of B"), Good);
    takeOtherPhone();
    EXPECT_EQ(upLoad("second of A"), "changed");
    EXPECT_EQ(upLoad(std::string(2 << 20, 'x')), "failed") << "nobody could read it back";
    EXPECT_EQ(downLoad(), "second of B");

    Enter("bea");
    takeOtherPhone();
    EXPECT_EQ(downLoad(), "empty") << "it is somebody else's";
    takeOtherPhone();
    Enter("anna");
    files.DeleteCloudData(
        "anna", [&] { outcome = Good; }, [&] { outcome = "failed"; });
    Wait();
    EXPECT_EQ(outcome, Good);
    EXPECT_EQ(downLoad(), "empty");
    OutsideServices::Forget();
}

/*
 * Values are put into the static DB, saved to a JSON file in a test folder and read back after the
 * file is opened again, partly with the file damaged in between. Save writes in the background, so
 * a test that looks at the file itself first waits for BackgroundWork. Next to the file, the save
 * before it lies as ".old" and an unreadable one is set aside as ".broken". An image from
 * LoadRawBytes is a whole save as a string, which AppendRaw takes in and ReadFromRaw merely looks
 * into.
 */
#include "framework/DB.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/JsonRecords.h"
#include "engine/files/Files.h"
#include "support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

class DBTest : public testing::Test {
protected:
    DBTest() { DB::Open(file); }
    // The lock is static and would outlast a test that sets it, so it is released here, also after
    // a failed assertion.
    ~DBTest() override { DB::UnlockWrite(); }

    // Open follows Save without a wait, so it has to find what was just handed over for writing.
    void Restart()
    {
        DB::Save();
        DB::Open(file);
    }

    TestFolder folder;
    // Has to stay below folder, since members are initialised in the order of their declaration.
    std::string file = folder / "save.json";
};

TEST_F(DBTest, GivesBackWhatWasStored)
{
    DB::SetInt("int", -5);
    // Too large for a double to hold exactly: beyond 2^53 the 1 at the end would be lost if the
    // number went through one.
    DB::SetLong("long", 638'000'000'000'000'001);
    DB::SetFloat("float", 0.1f);
    DB::SetFloat("whole", 2);
    DB::SetString("text", "{\"a\":\"大\n\"}");
    // 0xFF cannot occur in UTF-8. It comes back as the replacement character, whose bytes are EF
    // BF BD.
    DB::SetString("bad text", "a\xFF");
    DB::SetVector3("place", { 1, 2, 3 });
    DB::SetBoolArray("flags", { true, false });
    DB::SetStringArray("names", { "x", "" });
    // The length is given because the data begins with a zero byte, at which a plain C string
    // would end.
    DB::SetImage("picture", { "\0\xFF\x10", 3 });
    DB::SetDictionary<int, std::string>("map", { { 4, "four" }, { 2, "two" } });
    Restart();
    EXPECT_EQ(DB::GetInt("int"), -5);
    EXPECT_EQ(DB::GetLong("long"), 638'000'000'000'000'001);
    // An int may be read as a long, but a long that does not fit an int gives the default instead
    // of a cut number.
    EXPECT_EQ(DB::GetLong("int"), -5);
    EXPECT_EQ(DB::GetInt("long", 7), 7);
    EXPECT_EQ(DB::GetFloat("float"), 0.1f);
    EXPECT_EQ(DB::GetFloat("whole"), 2);
    EXPECT_EQ(DB::GetString("text"), "{\"a\":\"大\n\"}");
    EXPECT_EQ(DB::GetString("bad text"), "a\xEF\xBF\xBD");
    EXPECT_EQ(DB::GetVector3("place"), Vec3(1, 2, 3));
    EXPECT_EQ(DB::GetBoolArray("flags"), (std::vector { true, false }));
    EXPECT_EQ(DB::GetStringArray("names"), (std::vector<std::string> { "x", "" }));
    EXPECT_EQ(DB::GetImage("picture"), std::string("\0\xFF\x10", 3));
    EXPECT_EQ((*DB::GetDictionary<int, std::string>("map").Find(2)), "two");

    // A stored 0 is a value and must not be mistaken for a key that is not there. A value of
    // another type does give the default.
    DB::SetInt("zero", 0);
    EXPECT_EQ(DB::GetInt("zero", 7), 0);
    EXPECT_EQ(DB::GetInt("none", 7), 7);
    EXPECT_EQ(DB::GetInt("text", 7), 7);
    EXPECT_EQ(DB::GetString("int", "default"), "default");
}

TEST_F(DBTest, FillsShortArraysAndRefusesMostEmptyOnes)
{
    // Without a stored array the default fills the wanted length, and a length of 0 still gives
    // one element. A stored array that is too short is filled up with 0, not with the default 5,
    // and a longer one is not cut.
    EXPECT_EQ(DB::GetIntArray("a", 5, 3), (std::vector { 5, 5, 5 }));
    EXPECT_EQ(DB::GetIntArray("a", 5, 0), (std::vector { 5 }));
    EXPECT_TRUE(DB::SetIntArray("a", { 1 }));
    EXPECT_EQ(DB::GetIntArray("a", 5, 3), (std::vector { 1, 0, 0 }));
    EXPECT_TRUE(DB::SetIntArray("a", { 1, 2, 3, 4 }));
    EXPECT_EQ(DB::GetIntArray("a", 5, 3), (std::vector { 1, 2, 3, 4 }));

    EXPECT_FALSE(DB::SetIntArray("empty", {}));
    EXPECT_FALSE(DB::SetBoolArray("empty", {}));
    EXPECT_FALSE(DB::SetStringArray("empty", {}));
    EXPECT_FALSE(DB::HasKey("empty"));
    // Float arrays differ from the three above: an empty one is accepted and its key exists.
    EXPECT_TRUE(DB::SetFloatArray("empty", {}));
    EXPECT_TRUE(DB::HasKey("empty"));
}

TEST_F(DBTest, WhileLockedOnlyDeletingAndTakingInAnImageAct)
{
    DB::InitCoreResourcesSyncField({ "UserCoin" });
    DB::SetInt("kept", 1);
    DB::SetInt("UserCoin", 5);
    DB::Save();
    // The file must be complete before its bytes are kept for the comparison below.
    BackgroundWork::WaitForAll();
    const auto saved = Files::Read(file);

    DB::LockWrite();
    DB::SetInt("kept", 2);
    DB::SetInt("UserCoin", 50);
    EXPECT_FALSE(DB::SetVector3("place", {}));
    EXPECT_FALSE(DB::SetIntArray("array", { 1 }));
    DB::Save();
    BackgroundWork::WaitForAll();
    EXPECT_EQ(DB::GetInt("kept"), 1);
    // UserCoin rose from nothing to 5 before the lock, and the refused 50 adds nothing to that
    // change.
    EXPECT_EQ(DB::GetInt("UserCoin_Change"), 5);
    EXPECT_EQ(Files::Read(file), saved);

    const std::string image = DB::LoadRawBytes();
    DB::ClearCoreResourceChange("UserCoin");
    EXPECT_FALSE(DB::HasKey("UserCoin_Change"));
    DB::DeleteKey("kept");
    EXPECT_FALSE(DB::HasKey("kept"));
    EXPECT_TRUE(DB::AppendRaw(image));
    EXPECT_EQ(DB::GetInt("kept"), 1);
    DB::DeleteAll();
    EXPECT_FALSE(DB::HasKey("kept"));
    // Nothing was saved after DeleteAll, so opening the file again shows that the deletion has
    // reached the disk, in spite of the lock.
    DB::Open(file);
    EXPECT_FALSE(DB::HasKey("kept"));
}

TEST_F(DBTest, AddsUpChangesOfCoreResources)
{
    DB::SetInt("coins", 100);
    DB::SetLong("total", 1);
    // The values set before this call are the starting point and no change themselves. After it
    // the changes add up: +30 and -10 leave 20 until they are cleared.
    DB::InitCoreResourcesSyncField({ "coins", "items", "total" });
    DB::SetInt("coins", 130);
    EXPECT_EQ(DB::GetInt("coins_Change"), 30);
    DB::SetInt("coins", 120);
    EXPECT_EQ(DB::GetInt("coins_Change"), 20);
    DB::ClearCoreResourceChange("coins");
    EXPECT_FALSE(DB::HasKey("coins_Change"));
    DB::SetLong("total", 1LL << 40);
    EXPECT_EQ(DB::GetLong("total_Change"), (1LL << 40) - 1);
    DB::SetInt("other", 3);
    EXPECT_FALSE(DB::HasKey("other_Change"));

    // The first array under a key counts as no change, unlike a number that is set for the first
    // time.
    DB::SetIntArray("items", { 1, 2, 3 });
    EXPECT_FALSE(DB::HasKey("items_Change"));
    // Changes are kept for each element, and one that an array lacks counts as 0: { 4, 2, 3, 9 }
    // against { 1, 2, 3 } gives { 3, 0, 0, 9 }. Going on to { 4 } adds { 0, -2, -3, -9 }, which
    // makes { 3, -2, -3, 0 }.
    DB::SetIntArray("items", { 4, 2, 3, 9 });
    EXPECT_EQ(DB::GetIntArray("items_Change"), (std::vector { 3, 0, 0, 9 }));
    DB::SetIntArray("items", { 4 });
    EXPECT_EQ(DB::GetIntArray("items_Change"), (std::vector { 3, -2, -3, 0 }));
}

TEST_F(DBTest, TakesInOnlyImagesThatItCanRead)
{
    DB::SetInt("level", 3);
    DB::SetString("name", "Ann");
    const std::string image = DB::LoadRawBytes();
    DB::SetInt("level", 8);
    // Reading from an image leaves the current values alone: level is 3 in the image and stays 8
    // in the DB.
    EXPECT_EQ(DB::ReadFromRaw(image, "level", 0), 3);
    EXPECT_EQ(DB::ReadFromRaw(image, "name", std::string()), "Ann");
    EXPECT_EQ(DB::ReadFromRaw(image, "other", 5), 5);
    EXPECT_EQ(DB::ReadFromRaw("noise", "level", 5), 5);
    for (const std::string& bad :
        { std::string("\x01\x02\xFF"), std::string(), std::string("{}"), std::string("[1]"),
            std::string(R"({"code":101,"error":"not found"})"), image.substr(0, image.size() / 2) })
        EXPECT_FALSE(DB::AppendRaw(bad)) << bad;
    EXPECT_EQ(DB::GetInt("level"), 8);
    EXPECT_TRUE(DB::AppendRaw(image));
    EXPECT_EQ(DB::GetInt("level"), 3);
}

// Whatever is wrong with the newest save, the one before stands in.
TEST_F(DBTest, ADamagedSaveGivesWayToTheOneBefore)
{
    DB::SetString("board", R"({"cells":[1,2,3]})");
    DB::SetInt("level", 3);
    DB::Save();
    BackgroundWork::WaitForAll();
    // The second save turns the first into the one before, so both files hold the same values.
    DB::Save();
    BackgroundWork::WaitForAll();
    const std::string whole = *Files::Read(file);
    // Flips every single bit of the file in turn. Bit 10, for example, is in byte 1 and is flipped
    // with 1 << 2. The save before is written once, ahead of the loop, so Open must leave it
    // usable each time.
    for (std::size_t bit = 0; bit < whole.size() * 8; ++bit) {
        std::string damaged = whole;
        damaged[bit / 8] = static_cast<char>(damaged[bit / 8] ^ 1 << bit % 8);
        Files::Write(file, damaged);
        DB::Open(file);
        ASSERT_EQ(DB::GetString("board"), R"({"cells":[1,2,3]})") << damaged;
        ASSERT_EQ(DB::GetInt("level"), 3) << damaged;
        Files::Remove(file + ".broken");
    }

    // Without a better one, what can be read counts.
    std::string damaged = whole;
    // Turns the cells into [1,2,4], which is still readable but no longer what was saved. Opening
    // makes do with it when both files are like that, while AppendRaw refuses it.
    damaged.replace(damaged.find("3]"), 1, "4");
    Files::Write(file, damaged);
    Files::Write(file + ".old", damaged);
    DB::Open(file);
    EXPECT_EQ(DB::GetInt("level"), 3);
    EXPECT_FALSE(DB::AppendRaw(damaged));
}

TEST_F(DBTest, ASaveThatIsNestedTooDeeplyGivesWayToTheOneBefore)
{
    DB::SetInt("level", 3);
    Restart();
    // The brackets match, so the depth alone is what makes this save unfit. A parser that calls
    // itself for each level without a limit could run out of stack here.
    const std::string save = *Files::Read(file), pit = std::string(100'000, '[') + std::string(100'000, ']');
    Files::Write(file + ".old", save);
    Files::Write(file, R"({"format":1,"values":{"level":8,"pit":)" + pit + "}}");
    DB::Open(file);
    EXPECT_EQ(DB::GetInt("level"), 3);
}

// Older builds write none, and their records may be damaged, too.
TEST_F(DBTest, ASaveWithoutAChecksumIsTakenUnlessARecordIsBroken)
{
    const std::string older = R"({"format":1,"values":{"board":"{\"cells\":[1]}","level":5}})";
    Files::Write(file, older);
    DB::Open(file);
    EXPECT_EQ(DB::GetInt("level"), 5);
    EXPECT_TRUE(DB::AppendRaw(older));

    std::string broken = older;
    // Changes ":[" to ";[" inside the text of board. The save around it stays valid JSON, so the
    // damage shows only when the record itself is parsed.
    broken.replace(broken.find(":[1]"), 2, ";[");
    Files::Write(file, broken);
    Files::Write(file + ".old", older);
    DB::Open(file);
    EXPECT_EQ(DB::GetString("board"), R"({"cells":[1]})");
}

TEST_F(DBTest, ASaveThatWasTakenInIsOnTheDiskAtOnce)
{
    DB::SetInt("level", 9);
    const std::string image = DB::LoadRawBytes();
    DB::SetInt("level", 1);
    DB::Save();
    ASSERT_TRUE(DB::AppendRaw(image));
    // Read without waiting for BackgroundWork: AppendRaw returns only when the file holds the
    // image, although a save with level 1 was handed over just before.
    EXPECT_EQ(DB::ReadFromRaw(*Files::Read(file), "level", 0), 9);

    // What can't be stored is not taken in: the folder has become a file.
    BackgroundWork::WaitForAll();
    DB::Open(file + "/none/save");
    DB::SetInt("level", 2);
    EXPECT_FALSE(DB::AppendRaw(image));
    // A failed AppendRaw leaves the values as they were.
    EXPECT_EQ(DB::GetInt("level"), 2);
}

TEST_F(DBTest, AnUnreadableSaveFileIsKept)
{
    ASSERT_TRUE(Files::Write(file, "not a save"));
    DB::Open(file);
    DB::SetInt("a", 1);
    Restart();
    EXPECT_EQ(DB::GetInt("a"), 1);
    EXPECT_EQ(Files::Read(file + ".broken"), "not a save");
}

}

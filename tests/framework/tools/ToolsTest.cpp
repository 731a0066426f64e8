#include "engine/core/JsonRecords.h"
#include "framework/tools/JsonTemplate.h"
#include "framework/tools/QVJson.h"
#include "framework/tools/QuillvaneMd5Helper.h"
#include "framework/tools/SerializableArray.h"
#include "framework/tools/SerializableDictionary.h"
#include "framework/tools/SerializableList.h"
#include "framework/tools/StringCache.h"
#include "framework/tools/ZipHelper.h"

#include <gtest/gtest.h>

namespace {

TEST(SerializableArrayTest, KeepsItsGridAndRefusesSizesThatDontFit)
{
    SerializableArray<int> grid(2, 3);
    grid(1, 2) = 5;
    const std::string text = QVJson::ToEngineJson(grid);
    EXPECT_EQ(text, R"({"row":2,"col":3,"values":[0,0,0,0,0,5]})");
    EXPECT_EQ((*QVJson::FromEngineJson<SerializableArray<int>>(text))(1, 2), 5);
    EXPECT_THROW(grid(2, 0), std::out_of_range);

    auto read = [](const char* json) { return *QVJson::FromEngineJson<SerializableArray<int>>(json); };
    EXPECT_FALSE(read(R"({"row":0,"col":4,"values":[]})").Contains(0, 0));
    EXPECT_FALSE(read(R"({"row":-1,"col":-1,"values":[1]})").Contains(0, 0));
    EXPECT_THROW(read(R"({"row":1000000,"col":2,"values":[1,2]})"), std::exception);
    EXPECT_THROW(read(R"({"row":65536,"col":65536,"values":[]})"), std::exception);
}

TEST(SerializableDictionaryTest, LeavesOutKeysWithoutAValue)
{
    auto map = *QVJson::FromEngineJson<SerializableDictionary<int, std::string>>(
        R"({"keys":[1,2,3],"values":["a","b"]})");
    EXPECT_EQ(map.Count(), 2u);
    EXPECT_EQ(map[2], "b");
}

TEST(QVJsonTest, BlankTextIsNothingAndNullIsAnError)
{
    using Values = JsonTemplate<int>;
    EXPECT_FALSE(QVJson::FromEngineJson<Values>("  \n"));
    EXPECT_EQ(QVJson::FromTreeJson<Values>(R"({"values":[4]})")->values, std::vector { 4 });
    EXPECT_THROW(QVJson::FromEngineJson<Values>("{\"values\":7}"), std::exception);
    EXPECT_THROW(QVJson::ToEngineJson(std::shared_ptr<Values>()), std::invalid_argument);
    EXPECT_EQ(QVJson::ToEngineJson(SerializableList<int> { { 1, 2 } }), R"({"data":[1,2]})");
}

enum class DayKind { Local, LocalUTC };

TEST(StringCacheTest, NamesEnumerationsAndAnswersTheSameText)
{
    const std::string& key = StringCache<DayKind>::Get("Ads", DayKind::LocalUTC);
    EXPECT_EQ(key, "Ads_LocalUTC");
    EXPECT_EQ(&key, &StringCache<DayKind>::Get("Ads", DayKind::LocalUTC));
    EXPECT_EQ(StringCache<int>::Get("Ads", 7), "Ads_7");
    EXPECT_EQ(EnumName(static_cast<DayKind>(2)), "2");
}

TEST(ZipHelperTest, GivesBackWhatItPacked)
{
    EXPECT_EQ(ZipHelper::GZipCompressString(""), "");
    for (const char* text : { "a", "ab", "abc", "Größe 大 😀" })
        EXPECT_EQ(ZipHelper::GZipDecompressString(ZipHelper::GZipCompressString(text)), text);
    const std::string large(300'000, 'x');
    const std::string packed = ZipHelper::Compress(large);
    EXPECT_EQ(ZipHelper::Decompress(packed), large);
    EXPECT_THROW(ZipHelper::Decompress(packed.substr(0, packed.size() / 2)), std::runtime_error);
    EXPECT_THROW(ZipHelper::GZipDecompressString("no base64!"), std::runtime_error);
}

TEST(Md5HelperTest, SeesJsonWithoutItsLayout)
{
    EXPECT_EQ(QuillvaneMd5Helper::GetStringMD5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(QuillvaneMd5Helper::GetByteFileMD5("/no/such/file"), "");
    EXPECT_EQ(QuillvaneMd5Helper::Compress("{ \"a b\" : [ 1,\n 2 ], \"q\\\" x\": 3 }"),
        R"({"a b":[1,2],"q\" x":3})");
    EXPECT_EQ(QuillvaneMd5Helper::Format(R"({"a":[1,"b"],"c":{}})"),
        "{\n\t\"a\": [\n\t\t1,\n\t\t\"b\"\n\t],\n\t\"c\": {}\n}");
}

}

#include "shell/StringHelper.h"

#include "framework/tools/FilledText.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(StringHelperTest, TellsTheTimeThatIsLeft)
{
    struct Case {
        Ticks seconds;
        std::string full, shortened;
    };
    const std::string aDay = FilledText("{0} day", 1); // in English, once its texts are loaded
    for (const auto& [seconds, full, shortened] : std::initializer_list<Case> { { 86400, aDay, aDay },
             { 2 * 86400 + 5 * 3600, "2d 5h", "2d 5h" }, { 86399, "23:59:59", "23h 59m" },
             { 3600, "01:00:00", "1h 0m" }, { 3 * 3600 + 420, "03:07:00", "3h 7m" },
             { 59 * 60 + 5, "00:59:05", "59:05" }, { 59, "00:00:59", "00:59" } }) {
        EXPECT_EQ(StringHelper::GetTimeCountDownString(seconds * TicksPerSecond), full);
        EXPECT_EQ(StringHelper::GetTimeCountDownHideSescondString(seconds * TicksPerSecond), shortened);
    }
}

TEST(StringHelperTest, ShortCountDownsEndAtZero)
{
    for (const auto& [seconds, text] : std::vector<std::pair<Ticks, const char*>> {
             { 27 * 3600 + 60, "27h 01m" }, { 3600, "01h 00m" }, { 3599, "59m 59s" }, { -5, "00m 00s" } })
        EXPECT_EQ(StringHelper::GetShortCountDownString(seconds * TicksPerSecond), text);
}

TEST(StringHelperTest, WritesAndReadsListsOfNumbers)
{
    EXPECT_EQ(StringHelper::TransArrayIntToString({}), "0");
    EXPECT_EQ(StringHelper::TransArrayIntToString({ 7, 8 }), "7,8");
    EXPECT_THAT(StringHelper::TransStringToIntArray("3|4,,5", 4), ElementsAre(3, 4, 5, 0));
    EXPECT_THAT(StringHelper::TransStringToIntArray("3,x", 2), ElementsAre(0, 0));
    EXPECT_THAT(StringHelper::TransStringToIntArray("1,2,3", 2), ElementsAre(0, 0));
}

TEST(StringHelperTest, CountsInChinese)
{
    for (const auto& [number, text] : std::initializer_list<std::pair<int, const char*>> { { 0, "" },
             { 7, "七" }, { 10, "十" }, { 15, "十五" }, { 20, "二十" }, { 47, "四十七" }, { 100, "一百" },
             { 105, "一百零五" }, { 110, "一百一十" }, { 245, "二百四十五" }, { 1000, "" } })
        EXPECT_EQ(StringHelper::GetChineseNumber(number), text);
}

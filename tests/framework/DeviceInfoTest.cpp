/*
 * Devices are described by plain facts, from which a performance level is worked out, so no real
 * hardware is asked. One medium phone is the base, and each case changes just what it is about. A
 * second test covers the search for a number behind a word in a system string.
 */
#include "framework/DeviceInfo.h"

#include <gmock/gmock.h>

namespace {

using Level = DeviceInfo::PerformanceLevel;

TEST(DeviceInfoTest, SortsDevicesByWhatTheyAre)
{
    const DeviceInfo::Facts phone { .graphicsName = "Mali-G76",
        .processorCount = 8,
        .processorFrequency = 2200,
        .systemMemorySize = 6000,
        .screenHeight = 2340 };
    // Changes a copy, so no case carries over into the next.
    const auto with = [&](auto&& change) {
        DeviceInfo::Facts facts = phone;
        change(facts);
        return DeviceInfo(facts).Performance();
    };
    const auto adreno
        = [&](const char* name) { return with([name](auto& facts) { facts.graphicsName = name; }); };

    EXPECT_EQ(adreno("Adreno (TM) 640"), Level::High);
    EXPECT_EQ(adreno("Adreno (TM) 618"), Level::Medium);
    EXPECT_EQ(adreno("Adreno (TM) 605"), Level::Low);
    EXPECT_EQ(adreno("Adreno (TM) 530"), Level::High);
    EXPECT_EQ(adreno("Adreno (TM) 506"), Level::Low);
    EXPECT_EQ(adreno("Adreno (TM) 505"), Level::VeryLow);
    EXPECT_EQ(adreno("Adreno (TM) 430"), Level::Medium);
    EXPECT_EQ(adreno("Adreno (TM) 418"), Level::Low);
    EXPECT_EQ(adreno("Adreno (TM) 330"), Level::Low);
    EXPECT_EQ(adreno("Adreno (TM) 320"), Level::VeryLow);
    EXPECT_EQ(adreno("Adreno"), Level::Medium); // judged by its processor

    EXPECT_EQ(with([](auto&) {}), Level::Medium);
    EXPECT_EQ(with([](auto& facts) { facts.systemMemorySize = 1800; }), Level::Low);
    EXPECT_EQ(with([](auto& facts) { facts.systemMemorySize = 1499; }), Level::VeryLow);
    EXPECT_EQ(with([](auto& facts) { facts.processorCount = 2; }), Level::VeryLow);
    EXPECT_EQ(with([](auto& facts) { facts.graphicsName = "GeForce GTX"; }), Level::High);
    EXPECT_EQ(with([](auto& facts) { facts.brand = "Samsung"; }), Level::High);
    // The phone above gets Medium with 8 processors. This brand and model get High with 4.
    EXPECT_EQ(with([](auto& facts) {
        facts.brand = "HUAWEI";
        facts.model = "VTR-L09";
        facts.processorCount = 4;
    }),
        Level::High);
}

TEST(DeviceInfoTest, FindsNumbersBehindAWord)
{
    // Upper and lower case do not matter, and the hyphen is passed over rather than read as a
    // minus. The 11 before the word is ignored.
    EXPECT_EQ(DeviceInfo::GetNumInString("Android OS 11 / API-30 (RP1A)", "api"), 30);
    EXPECT_EQ(DeviceInfo::GetNumInString("Linux", "API", 30), 30);
    // The word is there, but no number follows it, or one that does not fit an int. Both give
    // -9999.
    EXPECT_EQ(DeviceInfo::GetNumInString("API unknown", "API"), -9999);
    EXPECT_EQ(DeviceInfo::GetNumInString("API 99999999999", "API"), -9999);
}

}

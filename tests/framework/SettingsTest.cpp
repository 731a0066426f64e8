#include "engine/Engine.h"
#include "engine/core/JsonRecords.h"
#include "engine/files/Files.h"
#include "framework/CountrySettingData.h"
#include "framework/QVProjectSetting.h"
#include "framework/bundles/BundleStructure.h"
#include "support/RemoteFlags.h"
#include "support/TestFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct HeartConfig : PackagedSetting {
    int maxCount = 100;
    int interval = 90;
    bool isLoaded = false;
    void OnRuntimeLoadComplete() override { isLoaded = true; }
    JSON_FIELDS_DERIVED(HeartConfig, PackagedSetting, maxCount, interval)
};

using Flags = RemoteFlags;

class SettingsTest : public testing::Test {
protected:
    SettingsTest() { Application::SetFolders(folder / "data", folder / "content"); }
    ~SettingsTest() override
    {
        Flags::texts.clear();
        CloudFlag::Unload();
        Resources::Clear();
        CountrySettingData::Instance = nullptr;
    }
    void Pack(const std::string& name, const std::string& text)
    {
        Files::Write(folder / "content/resources/" + name + ".json", text);
    }

    TestFolder folder;
};

TEST_F(SettingsTest, WhatARemoteTextSaysWinsIfItCanBeRead)
{
    EXPECT_THROW(QVSetting::RuntimeLoad<HeartConfig>(), std::runtime_error);
    Pack("HeartConfig", R"({"maxCount":50,"interval":10})");
    CloudFlag::Load<Flags>();
    const struct {
        const char* remote;
        int maxCount, interval;
    } cases[] = { { "", 50, 10 }, { "  ", 50, 10 }, { "on", 50, 10 }, { R"({"maxCount":"x"})", 50, 10 },
        { "{}", 50, 10 }, { "[]", 50, 10 }, { R"({"maxCount":7,"interval":null})", 7, 10 },
        { R"({"maxCount":7,"interval":8})", 7, 8 } };
    for (const auto& c : cases) {
        Flags::texts["HeartConfig"] = c.remote;
        const auto config = QVSetting::RuntimeLoad<HeartConfig>();
        EXPECT_EQ(config->maxCount, c.maxCount) << c.remote;
        EXPECT_EQ(config->interval, c.interval) << c.remote;
        EXPECT_TRUE(config->isLoaded);
    }
}

TEST_F(SettingsTest, FlagsReadAsTheirDefaultsUntilThereIsAProvider)
{
    EXPECT_EQ(CloudFlag::GetInt("X", 7), 7);
    EXPECT_EQ(CloudFlag::GetInt("X"), 0);
    EXPECT_EQ(CloudFlag::GetString("X"), "");
    EXPECT_THROW(CloudFlag::Update(0), std::invalid_argument);
    CloudFlag::Load<Flags>();
    Flags::texts["X"] = "3";
    EXPECT_EQ(CloudFlag::GetInt("X", 7), 3);
    Flags::updates = 0;
    for (int source : { 5, 1, 5 })
        CloudFlag::Update(source);
    EXPECT_EQ(Flags::updates, 2);
}

TEST_F(SettingsTest, TheNearestContentServerComesFirst)
{
    Pack("CountrySettingData", R"({"countrys":[
        {"country_code":"DE","continent_code":"EU"}, {"country_code":"US","continent_code":"NA"},
        {"country_code":"NZ","continent_code":"OC"}, {"country_code":"BR","continent_code":"SA"}]})");
    QVProject project;
    using Continent = QVProject::Continent;
    project.bundleCdnServers = { { QVProject::BuildPlatform::IOS, { { Continent::NA, "ios" } } },
        { QVProject::BuildPlatform::Android,
            { { Continent::NA, "na" }, { Continent::EU, "eu" }, { Continent::AS, "as" },
                { Continent::NA, "na" } } } };
    EXPECT_EQ(project.GetBestCDN("US").bestCdnUrl, "na");
    EXPECT_THAT(project.GetBestCDN("US").backupCdnUrls, ElementsAre("eu", "as"));
    EXPECT_EQ(project.GetBestCDN("NZ").bestCdnUrl, "as");
    for (const char* country : { "DE", "BR", "us", "" })
        EXPECT_EQ(project.GetBestCDN(country).bestCdnUrl, "eu") << country;
    EXPECT_THAT(project.GetBestCDN("DE").backupCdnUrls, ElementsAre("na", "as", "na"));
    EXPECT_EQ(QVProject().GetBestCDN("DE").bestCdnUrl, "");
}

struct Edition : QVProject {
    int heart = 1;
    JSON_FIELDS_DERIVED(Edition, QVProject, heart)
};

TEST_F(SettingsTest, TheEditionComesFromThePackageWhenTheRemoteOneIsBroken)
{
    using Setting = QVProjectSetting<Edition>;
    EXPECT_EQ(Setting::GetCurrent(), nullptr);
    Pack("CurrentProject", R"({"code":5000000000,"name":"Merge","heart":4})");
    CloudFlag::Load<Flags>();
    Flags::texts["CurrentProject"] = "broken";
    QVSetting::RuntimeLoad<Setting>();
    EXPECT_EQ(Setting::GetCurrent()->Code(), 5'000'000'000);
    EXPECT_EQ(Setting::GetCurrent()->heart, 4);
}

TEST(BundleStructureTest, MakesFileNamesOfBundleNames)
{
    BundleStructure structure;
    EXPECT_EQ(structure.PackageName("a/b/c"), "a/b/c");
    structure.packageSuffix = ".ab";
    EXPECT_EQ(structure.PackageName("a/b/c"), "a/b/c.ab");
    structure.packagePrefix = "p";
    EXPECT_EQ(structure.PackageName("ui/ui_hud"), "ui/p_ui_hud.ab");
    EXPECT_EQ(structure.PackageName("a/b/c"), "a/b/c");

    EXPECT_FALSE(structure.IsUsable());
    structure.Bunldes = { { "ui/ui_hud" } };
    EXPECT_TRUE(structure.IsUsable());
    structure.packageSuffix = "/../../x";
    EXPECT_FALSE(structure.IsUsable());
}

}

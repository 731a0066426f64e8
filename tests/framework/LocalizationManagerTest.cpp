#include "framework/LocalizationManager.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "framework/DB.h"
#include "framework/LocalizationSettingData.h"
#include "framework/Resources.h"
#include "support/TestFolder.h"

#include <cstdlib>
#include <gmock/gmock.h>

namespace {

// A game in English, Japanese and German.
class LocalizationTest : public testing::Test {
protected:
    LocalizationTest()
    {
        Application::SetFolders(folder / "data", folder / "content");
        Preferences::Open(folder / "preferences");
        DB::Open(folder / "save");
        Resources::Clear();
        LocalizationSettingData::Instance.reset();
        Files::Write(
            folder / "content/resources/LocalizationSettingData.json", R"({ "activeLanguages": [0, 2, 5] })");
        WriteTexts("English", "Loading");
        WriteTexts("Japanese", "読み込み中");
        WriteTexts("German", "Lädt");
        Log::SetSink([this](bool isError, std::string_view) { errors += isError; });
    }
    ~LocalizationTest() override
    {
        Log::SetSink(nullptr);
        LocalizationSettingData::Instance.reset();
        Resources::Clear();
    }
    void WriteTexts(const std::string& language, const std::string& text)
    {
        Files::Write(folder / "content/resources/Language/Local_" + language + ".json",
            R"({ "LocalizationItems": [{ "Key": "UI_Loading", "Value": ")" + text + R"(" }] })");
    }
    static std::string StartOnDeviceIn(const char* locale)
    {
        setenv("LANG", locale, 1);
        LocalizationManager::Init();
        return LocalizationManager::GetLocalizationStr("UI_Loading");
    }

    TestFolder folder;
    int errors = 0;
};

TEST_F(LocalizationTest, StartsInTheDevicesLanguage)
{
    EXPECT_EQ(StartOnDeviceIn("de_DE.UTF-8"), "Lädt");
}

TEST_F(LocalizationTest, StartsInThePlayersLanguage)
{
    DB::SetInt("UserLanguage", static_cast<int>(GameLanguage::Japanese));
    EXPECT_EQ(StartOnDeviceIn("de_DE.UTF-8"), "読み込み中");
    EXPECT_EQ(LocalizationManager::GetLanguageBundle(LocalizationManager::CurLanguage()), "language/lang_jp");

    LocalizationManager::SetCurLanguage(GameLanguage::French); // not offered
    EXPECT_EQ(LocalizationManager::CurLanguage(), GameLanguage::Japanese);
    EXPECT_EQ(Preferences::GetInt("UserLanguage"), static_cast<int>(GameLanguage::Japanese));
    LocalizationManager::SetCurLanguage(GameLanguage::English);
    EXPECT_EQ(LocalizationManager::LastLanguage(), GameLanguage::Japanese);
}

TEST_F(LocalizationTest, AKeyWithoutTextStandsForItself)
{
    LocalizationManager::SetCurLanguage(GameLanguage::English);
    StartOnDeviceIn("C");
    EXPECT_EQ(errors, 0);
    EXPECT_EQ(LocalizationManager::GetLocalizationStr(" UI_Loading\n"), "Loading");
    EXPECT_EQ(LocalizationManager::GetLocalizationStr(""), "");
    EXPECT_EQ(LocalizationManager::GetLocalizationStr(" UI_Missing "), "UI_Missing");
    EXPECT_EQ(errors, 1);
}

TEST_F(LocalizationTest, BrokenTextsLeaveTheKeys)
{
    Files::Write(folder / "content/resources/Language/Local_English.json", "<html>");
    EXPECT_EQ(StartOnDeviceIn("en_US.UTF-8"), "UI_Loading");
    EXPECT_GT(errors, 0);
}

}

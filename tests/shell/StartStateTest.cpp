#include "common_ui/notices/UIPreGameTips.h"
#include "engine/files/BundleFile.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "shell/GameTest.h"
#include "support/LinkContent.h"

namespace {
class StartStateTest : public GameTest {
protected:
    // One byte of a bundle's asset is another one.
    void Damage(const std::string& name, std::string_view asset)
    {
        const std::string whole = DefaultOptions().contentFolder, bundle = "/bundles/" + name;
        content = folder / "damaged content";
        std::filesystem::remove_all(content);
        LinkContent(whole, content);
        std::string error, bytes = *Files::Read(whole + bundle);
        const auto file = BundleFile::Open(whole + bundle, error);
        std::size_t place = 0, end = 0;
        for (const BundleFile::Entry& entry : file->Entries())
            for (const BundleFile::Part& part : entry.parts) {
                end = std::max(end, part.offset + part.size);
                if (entry.name == asset)
                    place = part.offset + part.size / 2;
            }
        bytes[bytes.size() - end + place] ^= 1;
        Files::Remove(content + bundle);
        Files::Write(content + bundle, bytes);
    }
    void Stop()
    {
        UIPreGameTips::Unload(); // otherwise the program ends with it
        GameTest::Stop();
    }
    static bool TellsOfDamage()
    {
        const Node* message = Scene::Find("UIPreGameTips(Clone)");
        return message && message->IsActiveInHierarchy();
    }
};
}

// There is no game without it, and the save waits until it is whole again.
TEST_F(StartStateTest, ADamagedTableIsTold)
{
    constexpr const char *GameData = "datas/gamedatas", *Story = R"({"chapterId":2})";
    for (const auto& [bundle, table] : { std::pair { GameData, "Agile" }, { GameData, "MergeData" },
             { GameData, "MergeTask" }, { "language/lang_en", "English" } }) {
        Damage(bundle, table);
        Start();
        DB::SetString("CurrentTasks", Story);
        PlayUntil(LongEnough, [] { return TellsOfDamage() || IsShown("UILogin"); });
        if (!TellsOfDamage()) {
            Play(0.5);
            Click("BtnLogin");
        }
        EXPECT_TRUE(PlayUntil(LongEnough, TellsOfDamage)) << table;
        Stop();
        EXPECT_EQ(DB::GetString("CurrentTasks"), Story) << table;
    }
}

TEST_F(StartStateTest, WhoseLanguageIsDamagedReadsEnglish)
{
    Damage("language/lang_ge", "German");
    setenv("LANG", "de_DE.UTF-8", 1);
    Start();
    unsetenv("LANG");
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    EXPECT_EQ(LocalizationManager::CurLanguage(), GameLanguage::German);
    EXPECT_EQ(LocalizationManager::GetLocalizationStr("UIHud_Play"), "Play");
}

TEST_F(StartStateTest, ADamagedHomeScreenIsTold)
{
    Damage("ui/ui_hud", "UIHud");
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    Play(0.5);
    Click("BtnLogin");
    EXPECT_TRUE(PlayUntil(LongEnough, TellsOfDamage));
    Preferences::SetInt("ContentOnTrial", 1); // as if a server had brought it
    Stop();
    EXPECT_TRUE(Preferences::Has("ContentOnTrial")) << "the next start does without it";
}

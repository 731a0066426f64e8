/*
 * Gives the settings loader a small content folder with one bad file at a time and expects an
 * error that names this file. Bundles and resources are reset in each round, so that nothing from
 * the round before is found.
 */
#include "shell/settings/GameSettingLoader.h"

#include "engine/Engine.h"
#include "framework/GameBundleManager.h"
#include "framework/Resources.h"
#include "support/ContentSet.h"
#include "support/TestFolder.h"

#include <gmock/gmock.h>

// The first record that is loaded stands for all.
TEST(GameSettingLoaderTest, NamesARecordThatIsMissingOrBroken)
{
    const TestFolder folder;
    Application::SetFolders(folder / "data", folder / "content");
    // Three ways to fail: the file is absent, a member has the wrong type, or the text is no JSON
    // at all.
    for (const auto& [name, text] : std::initializer_list<std::pair<const char*, const char*>> {
             { "Other", "{}" }, { "BattlePassSettingData", R"({"OpenLevel":"eight"})" },
             { "BattlePassSettingData", "OpenLevel = 8" } }) {
        ContentSet({ { name, text } }).WriteTo(folder / "content");
        Files::Write(folder / "content/start", BundleWriter("start").Bytes());
        Resources::Clear();
        BundleStructure::Reload();
        GameBundleManager::OpenPackedBundles();
        try {
            GameSettingLoader::LoadSettingData();
            FAIL() << text;
        } catch (const std::runtime_error& e) {
            EXPECT_THAT(e.what(), testing::HasSubstr("BattlePassSettingData.json")) << text;
        }
        GameBundleManager::Shutdown();
    }
}

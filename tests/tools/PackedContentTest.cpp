/*
 * Opens the built content beside the binary and looks up by name what it holds: first the start
 * bundle with its logo and prefab, then the sprites and fonts of each bundle in the structure.
 * Bundles load asynchronously, so the test turns the game's loop itself until each request has
 * answered. The player's data goes to a temporary folder, which is set before preferences or
 * bundles are opened.
 */
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/files/BundleFile.h"
#include "engine/files/Preferences.h"
#include "engine/text/Font.h"
#include "framework/GameBundleManager.h"
#include "framework/bundles/BundleStructure.h"
#include "support/TestFolder.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

// Loads all that comes with the game in the way in which the game does.
TEST(PackedContentTest, TheGameFindsAllOfIt)
{
    const std::filesystem::path bin = std::filesystem::canonical("/proc/self/exe").parent_path();
    const TestFolder folder;
    Application::SetFolders(folder / "data", bin / "../content");
    Preferences::Open(folder / "data/preferences");
    ASSERT_TRUE(GameBundleManager::OpenStartBundle());
    EXPECT_TRUE(GameBundleManager::GetSprite("start_logo"));
    EXPECT_TRUE(GameBundleManager::GetPrefab("Start"));

    GameBundleManager::Init(GameBundleManager::RemoteServerType::Local, "", {});
    const std::vector<BundleStructure::Bundle>& bundles = BundleStructure::Instance().Bunldes;
    std::size_t answers = 0;
    for (const BundleStructure::Bundle& bundle : bundles)
        GameBundleManager::LoadBundle(bundle.name, true)
            .OnComplete([&answers](const BundleRequest&) { ++answers; })
            .Start();
    // Each turn is a frame of 0.01 seconds on the game's clock. An answer is not yet a success, so
    // HasLoaded is asked afterwards.
    while (answers < bundles.size()) {
        Clock::BeginFrame(0.01);
        GameBundleManager::Update();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    for (const BundleStructure::Bundle& bundle : bundles) {
        EXPECT_TRUE(GameBundleManager::HasLoaded(bundle.name)) << bundle.name;
        std::string error;
        // The list of entries comes from the file itself, so a name that the manager fails to find
        // shows up with its path.
        const auto file = BundleFile::Open(GameBundleManager::GetBundlePath(bundle.name), error);
        ASSERT_TRUE(file) << error;
        for (const BundleFile::Entry& entry : file->Entries())
            if (entry.type == AssetType::Sprite) {
                EXPECT_TRUE(GameBundleManager::GetSprite(entry.name)) << entry.path;
            } else if (entry.type == AssetType::Font) {
                EXPECT_TRUE(GameBundleManager::GetAsset<Font>(entry.name)) << entry.path;
            }
    }
    GameBundleManager::Shutdown();
}

#include "engine/Engine.h"
#include "engine/core/BackgroundWork.h"
#include "engine/files/Files.h"
#include "engine/net/Http.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/Resources.h"
#include "framework/State.h"
#include "framework/bundles/BundleStructure.h"
#include "shell/LarkmooreApp.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/StartGame.h"
#include "shell/StartState.h"
#include "shell/UIMainLoading.h"
#include "shell/settings/HeartConfig.h"
#include "shell/settings/MergeBaseSettingData.h"
#include "support/TestFolder.h"
#include "ui/UIWindowManager.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

namespace {

// The whole game with its own content, on a small screen that nobody sees.
class GameTest : public testing::Test {
protected:
    GameTest()
    {
        Clock::UseVirtualTime(DateTime { .year = 2026, .month = 3, .day = 1, .hour = 12 }.ToTicks());
    }
    ~GameTest() override { Stop(); }

    void Start()
    {
        DB::Open(folder / "save");
        Resources::Clear();
        BundleStructure::Reload();
        EngineOptions options = DefaultOptions();
        options.screenWidth = 108;
        options.screenHeight = 240;
        options.offscreen = true;
        options.sound = false;
        options.dataFolder = folder / "data";
        engine = StartGame(options);
    }
    // Everything that it held is gone, as after a new start of the program.
    void Stop()
    {
        engine = nullptr;
        BackgroundWork::WaitForAll();
        Http::Stop();
        GameBundleManager::Shutdown();
        MergeBaseSettingData::Instance = nullptr;
    }

    // Plays on until this holds, but no longer than so many seconds of the game's time.
    template <class Condition> bool PlayUntil(double seconds, const Condition& condition)
    {
        for (double played = 0; played < seconds && !condition(); played += 1 / 60.) {
            while (BackgroundWork::RunningCount() > 0)
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            engine->SkipFrame(1 / 60.);
        }
        return condition();
    }
    void Play(double seconds)
    {
        PlayUntil(seconds, [] { return false; });
    }
    static bool IsShown(const char* window)
    {
        const UIWindowManager* windows = UIWindowManager::Instance();
        const UIWindow* found = windows ? windows->TryGetWindow(window) : nullptr;
        return found && found->State() == UIWindowState::Show;
    }
    void EnterHome()
    {
        ASSERT_TRUE(PlayUntil(1.5, [] { return IsShown("UILogin"); }));
        Play(0.5);
        Scene::Find("BtnLogin")->Get<Button>()->Click();
        ASSERT_TRUE(PlayUntil(2, [] { return IsShown("UIHome"); }));
    }

    TestFolder folder;
    std::unique_ptr<Engine> engine;
};

TEST_F(GameTest, LeadsFromTheLogoToTheHome)
{
    Start();
    EXPECT_FALSE(IsShown("UILogin"));
    EXPECT_TRUE(UIMainLoading::Instance());
    EnterHome();
    EXPECT_TRUE(PlayUntil(1, [] { return !UIMainLoading::Instance() && !IsShown("UILoading"); }));
    EXPECT_TRUE(dynamic_cast<MapState*>(App::Instance()->CurentState()));
    EXPECT_FALSE(GameBundleManager::HasLoaded("ui/ui_login"));
    EXPECT_EQ(LocalUser::Current().coins, MergeBaseSettingData::Instance->DefaultCoin);
}

TEST_F(GameTest, APauseSavesWhatTheNextStartFinds)
{
    Start();
    EnterHome();
    LocalUser::Current().AddCoin(77, "Test", true);
    const int coins = LocalUser::Current().coins;
    Application::SetPaused(true);
    BackgroundWork::WaitForAll();
    // The phone ends the game without a word, long after it has written.
    std::filesystem::copy_file(folder / "save", folder / "kept");
    Application::SetPaused(false);
    LocalUser::Current().AddCoin(1000, "Test", true);
    Stop();
    std::filesystem::copy_file(
        folder / "kept", folder / "save", std::filesystem::copy_options::overwrite_existing);

    Start();
    EnterHome();
    EXPECT_EQ(LocalUser::Current().coins, coins);
}

TEST_F(GameTest, TheClockMayBeMovedAtWill)
{
    Start();
    EnterHome();
    for (const int days : { 1, -365, 400, -20000 }) {
        Clock::Shift(days * TicksPerDay);
        Play(2);
        Application::SetPaused(true);
        Application::SetPaused(false);
        Play(2);
        EXPECT_TRUE(IsShown("UIHome")) << days;
    }
}

TEST_F(GameTest, ANonsensicalSaveStartsANewGameAndIsKept)
{
    Files::Write(folder / "save", "{\"coins\": lots}");
    Start();
    EnterHome();
    EXPECT_EQ(LocalUser::Current().mergeLevel, 1);
    bool isKept = false;
    for (const auto& file : std::filesystem::directory_iterator(folder / "."))
        isKept |= file.is_regular_file() && Files::Read(file.path()) == "{\"coins\": lots}";
    EXPECT_TRUE(isKept);
}

}

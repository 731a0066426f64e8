#pragma once

#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/Engine.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"
#include "engine/net/Http.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/LocalizationManager.h"
#include "framework/MessageCenter.h"
#include "framework/Resources.h"
#include "framework/bundles/BundleStructure.h"
#include "home/HudManager.h"
#include "shell/DialogManager.h"
#include "shell/GlobalVars.h"
#include "shell/StartGame.h"
#include "support/TestFolder.h"
#include "tutorial/FtueManager.h"
#include "ui/UIWindowManager.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <numeric>
#include <thread>

// The whole game with its own content, on a screen that nobody sees.
class GameTest : public testing::Test {
protected:
    GameTest()
    {
        Clock::UseVirtualTime(DateTime { .year = 2026, .month = 3, .day = 1, .hour = 12 }.ToTicks());
    }
    ~GameTest() override { Stop(); }

    void Start(int screenWidth = 108, int screenHeight = 240)
    {
        DB::Open(folder / "save");
        Resources::Clear();
        BundleStructure::Reload();
        EngineOptions options = DefaultOptions();
        options.contentFolder = content;
        options.screenWidth = screenWidth;
        options.screenHeight = screenHeight;
        options.offscreen = true;
        options.sound = false;
        options.dataFolder = folder / "data";
        options.server = server;
        engine = StartGame(options, opening);
    }
    // Everything that it held is gone, as after a new start of the program.
    void Stop()
    {
        engine = nullptr;
        BackgroundWork::WaitForAll();
        Http::Stop();
        GameBundleManager::Shutdown();
        MessageCenter::ClearMessage(); // windows that were open still listened
        LocalizationManager::Load(); // it has no words any more
        GlobalVars::isDiscountUser = false;
    }
    // The phone ends the game, and there is no time to save.
    void Kill()
    {
        BackgroundWork::WaitForAll();
        const auto keep = std::filesystem::copy_options::overwrite_existing;
        std::filesystem::copy_file(folder / "save", folder / "saved before the kill", keep);
        Stop();
        std::filesystem::copy_file(folder / "saved before the kill", folder / "save", keep);
    }

    // A slow machine needs more frames to load.
    static constexpr double LongEnough = 20;

    // Plays on until this holds, but no longer than so many seconds of the game's time.
    template <class Condition> bool PlayUntil(double seconds, const Condition& condition)
    {
        for (double played = 0; played < seconds && !condition(); played += 1 / 60.) {
            while (BackgroundWork::RunningCount() > 0)
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            if (Http::RunningCount() > 0) // an answer takes as long as it takes
                std::this_thread::sleep_for(std::chrono::milliseconds(16));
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
    // Presses a button, wherever it is.
    static void Click(std::string_view button) { Scene::Find(button)->Get<Button>()->Click(); }
    static void Click(const char* window, const char* button)
    {
        UIWindowManager::Instance()
            ->TryGetWindow(window)
            ->Transform()
            ->FindDeep(button)
            ->Get<Button>()
            ->Click();
    }
    static bool IsLoading()
    {
        const UIWindow* loading = UIWindowManager::Instance()->TryGetWindow("UILoading");
        return loading && loading->State() != UIWindowState::Hide;
    }
    // The player knows the story and all lessons.
    void EnterHome()
    {
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
        Play(0.5);
        Click("BtnLogin");
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return FtueManager::Instance() != nullptr; }));
        std::vector<int> lessons(99);
        std::iota(lessons.begin(), lessons.end(), 1);
        DB::SetIntArray("FtueFinishedList", lessons);
        FtueManager::Instance()->ReloadOnSyncToClient();
        for (const auto& room : DialogSettingData::Instance->groups)
            DialogManager::Instance()->SetFinishGroup(
                room.groupId, std::max(DialogManager::Instance()->GetGroupFinishIndex(room.groupId), 0));
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return HudManager::IsShowOver() && !IsLoading(); }));
        Play(0.1);
    }

    void EnterBoard()
    {
        EnterHome();
        Click("ButtonStart");
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return MergeLogic::Instance()->IsPlaying(); }));
    }

    TestFolder folder;
    Opening opening = Opening::Game;
    std::string content = DefaultOptions().contentFolder;
    std::string server; // the address of the one to talk to; none at first
    std::unique_ptr<Engine> engine;
};

/*
 * Runs the real game without a screen or sound, as a new player whose data folder has just been
 * emptied, and takes it through the login to the board. The constructor sets the clock, the save
 * and the resources before it starts the engine, and then drives the engine with Press, Wait and
 * Update, which move the game on frame by frame. The destructor ends the engine first, and then
 * what outlives it in the process.
 */
#include "PlayedGame.h"

#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/net/Http.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/Resources.h"
#include "framework/bundles/BundleStructure.h"
#include "shell/DialogManager.h"
#include "shell/StartGame.h"
#include "tutorial/FtueManager.h"

#include <filesystem>
#include <numeric>
#include <thread>

void SkipStoryAndLessons()
{
    DialogManager::Instance()->SetFinishGroup(1, 0);
    std::vector<int> lessons(1000);
    // Marks 0 to 999 as finished, however many lessons there are.
    std::iota(lessons.begin(), lessons.end(), 0);
    DB::SetIntArray("FtueFinishedList", lessons);
    FtueManager::Instance()->ReloadOnSyncToClient();
}

PlayedGame::PlayedGame()
{
    Clock::UseVirtualTime(DateTime { .year = 2026, .month = 1, .day = 5, .hour = 10 }.ToTicks());
    EngineOptions options = DefaultOptions();
    options.offscreen = true;
    options.sound = false;
    options.dataFolder = std::filesystem::temp_directory_path() / "benchmarks_game";
    std::filesystem::remove_all(options.dataFolder);
    DB::Open(options.dataFolder + "/save");
    Resources::Clear();
    BundleStructure::Reload();
    engine = StartGame(options);
    Press("BtnLogin");
    while (!DialogManager::Instance())
        Update();
    SkipStoryAndLessons();
    Wait(2);
}

// As after the end of the program, for the next one.
PlayedGame::~PlayedGame()
{
    engine = nullptr;
    BackgroundWork::WaitForAll();
    Http::Stop();
    GameBundleManager::Shutdown();
}

void PlayedGame::Wait(double seconds)
{
    // Wait(2) runs about 120 frames; a rest shorter than a frame still gets a whole one.
    for (; seconds > 0; seconds -= FrameSeconds) {
        // No frame begins while background work is running, so what a frame finds does not depend
        // on the speed of the machine.
        while (BackgroundWork::RunningCount() > 0)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Update();
    }
}

void PlayedGame::Press(const char* button)
{
    const Node* found = nullptr;
    // Looks again after every half second of game time, without a limit: the button has to come at
    // some point.
    while (!found || !found->IsActiveInHierarchy()) {
        Wait(0.5);
        found = Scene::Find(button);
    }
    // The node is not looked up again, so it must still exist after this second.
    Wait(1);
    found->Get<Button>()->Click();
}

void PlayedGame::Touch()
{
    constexpr Vec2 Beside { -1, -1 };
    Input::FingerDown(0, Beside);
    Input::FingerUp(0, Beside);
}

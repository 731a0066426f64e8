#include "shell/StartGame.h"

#include "engine/animation/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Graphic.h"
#include "framework/GameBundleManager.h"
#include "framework/RegisterComponents.h"
#include "ui/RegisterComponents.h"

#include <SDL.h>

namespace {
constexpr float LoadingSeconds = 1.5f;

// Until the game's own loading takes its place: the bar fills, then the sample of all widgets opens.
Routine ShowSample()
{
    Node* bar = Scene::Find("ProgressBg/Progress");
    if (Image* progress = bar ? bar->Get<Image>() : nullptr)
        Tweens::Value(
            progress, [progress] { return progress->FillAmount(); },
            [progress](float share) { progress->SetFillAmount(share); }, 1, LoadingSeconds);
    co_await Seconds(LoadingSeconds);
    const Template* sample = AssetSource::Current().FindTemplate("SampleScene");
    Node* screen = Scene::Find("UI");
    if (!sample || !screen)
        co_return;
    screen->FindPath("UIMainLoading")->Destroy();
    sample->Instantiate(screen);
}

std::string TakeText(char* fromSdl)
{
    const std::string text = fromSdl ? fromSdl : "./";
    SDL_free(fromSdl);
    return text;
}
}

EngineOptions DefaultOptions()
{
    EngineOptions options;
    options.contentFolder = TakeText(SDL_GetBasePath()) + "../content";
    options.dataFolder = TakeText(SDL_GetPrefPath("", "merge-home"));
    return options;
}

std::unique_ptr<Engine> StartGame(const EngineOptions& options)
{
    auto engine = std::make_unique<Engine>(options);
    RegisterFrameworkComponents();
    RegisterUIComponents();
    GameBundleManager::OpenPackedBundles();
    if (const Template* scene = AssetSource::Current().FindTemplate("Start")) {
        Scene::Load(*scene);
        ShowSample();
    } else
        Log::Error("There is no scene to start with in {}", options.contentFolder);
    return engine;
}

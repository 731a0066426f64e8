#include "shell/StartGame.h"

#include "engine/core/Log.h"
#include "engine/files/FolderLock.h"
#include "engine/scene/Scene.h"
#include "framework/GameBundleManager.h"
#include "framework/RegisterComponents.h"
#include "shell/RegisterComponents.h"
#include "ui/RegisterComponents.h"

#include <SDL.h>
#include <optional>

namespace {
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
    // Two games would overwrite each other's save.
    static std::optional<FolderLock> save;
    save.reset();
    save.emplace(options.dataFolder);
    auto engine = std::make_unique<Engine>(options);
    RegisterFrameworkComponents();
    RegisterUIComponents();
    RegisterGameComponents();
    GameBundleManager::OpenStartBundle();
    if (const Template* scene = AssetSource::Current().FindTemplate("Start"))
        Scene::Load(*scene);
    else
        Log::Error("There is no scene to start with in {}", options.contentFolder);
    return engine;
}

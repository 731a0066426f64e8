#include "shell/StartGame.h"

#include "engine/files/FolderLock.h"
#include "framework/App.h"
#include "framework/GameBundleManager.h"
#include "framework/RegisterComponents.h"
#include "framework/bundles/BundleStructure.h"
#include "shell/RegisterComponents.h"
#include "shell/film/VideoLoader.h"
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

std::unique_ptr<Engine> StartGame(const EngineOptions& options, Opening opening, bool inDevelopMode)
{
    // Two games would overwrite each other's save.
    static std::optional<FolderLock> save;
    save.reset();
    save.emplace(options.dataFolder);
    auto engine = std::make_unique<Engine>(options);
    RegisterFrameworkComponents();
    RegisterUIComponents();
    RegisterGameComponents();
    if (!GameBundleManager::OpenStartBundle() || BundleStructure::Instance().Bunldes.empty())
        throw std::runtime_error("some of its files are missing or damaged. Please install it anew");
    if (inDevelopMode)
        App::SetDevelopMode(true);
    opening == Opening::Film ? VideoLoader::LoadFirstScene() : VideoLoader::LoadGame();
    return engine;
}

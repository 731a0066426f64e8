#include "shell/StartGame.h"

#include "engine/core/Log.h"
#include "engine/core/ParseJson.h"
#include "engine/files/FolderLock.h"
#include "framework/App.h"
#include "framework/GameBundleManager.h"
#include "framework/RegisterComponents.h"
#include "framework/Resources.h"
#include "framework/bundles/BundleStructure.h"
#include "shell/RegisterComponents.h"
#include "shell/film/VideoLoader.h"
#include "ui/RegisterComponents.h"

#include <SDL.h>
#include <algorithm>
#include <optional>

namespace {
std::string TakeText(char* fromSdl)
{
    const std::string text = fromSdl ? fromSdl : "./";
    SDL_free(fromSdl);
    return text;
}

// What the game reads before any bundle. Found out later, a damaged one would leave the screen dark.
bool HasAllSettings()
{
    constexpr std::string_view Settings[] { "AdjustTokenSetting", "AdsPlaySetting", "AndroidSetting",
        "BundleStructure", "CloudServerSetting", "CountrySettingData", "CurrencyPriceConfig",
        "CurrentProject", "LocalizationSettingData", "NetCheckSetting", "PurchaseSetting" };
    return std::ranges::all_of(Settings, [](std::string_view name) {
        const TextAsset* text = Resources::LoadText(name);
        const bool isWhole = text && ParseJson(text->Text(), false).is_object();
        if (!isWhole)
            Log::Error("resources/{}.json is missing or damaged", name);
        return isWhole;
    });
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
    if (!HasAllSettings() || !GameBundleManager::OpenStartBundle()
        || BundleStructure::Instance().Bunldes.empty())
        throw std::runtime_error("some of its files are missing or damaged. Please install it anew");
    if (inDevelopMode)
        App::SetDevelopMode(true);
    opening == Opening::Film ? VideoLoader::LoadFirstScene() : VideoLoader::LoadGame();
    return engine;
}

#include "shell/film/VideoLoader.h"

#include "engine/animation/Clip.h"
#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"

namespace {
constexpr const char* FilmBundle = "ui/ui_film";
constexpr const char* Music = "music_film";
constexpr const char* Watched = "WatchedStartVideo";

void LoadScene(const char* name)
{
    if (const Template* scene = GameBundleManager::GetPrefab(name))
        Scene::Load(*scene);
    else
        Log::Error("There is no scene {}", name);
}
}

// Whoever has seen the film does not wait for it: nothing of it is loaded.
void VideoLoader::LoadFirstScene()
{
    DB::Init();
    if (DB::GetInt(Watched) != 0 || !GameBundleManager::OpenPackedBundle(FilmBundle))
        return LoadGame();
    GameBundleManager::LoadBundleSpriteAtlas(FilmBundle);
    LoadScene("StartVideo");
}

void VideoLoader::LoadGame()
{
    LoadScene("Start");
}

void VideoLoader::OnStart()
{
    DB::SetInt(Watched, 1);
    const Ref<Node> skip = Scene::Find("VideoPrefab/SkipBtn");
    skip->Get<Button>()->clicked.Add(ChangeScenes);
    skipImg = skip->Get<Image>();
    skipImg->SetColor({ 1, 1, 1, 0 });
    videoPlayer = Scene::Find("VideoPlayer")->Get<ClipPlayer>();
    videoPlayer->Play();
    Audio::PlaySound(GameBundleManager::GetAsset<AudioClip>(Music));
    showSkip = true;
}

void VideoLoader::OnUpdate()
{
    if (showSkip)
        FadeSkipButton();
    if (!videoPlayer->IsPlaying())
        ChangeScenes();
}

void VideoLoader::FadeSkipButton()
{
    showSkipTime -= Clock::DeltaTime();
    if (showSkipTime > 0)
        return;
    alphaPlayTime += Clock::DeltaTime();
    showSkip = alphaPlayTime < alphaDuration;
    skipImg->SetColor({ 1, 1, 1, showSkip ? alphaPlayTime / alphaDuration : 1 });
}

void VideoLoader::ChangeScenes()
{
    Audio::StopSound(Music, 1);
    LoadGame();
    GameBundleManager::UnLoad(FilmBundle);
}

void VideoLoader::Describe(Fields& field)
{
    field("showSkipTime", showSkipTime);
    field("alphaDuration", alphaDuration);
}

#include "common_ui/LarkmoorAudioController.h"

#include "board/MergeLogic.h"
#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "framework/App.h"
#include "framework/GameBundleManager.h"
#include "framework/State.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/StartState.h"
#include "ui/UIWindowManager.h"

#include <fmt/format.h>

namespace {
constexpr std::string_view StartMusic = "sound_inmap", BoardMusic = "music_board", StoryMusic = "music_story";
constexpr float ChangeSeconds = 0.5f; // what played before may end softly

AudioClip* FindClip(std::string_view name)
{
    auto* clip = GameBundleManager::GetAsset<AudioClip>(name);
    if (!clip)
        Log::ErrorOnce(fmt::format("There is no sound \"{}\"", name));
    return clip;
}
}

// --- Sounds ---

void LarkmoorAudioController::PlaySound(std::string_view sound)
{
    Audio::PlaySound(FindClip(sound));
}

void LarkmoorAudioController::PlayMultipleSound(
    std::string_view sound, int times, float interval, float delay)
{
    const float start = Clock::GameTime() + delay;
    for (int i = 0; i < times; ++i)
        audioObjects.push_back({ std::string(sound), start + static_cast<float>(i) * interval });
}

void LarkmoorAudioController::StopSound(std::string_view sound, float fadeOut)
{
    Audio::StopSound(sound, fadeOut);
}

void LarkmoorAudioController::OpenSound()
{
    App::SetOpenSFX(true);
}
void LarkmoorAudioController::CloseSound()
{
    App::SetOpenSFX(false);
}

void LarkmoorAudioController::Update()
{
    std::erase_if(audioObjects, [this](const LarkmoorAudioObject& waiting) {
        const bool isDue = waiting.startTime < Clock::GameTime();
        if (isDue)
            PlaySound(waiting.name);
        return isDue;
    });
}

// --- Music ---

void LarkmoorAudioController::PlayMusic(std::string_view music)
{
    if (isPaused || Audio::Music() == music)
        return;
    Audio::PlayMusic(FindClip(music));
}

void LarkmoorAudioController::AutoPlayMusic()
{
    const std::string_view music = MusicOfThePlace();
    if (isPaused || music.empty() || music == Audio::Music())
        return;
    Audio::StopMusic(ChangeSeconds);
    PlayMusic(music);
}

std::string_view LarkmoorAudioController::MusicOfThePlace()
{
    const State* state = App::Instance()->CurentState();
    if (!state || !state->IsLoadingComplete())
        return {};
    if (dynamic_cast<const StartState*>(state))
        return StartMusic;
    if (!dynamic_cast<const MapState*>(state))
        return {};
    const UIWindow* story = UIWindowManager::Instance()->TryGetWindow(StoryWindow);
    if (story && story->Activite())
        return StoryMusic;
    return MergeLogic::IsPlayed() ? BoardMusic : LocalUser::MapMusic();
}

void LarkmoorAudioController::StopMusic(float fadeOut)
{
    Audio::StopMusic(fadeOut);
}

void LarkmoorAudioController::Pause(float fadeOut)
{
    if (isPaused)
        return;
    isPaused = true;
    Audio::PauseMusic(fadeOut);
    Audio::PauseSounds(fadeOut);
}

void LarkmoorAudioController::UnPause(float fadeOut)
{
    if (!isPaused)
        return;
    isPaused = false;
    Audio::ResumeMusic(fadeOut);
    Audio::ResumeSounds(fadeOut);
}

void LarkmoorAudioController::OpenMusic()
{
    App::SetOpenMusic(true);
    AutoPlayMusic();
}

void LarkmoorAudioController::CloseMusic()
{
    App::SetOpenMusic(false);
    UnPause(0); // nobody else will, while there is no music
    Audio::StopMusic();
}

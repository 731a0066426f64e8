#include "framework/GameAudioManager.h"

#include "framework/App.h"

void GameAudioManager::Init(std::shared_ptr<IAudioController> controller)
{
    audio = std::move(controller);
}

// The controller, when the switch is as the call needs it.
GameAudioManager::IAudioController* GameAudioManager::IfSound(bool isOpen)
{
    return App::OpenSFX() == isOpen ? audio.get() : nullptr;
}

GameAudioManager::IAudioController* GameAudioManager::IfMusic(bool isOpen)
{
    return App::OpenMusic() == isOpen ? audio.get() : nullptr;
}

void GameAudioManager::Update()
{
    if (audio)
        audio->Update();
}

void GameAudioManager::PlaySound(std::string_view sound)
{
    if (auto* controller = IfSound(true))
        controller->PlaySound(sound);
}

void GameAudioManager::PlayMultipleSound(std::string_view sound, int times, float interval, float delay)
{
    if (auto* controller = IfSound(true))
        controller->PlayMultipleSound(sound, times, interval, delay);
}

void GameAudioManager::StopSound(std::string_view soundName, float fadeOut)
{
    if (auto* controller = IfSound(true))
        controller->StopSound(soundName, fadeOut);
}

void GameAudioManager::PlayMusic(std::string_view music)
{
    if (auto* controller = IfMusic(true))
        controller->PlayMusic(music);
}

void GameAudioManager::AutoPlayMusic()
{
    if (auto* controller = IfMusic(true))
        controller->AutoPlayMusic();
}

void GameAudioManager::StopMusic(float fadeOut)
{
    if (auto* controller = IfMusic(true))
        controller->StopMusic(fadeOut);
}

void GameAudioManager::Pause(float fadeOut)
{
    if (auto* controller = IfMusic(true))
        controller->Pause(fadeOut);
}

void GameAudioManager::UnPause(float fadeOut)
{
    if (auto* controller = IfMusic(true))
        controller->UnPause(fadeOut);
}

bool GameAudioManager::IsSoundOpen()
{
    return App::OpenSFX();
}
bool GameAudioManager::IsMusicOpen()
{
    return App::OpenMusic();
}

void GameAudioManager::OpenSound()
{
    if (auto* controller = IfSound(false))
        controller->OpenSound();
}

void GameAudioManager::CloseSound()
{
    if (auto* controller = IfSound(true))
        controller->CloseSound();
}

void GameAudioManager::OpenMusic()
{
    if (auto* controller = IfMusic(false))
        controller->OpenMusic();
}

void GameAudioManager::CloseMusic()
{
    if (auto* controller = IfMusic(true))
        controller->CloseMusic();
}

#pragma once

#include "framework/GameAudioManager.h"

#include <string>
#include <vector>

// Plays the game's sounds and chooses the music for where the player is.
class LarkmoorAudioController final : public GameAudioManager::IAudioController {
public:
    static inline std::string DefaultClickSound = "sound_button1";
    static constexpr std::string_view StoryWindow = "UIDialog"; // has its own music

    void PlaySound(std::string_view sound) override;
    void PlayMultipleSound(std::string_view sound, int times, float interval, float delay) override;
    void StopSound(std::string_view sound, float fadeOut) override;
    void PlayMusic(std::string_view music) override;
    void AutoPlayMusic() override;
    void StopMusic(float fadeOut) override;
    void Pause(float fadeOut) override;
    void UnPause(float fadeOut) override;
    void OpenSound() override;
    void CloseSound() override;
    void OpenMusic() override;
    void CloseMusic() override;
    void Update() override;

private:
    // A sound to be played later.
    struct LarkmoorAudioObject {
        std::string name;
        float startTime;
    };

    static std::string_view MusicOfThePlace(); // "" while it loads

    std::vector<LarkmoorAudioObject> audioObjects;
    bool isPaused = false;
};

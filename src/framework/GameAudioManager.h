#pragma once

#include <memory>
#include <string_view>

// The one door to sound and music. It drops what the player has switched off and hands the rest to the game's
// controller. Before that is installed, every call is dropped.
class GameAudioManager {
public:
    // Fades and intervals are in seconds.
    class IAudioController {
    public:
        virtual ~IAudioController() = default;
        virtual void PlaySound(std::string_view sound) = 0;
        virtual void PlayMusic(std::string_view music) = 0;
        virtual void OpenMusic() = 0;
        virtual void CloseMusic() = 0;
        virtual void Pause(float fadeOut) = 0;
        virtual void StopMusic(float fadeOut) = 0;
        virtual void StopSound(std::string_view soundName, float fadeOut) = 0;
        virtual void UnPause(float fadeOut) = 0;
        virtual void AutoPlayMusic() = 0;
        virtual void OpenSound() = 0;
        virtual void CloseSound() = 0;
        virtual void PlayMultipleSound(std::string_view sound, int times, float interval, float delay) = 0;
        virtual void Update() = 0;
    };

    static void Init(std::shared_ptr<IAudioController> controller);
    static void Update();

    static void PlaySound(std::string_view sound);
    // The i-th time, from 0, after `delay` + i × `interval`.
    static void PlayMultipleSound(std::string_view sound, int times, float interval, float delay);
    static void StopSound(std::string_view soundName, float fadeOut = 0);

    static void PlayMusic(std::string_view music);
    static void AutoPlayMusic(); // the music of the current state
    static void StopMusic(float fadeOut = 0);
    static void Pause(float fadeOut = 0); // everything
    static void UnPause(float fadeOut = 0);

    // The player's switches. The controller changes and stores them.
    static bool IsSoundOpen();
    static bool IsMusicOpen();
    static void OpenSound();
    static void CloseSound();
    static void OpenMusic();
    static void CloseMusic();

private:
    static IAudioController* IfSound(bool isOpen);
    static IAudioController* IfMusic(bool isOpen);
    static inline std::shared_ptr<IAudioController> audio;
};

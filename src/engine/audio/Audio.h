#pragma once

#include "engine/scene/Asset.h"

#include <memory>
#include <span>
#include <string_view>

struct Mix_Chunk;

// A sound, decoded when it is first played.
class AudioClip final : public Asset {
public:
    AudioClip(std::string_view name, std::vector<unsigned char> file); // OGG or WAV
    std::span<const unsigned char> File() const { return *file; }

private:
    friend class SoundPlayer;
    friend class MusicPlayer;

    // Both outlive the clip while they are heard.
    std::shared_ptr<const std::vector<unsigned char>> file;
    std::shared_ptr<Mix_Chunk> sound;
    bool isBroken = false;
};

// Plays sounds, any number at a time, and one piece of music. Without a sound device it is silent and
// everything else goes on. Fades are in seconds of real time.
namespace Audio {
// A sound that starts several times at once is heard once.
void PlaySound(AudioClip* clip, float volume = 1, bool loops = false);
void StopSound(std::string_view name, float fade = 0);
// What is heard now waits until it is resumed; sounds that start meanwhile are heard.
void PauseSounds(float fade = 0);
void ResumeSounds(float fade = 0);
bool IsSoundPlaying(std::string_view name);

// Endless. What plays already gives way; if it is fading out, it may finish that first.
void PlayMusic(AudioClip* clip, float fade = 0, float volume = 1);
void StopMusic(float fade = 0);
void PauseMusic(float fade = 0);
void ResumeMusic(float fade = 0);
std::string_view Music(); // the name of what plays or is paused; "" for none

// The phone pauses everything when the game is left.
void PauseAll();
void ResumeAll();

// --- For the engine ---
// Nothing is heard before Open. The device itself is opened with the first sound.
void Open();
void Close();
// Once a frame, also while the game is paused.
void Update();
}

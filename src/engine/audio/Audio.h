#pragma once

#include "engine/scene/Asset.h"

#include <span>
#include <string_view>

// A sound, decoded when it is first played.
class AudioClip final : public Asset {
public:
    AudioClip(std::string_view name, std::vector<unsigned char> file); // OGG or WAV
    std::span<const unsigned char> File() const { return file; }

private:
    std::vector<unsigned char> file;
};

// Plays sounds, any number at a time, and one piece of music. Without a sound device it is silent and
// everything else goes on. Fades are in seconds of real time.
namespace Audio {
void PlaySound(AudioClip* clip, float volume = 1, bool loops = false);
void StopSound(std::string_view name, float fade = 0);
void StopSounds();
bool IsSoundPlaying(std::string_view name);

void PlayMusic(AudioClip* clip, float fade = 0, float volume = 1); // endless
void StopMusic(float fade = 0);
void PauseMusic(float fade = 0);
void ResumeMusic(float fade = 0);
std::string_view Music(); // the name of what plays or is paused; "" for none

// The phone pauses everything when the game is left.
void PauseAll();
void ResumeAll();
}

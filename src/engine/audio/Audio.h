#pragma once

#include "engine/scene/Asset.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

struct Mix_Chunk;

// A sound, read and decoded when it is first played.
class AudioClip final : public Asset {
public:
    using File = std::vector<unsigned char>; // OGG or WAV
    // Any thread may call it, even when the clip has gone. It throws for a file that can't be read.
    using Reader = std::function<File()>;

    AudioClip(std::string_view name, Reader reader);
    File Read() const { return read(); }

private:
    friend class SoundPlayer;
    friend class MusicPlayer;

    Reader read;
    std::shared_ptr<Mix_Chunk> sound; // outlives the clip while it is heard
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

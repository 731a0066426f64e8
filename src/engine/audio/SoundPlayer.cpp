#include "engine/audio/SoundPlayer.h"

#include "engine/audio/AudioDevice.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Math.h"

#include <SDL_mixer.h>
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {
// Starts of one sound that lie closer together, in seconds, would only add up to a louder one.
constexpr double ShortestGap = 0.03;
// Within so long after it, the same sound is quieter: twenty coins that arrive together are no explosion.
constexpr double Burst = 0.25;
}

void SoundPlayer::Play(AudioClip& clip, float volume, bool loops)
{
    if (!AudioDevice::IsReady() || !Decode(clip))
        return;
    ForgetEnded();
    if (!loops && StartsWithin(ShortestGap, clip) > 0)
        return;
    const auto before = static_cast<float>(StartsWithin(Burst, clip));

    const int repeats = loops ? -1 : 0;
    int channel = Mix_PlayChannel(-1, clip.sound.get(), repeats);
    if (channel < 0) {
        Mix_AllocateChannels(2 * Mix_AllocateChannels(-1));
        channel = Mix_PlayChannel(-1, clip.sound.get(), repeats);
    }
    if (channel < 0)
        return;
    // A voice that ended just now may have left its channel to this one.
    std::erase_if(voices, [channel](const Voice& voice) { return voice.channel == channel; });
    const float loudness = Clamp01(volume) / std::sqrt(1 + before);
    voices.push_back({ channel, clip.Name(), clip.sound, Clock::RealTime(), loudness });
    ApplyLoudness(voices.back());
}

bool SoundPlayer::Decode(AudioClip& clip)
{
    if (clip.sound || clip.isBroken)
        return !clip.isBroken;
    try {
        const AudioClip::File file = clip.Read();
        clip.sound.reset(Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), true),
            [](Mix_Chunk* chunk) { Mix_FreeChunk(chunk); });
        if (!clip.sound)
            throw std::runtime_error(Mix_GetError());
    } catch (const std::exception& e) {
        clip.isBroken = true;
        Log::Error("Sound {} can't be played: {}", clip.Name(), e.what());
    }
    return !clip.isBroken;
}

int SoundPlayer::StartsWithin(double seconds, const AudioClip& clip) const
{
    const double since = Clock::RealTime() - seconds;
    return static_cast<int>(std::ranges::count_if(
        voices, [&](const Voice& voice) { return voice.sound == clip.sound && voice.startTime > since; }));
}

void SoundPlayer::ForgetEnded()
{
    std::erase_if(voices, [](const Voice& voice) { return !Mix_Playing(voice.channel); });
}

void SoundPlayer::Stop(std::string_view name, float fade)
{
    for (const Voice& voice : voices) {
        if (voice.name != name)
            continue;
        if (fade > 0)
            Mix_FadeOutChannel(voice.channel, static_cast<int>(fade * 1000));
        else
            Mix_HaltChannel(voice.channel);
    }
}

void SoundPlayer::StopAll()
{
    if (!voices.empty())
        Mix_HaltChannel(-1);
    voices.clear();
}

void SoundPlayer::Pause(float fade)
{
    ForgetEnded();
    for (Voice& voice : voices)
        voice.isPaused = true;
    pausedLoudness.MoveTo(0, fade);
    ApplyPause();
}

void SoundPlayer::Resume(float fade)
{
    pausedLoudness.MoveTo(1, fade);
    ApplyPause();
}

void SoundPlayer::Update()
{
    if (pausedLoudness.Update())
        ApplyPause();
}

void SoundPlayer::ApplyPause()
{
    const bool isOver = pausedLoudness.Value() == 1 && !pausedLoudness.IsMoving();
    for (Voice& voice : voices)
        if (voice.isPaused) {
            ApplyLoudness(voice);
            voice.isPaused = !isOver;
        }
}

void SoundPlayer::ApplyLoudness(const Voice& voice) const
{
    const float loudness = voice.volume * (voice.isPaused ? pausedLoudness.Value() : 1);
    Mix_Volume(voice.channel, static_cast<int>(loudness * MIX_MAX_VOLUME));
    if (silenced || (voice.isPaused && loudness == 0))
        Mix_Pause(voice.channel);
    else
        Mix_Resume(voice.channel);
}

bool SoundPlayer::IsPlaying(std::string_view name)
{
    ForgetEnded();
    return std::any_of(
        voices.begin(), voices.end(), [name](const Voice& voice) { return voice.name == name; });
}

void SoundPlayer::SetSilenced(bool isSilenced)
{
    silenced = isSilenced;
    for (const Voice& voice : voices)
        ApplyLoudness(voice);
}

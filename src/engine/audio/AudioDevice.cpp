#include "engine/audio/AudioDevice.h"

#include "engine/core/Log.h"

#include <SDL_mixer.h>

namespace {
enum class State { Closed, Allowed, Ready } state = State::Closed;

// Decoded sounds are kept in this form, whatever the device wants.
constexpr int SamplesPerSecond = 44100;
constexpr int SamplesAhead = 1024;
}

void AudioDevice::Allow()
{
    if (state == State::Closed)
        state = State::Allowed;
}

void AudioDevice::Close()
{
    if (state == State::Ready)
        Mix_CloseAudio();
    state = State::Closed;
}

bool AudioDevice::IsReady()
{
    if (state != State::Allowed)
        return state == State::Ready;
    const bool opened = Mix_OpenAudioDevice(SamplesPerSecond, AUDIO_S16SYS, 2, SamplesAhead, nullptr, 0) == 0;
    if (!opened)
        Log::Info("No sound: {}", Mix_GetError());
    state = opened ? State::Ready : State::Closed;
    return opened;
}

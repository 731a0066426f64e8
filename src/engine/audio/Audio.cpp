#include "engine/audio/Audio.h"

#include "engine/audio/AudioDevice.h"
#include "engine/audio/MusicPlayer.h"
#include "engine/audio/SoundPlayer.h"

namespace {
SoundPlayer sounds;
MusicPlayer music;
}

AudioClip::AudioClip(std::string_view name, Reader reader)
    : Asset(name)
    , read(std::move(reader))
{
}

void Audio::PlaySound(AudioClip* clip, float volume, bool loops)
{
    if (clip)
        sounds.Play(*clip, volume, loops);
}

void Audio::StopSound(std::string_view name, float fade)
{
    sounds.Stop(name, fade);
}
void Audio::PauseSounds(float fade)
{
    sounds.Pause(fade);
}
void Audio::ResumeSounds(float fade)
{
    sounds.Resume(fade);
}
bool Audio::IsSoundPlaying(std::string_view name)
{
    return sounds.IsPlaying(name);
}

void Audio::PlayMusic(AudioClip* clip, float fade, float volume)
{
    if (clip)
        music.Play(*clip, fade, volume);
}

void Audio::StopMusic(float fade)
{
    music.Stop(fade);
}
void Audio::PauseMusic(float fade)
{
    music.Pause(fade);
}
void Audio::ResumeMusic(float fade)
{
    music.Resume(fade);
}
std::string_view Audio::Music()
{
    return music.Name();
}

void Audio::PauseAll()
{
    sounds.SetSilenced(true);
    music.SetSilenced(true);
}

void Audio::ResumeAll()
{
    sounds.SetSilenced(false);
    music.SetSilenced(false);
}

void Audio::Open()
{
    AudioDevice::Allow();
}

void Audio::Close()
{
    sounds.StopAll();
    music.Halt();
    AudioDevice::Close();
}

void Audio::Update()
{
    sounds.Update();
    music.Update();
}

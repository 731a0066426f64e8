#include "engine/audio/MusicPlayer.h"

#include "engine/audio/AudioDevice.h"
#include "engine/core/Log.h"
#include "engine/core/Math.h"

#include <SDL_mixer.h>
#include <utility>

void MusicPlayer::Play(const AudioClip& clip, float fade, float volume)
{
    Piece wanted { clip.Name(), clip.read, Clamp01(volume), fade };
    const bool isFadingOut = aim == Aim::Stopped && loudness.Value() > 0;
    if (isFadingOut && wanted.name != piece.name) {
        nextPiece = std::move(wanted);
        return;
    }
    nextPiece = {};
    if (!isFadingOut)
        Start(std::move(wanted));
    else
        FadeTowards(Aim::Playing, fade);
}

void MusicPlayer::Start(Piece newPiece)
{
    Halt();
    piece = std::move(newPiece);
    if (AudioDevice::IsReady())
        nextFile.Begin(piece.read);
    FadeTowards(Aim::Playing, piece.fade);
}

void MusicPlayer::Begin()
{
    file = nextFile.Take().value_or(AudioClip::File());
    Mix_VolumeMusic(0);
    music = Mix_LoadMUS_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), true);
    if (!music || Mix_PlayMusic(music, -1) != 0)
        Log::ErrorOnce(fmt::format("Music {} can't be played: {}", piece.name, Mix_GetError()));
    ApplyLoudness();
}

void MusicPlayer::Halt()
{
    nextFile.Take();
    if (music)
        Mix_FreeMusic(music);
    music = nullptr;
    file = {};
    piece = {};
    loudness.Set(0);
    aim = Aim::Stopped;
}

void MusicPlayer::Stop(float fade)
{
    nextPiece = {};
    FadeTowards(Aim::Stopped, fade);
}

void MusicPlayer::Pause(float fade)
{
    if (aim == Aim::Playing)
        FadeTowards(Aim::Paused, fade);
}

void MusicPlayer::Resume(float fade)
{
    if (aim == Aim::Paused)
        FadeTowards(Aim::Playing, fade);
}

std::string_view MusicPlayer::Name() const
{
    if (!nextPiece.name.empty())
        return nextPiece.name;
    return aim == Aim::Stopped ? std::string_view() : piece.name;
}

void MusicPlayer::FadeTowards(Aim newAim, float seconds)
{
    aim = newAim;
    loudness.MoveTo(aim == Aim::Playing ? 1 : 0, seconds);
    ApplyLoudness();
    Update();
}

void MusicPlayer::Update()
{
    if (nextFile.IsReady())
        Begin();
    if (loudness.Update())
        ApplyLoudness();
    if (aim != Aim::Stopped || loudness.Value() > 0 || piece.name.empty())
        return;
    Halt();
    if (!nextPiece.name.empty())
        Start(std::exchange(nextPiece, {}));
}

void MusicPlayer::SetSilenced(bool isSilenced)
{
    silenced = isSilenced;
    ApplyLoudness();
}

void MusicPlayer::ApplyLoudness()
{
    if (!music)
        return;
    Mix_VolumeMusic(static_cast<int>(loudness.Value() * piece.volume * MIX_MAX_VOLUME));
    if (silenced || (aim == Aim::Paused && loudness.Value() == 0))
        Mix_PauseMusic();
    else
        Mix_ResumeMusic();
}

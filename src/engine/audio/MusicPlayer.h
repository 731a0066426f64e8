#pragma once

#include "engine/audio/Audio.h"
#include "engine/audio/Fader.h"
#include "engine/core/BackgroundWork.h"

#include <string>
#include <vector>

typedef struct _Mix_Music Mix_Music;

// One endless piece of music that fades in and out, and perhaps one that waits for its end.
class MusicPlayer {
public:
    void Play(const AudioClip& clip, float fade, float volume);
    void Stop(float fade);
    void Pause(float fade);
    void Resume(float fade);
    std::string_view Name() const;
    // Steps the fades, and begins a piece that has been read.
    void Update();
    // Silent, but goes on from where it is.
    void SetSilenced(bool isSilenced);
    void Halt();

private:
    struct Piece {
        std::string name; // "" for none
        AudioClip::Reader read;
        float volume = 1;
        float fade = 0;
    };
    enum class Aim { Playing, Paused, Stopped };

    void Start(Piece piece);
    void Begin();
    void FadeTowards(Aim newAim, float seconds);
    void ApplyLoudness();

    Piece piece, nextPiece;
    AudioClip::File file; // of the piece
    MadeAhead<AudioClip::File> nextFile;
    Mix_Music* music = nullptr;
    Aim aim = Aim::Stopped;
    Fader loudness { 0 }; // share of the piece's volume
    bool silenced = false;
};

#pragma once

#include "engine/audio/Audio.h"
#include "engine/audio/Fader.h"

#include <string>
#include <vector>

// Every sound that is heard right now.
class SoundPlayer {
public:
    void Play(AudioClip& clip, float volume, bool loops);
    void Stop(std::string_view name, float fade);
    void StopAll();
    void Pause(float fade); // what is heard now
    void Resume(float fade);
    void Update(); // steps the fades
    void SetSilenced(bool isSilenced); // they go on later from where they are
    bool IsPlaying(std::string_view name);

private:
    struct Voice {
        int channel;
        std::string name;
        std::shared_ptr<Mix_Chunk> sound;
        double startTime;
        float volume;
        bool isPaused = false;
    };

    static bool Decode(AudioClip& clip);
    int StartsWithin(double seconds, const AudioClip& clip) const; // the last ones
    void ForgetEnded();
    void ApplyPause();
    void ApplyLoudness(const Voice& voice) const;

    std::vector<Voice> voices;
    Fader pausedLoudness { 1 }; // of the voices that are paused or coming back
    bool silenced = false;
};

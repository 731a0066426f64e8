#pragma once

#include "engine/audio/Audio.h"

#include <string>
#include <vector>

// Every sound that is heard right now.
class SoundPlayer {
public:
    void Play(AudioClip& clip, float volume, bool loops);
    void Stop(std::string_view name, float fade);
    void StopAll();
    void SetSilenced(bool isSilenced); // they go on later from where they are
    bool IsPlaying(std::string_view name);

private:
    struct Voice {
        int channel;
        std::string name;
        std::shared_ptr<Mix_Chunk> sound;
        double startTime;
    };

    static bool Decode(AudioClip& clip);
    bool HasJustStarted(const AudioClip& clip) const;
    void ForgetEnded();

    std::vector<Voice> voices;
    bool silenced = false;
};

#include "sound/Sound.h"

#include <algorithm>

namespace {
void AddSide(const std::vector<float>& samples, std::size_t at, float volume, std::vector<float>& to)
{
    for (std::size_t done = 0; done < samples.size(); at = 0) {
        const std::size_t count = std::min(samples.size() - done, to.size() - at);
        for (std::size_t i = 0; i < count; ++i)
            to[at + i] += samples[done + i] * volume;
        done += count;
    }
}
}

void Sound::Resize(std::size_t frames)
{
    left.resize(frames);
    right.resize(frames);
}

void Sound::Add(const Sound& other, std::size_t from, bool loops, float leftVolume, float rightVolume)
{
    if (!loops)
        Resize(std::max(left.size(), from + other.left.size()));
    if (left.empty())
        return;
    AddSide(other.left, from % left.size(), leftVolume, left);
    AddSide(other.right, from % left.size(), rightVolume, right);
}

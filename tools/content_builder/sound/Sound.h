#pragma once

#include <string>
#include <vector>

// Stereo sound, 44,100 frames a second.
struct Sound {
    static constexpr int Rate = 44100;
    std::vector<float> left, right;

    Sound() = default;
    explicit Sound(std::size_t frames)
        : left(frames)
        , right(frames)
    {
    }

    void Resize(std::size_t frames);
    // Adds another one, which begins at that frame. In a loop, what would be heard after the end is heard at
    // the beginning; otherwise this one becomes longer.
    void Add(const Sound& other, std::size_t from, bool loops = false, float leftVolume = 1,
        float rightVolume = 1);

    std::string ToOgg(float quality) const; // equal sounds give equal bytes
};

#include "sound/Room.h"

#include <array>

namespace {
struct Line {
    std::vector<float> samples;
    std::size_t at = 0;

    explicit Line(std::size_t length)
        : samples(length)
    {
    }
    float Out() const { return samples[at]; }
    void In(float value)
    {
        samples[at] = value;
        at = (at + 1) % samples.size();
    }
};

// Makes one click many, without changing how loud any pitch is.
struct Blur {
    Line line;
    float Next(float value)
    {
        const float late = line.Out(), kept = value - 0.6f * late;
        line.In(kept);
        return late + 0.6f * kept;
    }
};

// Eight echoes that pass on to one another.
class Hall {
public:
    explicit Hall(float seconds)
    {
        for (std::size_t i = 0; i < lines.size(); ++i)
            kept[i] = std::pow(0.001f, static_cast<float>(lines[i].samples.size()) / (seconds * Sound::Rate));
    }
    std::pair<float, float> Next(float left, float right)
    {
        for (std::size_t i = 0; i < 3; ++i) {
            left = blurs[i].Next(left);
            right = blurs[i + 3].Next(right);
        }
        std::array<float, 8> out;
        float sum = 0;
        for (std::size_t i = 0; i < 8; ++i) {
            dull[i] += 0.45f * (lines[i].Out() - dull[i]); // high tones fade first
            sum += out[i] = dull[i] * kept[i];
        }
        for (std::size_t i = 0; i < 8; ++i)
            lines[i].In((i % 2 ? right : left) + out[i] - sum / 4);
        return { out[0] - out[2] + out[4] - out[6], out[1] - out[3] + out[5] - out[7] };
    }

private:
    std::array<Blur, 6> blurs { Blur { Line(225) }, { Line(556) }, { Line(341) }, { Line(241) },
        { Line(579) }, { Line(363) } };
    std::array<Line, 8> lines { Line(1433), Line(1601), Line(1867), Line(2053), Line(2251), Line(2399),
        Line(2617), Line(2797) };
    std::array<float, 8> dull {}, kept {};
};
}

void AddRoom(Sound& to, const Sound& sent, float seconds, bool loops)
{
    Hall hall(seconds);
    float lowLeft = 0, lowRight = 0;
    for (int round = loops ? 0 : 1; round < 2; ++round)
        for (std::size_t i = 0; i < to.left.size(); ++i) {
            const float left = i < sent.left.size() ? sent.left[i] : 0,
                        right = i < sent.left.size() ? sent.right[i] : 0;
            lowLeft += 0.03f * (left - lowLeft); // a room that answers low tones makes everything muddy
            lowRight += 0.03f * (right - lowRight);
            const auto [wetLeft, wetRight] = hall.Next(left - lowLeft, right - lowRight);
            if (round == 1) {
                to.left[i] += wetLeft;
                to.right[i] += wetRight;
            }
        }
}

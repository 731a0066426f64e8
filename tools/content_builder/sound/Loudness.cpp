#include "sound/Loudness.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>
#include <utility>

namespace {
constexpr std::size_t Step = Sound::Rate / 10; // from moment to moment
constexpr std::size_t StepsInMoment = 4;

struct Filter {
    std::array<double, 3> b;
    std::array<double, 2> a;
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double Next(double x)
    {
        const double y = b[0] * x + b[1] * x1 + b[2] * x2 - a[0] * y1 - a[1] * y2;
        x2 = std::exchange(x1, x);
        y2 = std::exchange(y1, y);
        return y;
    }
};

// The head makes high tones louder, low ones hardly count. For 44,100 frames a second.
void AddEnergy(const std::vector<float>& side, std::vector<double>& steps)
{
    Filter head { { 1.5308412300498355, -2.6509799951536985, 1.1690790799210682 },
        { -1.6636551132560204, 0.7125954280732254 } };
    Filter low { { 1, -2, 1 }, { -1.9891696736297957, 0.9891990357870394 } };
    for (std::size_t i = 0; i < side.size(); ++i) {
        const double heard = low.Next(head.Next(static_cast<double>(side[i])));
        steps[i / Step] += heard * heard / static_cast<double>(Step * StepsInMoment);
    }
}

float ToLufs(double energy)
{
    return energy < 1e-7 ? -70 : static_cast<float>(-0.691 + 10 * std::log10(energy));
}

double MeanAbove(const std::vector<double>& energies, float gate)
{
    double sum = 0;
    int count = 0;
    for (double energy : energies)
        if (ToLufs(energy) > gate) {
            sum += energy;
            ++count;
        }
    return sum / std::max(1, count);
}
}

Loudness::Loudness(const Sound& sound)
{
    std::vector<double> steps(std::max(StepsInMoment, sound.left.size() / Step + 1));
    AddEnergy(sound.left, steps);
    AddEnergy(sound.right, steps);
    std::vector<double> energies;
    for (auto first = steps.begin(); first + StepsInMoment <= steps.end(); ++first)
        energies.push_back(std::accumulate(first, first + StepsInMoment, 0.));
    for (double energy : energies)
        loudest = std::max(loudest, moments.emplace_back(ToLufs(energy)));
    mean = ToLufs(MeanAbove(energies, ToLufs(MeanAbove(energies, -70)) - 10));
}

#include "CurveText.h"

#include <sstream>
#include <stdexcept>

namespace {
float Slope(const CurveKey& from, const CurveKey& to)
{
    return (to.value - from.value) / (to.time - from.time);
}

// Soft at both ends and at every turning point, so that nothing swings past the values that were asked for.
void Smooth(std::vector<CurveKey>& keys)
{
    for (std::size_t i = 1; i + 1 < keys.size(); ++i) {
        const float before = Slope(keys[i - 1], keys[i]), after = Slope(keys[i], keys[i + 1]);
        if (before * after > 0)
            keys[i].inTangent = keys[i].outTangent = 2 * before * after / (before + after);
    }
}

void Straighten(std::vector<CurveKey>& keys)
{
    for (std::size_t i = 1; i < keys.size(); ++i)
        keys[i].inTangent = keys[i - 1].outTangent = Slope(keys[i - 1], keys[i]);
}

}

Curve ReadCurve(const std::string& text)
{
    Curve curve;
    bool isLinear = false;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        if (word == "linear") {
            isLinear = true;
            continue;
        }
        CurveKey key;
        char colon = 0, rest = 0;
        std::istringstream pair(word);
        if (!(pair >> key.time >> colon >> key.value) || colon != ':' || pair >> rest)
            throw std::runtime_error("expected time:value, such as 0.5:12, found \"" + word + "\"");
        if (!curve.keys.empty() && key.time <= curve.keys.back().time)
            throw std::runtime_error("expected a later time than before, found \"" + word + "\"");
        curve.keys.push_back(key);
    }
    if (curve.keys.empty())
        throw std::runtime_error("expected \"time:value time:value\"");
    isLinear ? Straighten(curve.keys) : Smooth(curve.keys);
    return curve;
}

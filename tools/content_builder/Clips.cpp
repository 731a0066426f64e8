#include "Clips.h"

#include "CurveText.h"
#include "engine/core/Contains.h"

#include <array>

AnimationClip::Content ReadClip(const SourceJson& file)
{
    constexpr std::array Properties { "x", "y", "scale", "scaleX", "scaleY", "rotation", "alpha", "active",
        "width", "height", "fill" };
    const Json& source = file.Value();
    AnimationClip::Content content;
    content.length = source.value("length", 0.f);
    content.loops = source.value("loops", false);
    if (!source.contains("tracks") || !source["tracks"].is_object())
        file.Fail(JsonPath(), "expected \"tracks\": { \"node\": { \"property\": \"time:value …\" } }");
    for (const auto& [node, curves] : source["tracks"].items())
        for (const auto& [property, text] : curves.items()) {
            const JsonPath at = JsonPath("/tracks") / node / property;
            if (!Contains(Properties, property))
                file.Fail(at, "nothing called \"" + property + "\" can be animated");
            try {
                content.tracks.push_back({ node, property, ReadCurve(text) });
            } catch (const std::exception& e) {
                file.Fail(at, e.what());
            }
        }
    return content;
}

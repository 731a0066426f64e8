#pragma once

#include "engine/animation/Curve.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"

#include <map>
#include <string>
#include <vector>

// An authored animation: curves for properties of the nodes at and below the one it plays on.
class AnimationClip final : public Asset {
public:
    // `node` is a path from the animated node ("" is itself). Properties: "x", "y", "scale", "scaleX", "scaleY",
    // "rotation", "alpha", "active", "width", "height", "fill". Values of x and y add to where the node was
    // authored; scale multiplies.
    struct Track {
        std::string node;
        std::string property;
        Curve curve;
        JSON_FIELDS(Track, node, property, curve)
    };
    struct Content {
        float length = 0; // 0: as long as its longest track
        bool loops = false;
        std::vector<Track> tracks;
        JSON_FIELDS(Content, length, loops, tracks)
    };

    AnimationClip(std::string_view name, Content content);
    float Length() const { return content.length; }
    bool Loops() const { return content.loops; }
    const Content& GetContent() const { return content; }

private:
    Content content;
};

// Plays named clips on its node. The engine advances it; hidden or disabled it stands still.
class ClipPlayer final : public Component {
public:
    void AddClip(AnimationClip* clip, std::string_view name);
    AnimationClip* FindClip(std::string_view name) const;
    const std::string& DefaultClip() const { return defaultClip; }

    // False when it has no such clip. An empty name plays the default one.
    bool Play(std::string_view name = {});
    void Stop();
    bool IsPlaying(std::string_view name = {}) const; // an empty name: any
    const std::string& Playing() const { return playing; }
    // The pose at a time, without playing.
    void Sample(std::string_view name, float time);

    float Time() const { return time; }
    void SetTime(float seconds);
    float Speed() const { return speed; }
    void SetSpeed(float newSpeed) { speed = newSpeed; }

    void OnEnable() override; // starts the default clip when `playsOnEnable`
    void OnDestroy() override;
    void Describe(Fields& field) override;

    static void RunFrame(float seconds); // all players

private:
    std::map<std::string, Ref<AnimationClip>, std::less<>> clips;
    std::string defaultClip;
    std::string playing;
    float time = 0;
    float speed = 1;
    bool playsOnEnable = true;
};

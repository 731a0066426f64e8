#pragma once

#include "engine/animation/Curve.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

// An authored animation: curves for properties of the nodes at and below the one it plays on.
class AnimationClip final : public Asset {
public:
    // `node` is a path from the animated node ("" is itself). Properties: "x", "y", "scale", "scaleX",
    // "scaleY", "rotation", "alpha", "active", "width", "height", "fill". Values of x and y add to where the
    // node was authored; scale multiplies.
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

// Plays named clips on its node. The engine advances it; hidden or disabled it stands still. Names are
// compared without regard to case, as those of all assets.
class ClipPlayer final : public Component {
public:
    void AddClip(AnimationClip* clip, std::string_view name);
    AnimationClip* FindClip(std::string_view name) const;
    const std::string& DefaultClip() const;
    void SetDefaultClip(std::string_view name) { defaultClip = name; }

    // From its start; only a looping clip that plays already goes on. False when it has no such clip. An
    // empty name plays the default one. While hidden or disabled, it begins once that is over.
    bool Play(std::string_view name = {});
    void Stop(); // in the pose that it has reached
    bool IsPlaying(std::string_view name = {}) const; // an empty name: any
    const std::string& Playing() const { return playing; }
    // The pose at a time, without playing.
    void Sample(std::string_view name, float time);

    float Time() const { return time; }
    void SetTime(float seconds);
    float Speed() const { return speed; }
    void SetSpeed(float newSpeed) { speed = newSpeed; }

    void OnEnable() override; // starts the default clip when `playsOnEnable`
    void OnDisable() override;
    void Describe(Fields& field) override;

    static void RunFrame(float seconds); // all players
    static bool IsAnyEnding(Layer layer); // one on such a node plays a clip that comes to an end

private:
    struct NamedClip {
        std::string name;
        Ref<AnimationClip> clip;
    };
    // A track with what it changes, found once for all frames.
    struct BoundTrack {
        const Curve* curve;
        Ref<Object> target;
        std::function<void(float)> set;
    };
    void Bind(AnimationClip& clip);
    void Advance(float seconds);
    void Pose(float atTime);

    std::vector<NamedClip> added;
    std::vector<Ref<AnimationClip>> clips;
    Ref<AnimationClip> clip; // the default one, unless `defaultClip` names another
    std::string defaultClip;
    bool playsOnEnable = true;

    std::string playing;
    float time = 0;
    float speed = 1;
    bool playedWhileDisabled = false;
    Ref<AnimationClip> bound;
    // Shared with a pose being taken, which may make its node play something else.
    std::shared_ptr<const std::vector<BoundTrack>> tracks;
};

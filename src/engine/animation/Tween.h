#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"

#include <functional>
#include <memory>
#include <vector>

class Node;

// How a tween's way is shared out over its time. The Back eases go a little too far, Flash is nearly there at
// once.
enum class Ease {
    Linear,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InSine,
    OutSine,
    InOutSine,
    InBack,
    OutBack,
    InOutBack,
    OutElastic,
    OutBounce,
    Flash
};

enum class LoopType { Restart, BackAndForth };

// A change over game time, or several in a row. It runs by itself, whether or not the handle is kept; it dies
// silently with the object it moves. Callbacks may end or start tweens, on the same object, too.
class Tween {
public:
    Tween() = default;

    Tween& Delay(float seconds);
    Tween& Loops(int count, LoopType type = LoopType::Restart); // -1 is endless
    Tween& SetEase(Ease ease);
    Tween& SetEase(Curve curve);
    Tween& OnStart(Action callback); // after the delay
    Tween& OnUpdate(Action callback);
    Tween& OnComplete(Action callback);

    // Ends it where it is; no completion runs.
    void Kill();
    // Jumps to the end, with all callbacks still to come, then ends it. An endless one ends where it began.
    void Complete();
    bool IsActive() const; // neither completed nor killed
    bool IsEndless() const;

private:
    friend class Tweens;
    struct State;
    explicit Tween(std::shared_ptr<State> of)
        : state(std::move(of))
    {
    }
    std::shared_ptr<State> state;
};

// Makes tweens and steps them.
class Tweens {
public:
    static Tween MoveTo(Node* node, Vec3 localPosition, float seconds);
    static Tween MoveXTo(Node* node, float localX, float seconds);
    static Tween MoveYTo(Node* node, float localY, float seconds);
    static Tween MoveAnchoredTo(Node* node, Vec2 anchoredPosition, float seconds);
    // A smooth way from where the node is through all points (Catmull-Rom), at even speed.
    static Tween MoveAlong(Node* node, std::vector<Vec3> localPoints, float seconds);
    static Tween ScaleTo(Node* node, Vec3 scale, float seconds);
    static Tween ScaleXTo(Node* node, float scale, float seconds);
    static Tween ScaleYTo(Node* node, float scale, float seconds);
    enum class Turn {
        FullWay, // through all degrees of the difference
        ShortestWay
    };
    static Tween RotateTo(Node* node, Vec3 localEulerAngles, float seconds, Turn turn = Turn::ShortestWay);

    // Swings that end where they began. Vibrato: how many times; randomness: degrees by which a shake changes
    // direction; elasticity: how far a punch goes past its start.
    enum class Property { Position, Scale, Rotation };
    static Tween Shake(Node* node, Property property, Vec3 strength, float seconds, int vibrato = 10,
        float randomness = 90, bool fadesOut = true);
    static Tween Punch(
        Node* node, Property property, Vec3 strength, float seconds, int vibrato = 10, float elasticity = 1);

    // Any value, as long as `owner` lives (null: always).
    static Tween Value(
        Object* owner, std::function<float()> get, std::function<void(float)> set, float to, float seconds);
    static Tween Value(
        Object* owner, std::function<Color()> get, std::function<void(Color)> set, Color to, float seconds);

    // One tween that runs others: a new member begins after all before it, or together with the last one.
    struct Step {
        Tween tween;
        bool together = false;
    };
    static Tween Sequence(std::vector<Step> steps);

    // Also those still waiting for their delay.
    static void KillAllOf(Object* owner, bool complete = false);
    static void RunFrame(float seconds);
    static void Clear();
    static int RunningCount();

private:
    using Apply = std::function<void(float share)>; // 0 is the start, 1 the target; some eases go beyond
    // `begin` takes the values to start from, once the delay is over.
    static Tween Make(Object* owner, float seconds, std::function<Apply()> begin);
    static std::vector<std::shared_ptr<Tween::State>>& Running();
    static Tween Swing(Node* node, Property property, std::vector<Vec3> swings, float seconds);
};

#pragma once

#include "engine/animation/Tween.h"

#include <optional>

// One running tween. A sequence is a tween whose change is to move its members on.
struct Tween::State {
    using Apply = std::function<void(float share)>;
    struct Member {
        std::shared_ptr<State> tween;
        double from;
    };

    Ref<Object> owner;
    bool hasOwner = false;
    std::function<Apply()> begin;
    Apply apply; // empty before the start
    std::vector<Member> members;
    double shown = 0; // the time that the members were moved to

    float delay = 0;
    float duration = 0; // of one loop
    int loops = 1;
    LoopType loopType = LoopType::Restart;
    Ease ease = Ease::Linear;
    std::optional<Curve> curve;
    Action onStart, onUpdate, onComplete;

    int loopsDone = 0;
    double time = 0; // with the delay
    bool started = false;
    bool killed = false;
    bool complete = false;
    bool inSequence = false;

    bool IsOver() const { return killed || complete; }
    bool IsActive() const { return !IsOver() && !IsOrphaned(); }
    bool IsEndless() const { return loops < 0; }
    double TotalTime() const { return delay + static_cast<double>(duration) * loops; }
    bool IsOrphaned() const;
    bool BelongsTo(const Object* object) const;

    // Brings it to a later time, with all callbacks that lie between.
    void MoveTo(double newTime);
    void Complete();
    void Kill();
    void KillAllOf(const Object* object, bool completes);
    // What a sequence does in place of `apply`.
    void MoveMembers(float share);

private:
    bool Start();
    void EndLoopOfMembers();
    void Show(double sinceStart);
    void ShowEarlier(double earlierTime);
};

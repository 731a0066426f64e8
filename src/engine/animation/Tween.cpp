#include "engine/animation/Tween.h"

#include "engine/animation/Ease.h"
#include "engine/animation/TweenState.h"
#include "engine/core/Guard.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace {
constexpr double TheEnd = std::numeric_limits<double>::infinity();

void Call(const Action& callback)
{
    if (callback)
        Guarded("A tween's callback", callback);
}
}

bool Tween::State::IsOrphaned() const
{
    if (members.empty())
        return hasOwner && !owner;
    return std::all_of(members.begin(), members.end(),
        [](const Member& member) { return member.tween->killed || member.tween->IsOrphaned(); });
}

bool Tween::State::BelongsTo(const Object* object) const
{
    if (members.empty())
        return hasOwner && owner == object;
    return std::all_of(members.begin(), members.end(),
        [object](const Member& member) { return member.tween->BelongsTo(object); });
}

void Tween::State::MoveTo(double newTime)
{
    if (IsOver())
        return;
    if (IsOrphaned())
        return Kill();
    time = newTime;
    if (time < delay || !Start())
        return;

    const double sinceStart = time - delay;
    const bool atEnd = !IsEndless() && sinceStart >= static_cast<double>(duration) * loops;
    const int loopsNow = atEnd ? loops : duration > 0 ? static_cast<int>(sinceStart / duration) : 0;
    while (loopsDone < loopsNow && !IsOver()) {
        ++loopsDone;
        if (!members.empty())
            EndLoopOfMembers();
    }
    if (!IsActive())
        return;
    Show(sinceStart);
    Call(onUpdate);
    if (!atEnd || !IsActive())
        return;
    complete = true;
    Call(onComplete);
}

// False when its callback has ended it.
bool Tween::State::Start()
{
    if (std::exchange(started, true))
        return true;
    if (!apply)
        apply = begin();
    Call(onStart);
    return IsActive();
}

// The members come to the end of a loop, with their callbacks, before the next one begins.
void Tween::State::EndLoopOfMembers()
{
    const bool wentBack = loopType == LoopType::BackAndForth && loopsDone % 2 == 0;
    MoveMembers(wentBack ? 0.f : 1.f);
    if (loopType == LoopType::Restart && loopsDone != loops)
        MoveMembers(0);
}

void Tween::State::Show(double sinceStart)
{
    const bool atEnd = !IsEndless() && loopsDone >= loops;
    const int loop = atEnd ? loops - 1 : loopsDone;
    float share = atEnd || duration <= 0 ? 1 : Clamp01(static_cast<float>(sinceStart / duration - loop));
    if (loopType == LoopType::BackAndForth && loop % 2 == 1)
        share = 1 - share;
    apply(curve ? curve->At(share * curve->Duration()) : Eased(ease, share));
}

void Tween::State::MoveMembers(float share)
{
    const double now = share >= 1 ? TheEnd : share * static_cast<double>(duration);
    const double before = std::exchange(shown, now);
    if (now >= before) {
        for (std::size_t i = 0; i < members.size() && !killed; ++i)
            if (now >= members[i].from)
                members[i].tween->MoveTo(now - members[i].from);
    } else
        for (std::size_t i = members.size(); i-- > 0;)
            members[i].tween->ShowEarlier(now - members[i].from);
}

// Goes back without callbacks, so that all of them come again on the way forward.
void Tween::State::ShowEarlier(double earlierTime)
{
    if (killed || !started || IsOrphaned() || earlierTime > TotalTime())
        return;
    const double sinceStart = std::max(0., earlierTime - delay);
    time = earlierTime;
    complete = false;
    started = earlierTime > delay;
    loopsDone = duration > 0 ? static_cast<int>(sinceStart / duration) : 0;
    Show(sinceStart);
}

void Tween::State::Complete()
{
    if (IsOver())
        return;
    if (!IsEndless())
        return MoveTo(TheEnd);
    if (started && !IsOrphaned())
        apply(0);
    Kill();
}

void Tween::State::Kill()
{
    if (complete)
        return;
    killed = true;
    for (const Member& member : members)
        member.tween->Kill();
}

void Tween::State::KillAllOf(const Object* object, bool completes)
{
    if (IsOver())
        return;
    if (!BelongsTo(object)) {
        for (const Member& member : members)
            member.tween->KillAllOf(object, completes);
        return;
    }
    if (completes)
        Complete();
    Kill();
}

Tween& Tween::Delay(float seconds)
{
    if (state)
        state->delay = seconds;
    return *this;
}

Tween& Tween::Loops(int count, LoopType type)
{
    if (state) {
        state->loops = count == 0 ? 1 : count;
        state->loopType = type;
    }
    return *this;
}

Tween& Tween::SetEase(Ease ease)
{
    if (state) {
        state->ease = ease;
        state->curve.reset();
    }
    return *this;
}

Tween& Tween::SetEase(Curve curve)
{
    SetEase(Ease::Linear);
    if (state && !curve.keys.empty())
        state->curve = std::move(curve);
    return *this;
}

Tween& Tween::OnStart(Action callback)
{
    if (state)
        state->onStart = std::move(callback);
    return *this;
}

Tween& Tween::OnUpdate(Action callback)
{
    if (state)
        state->onUpdate = std::move(callback);
    return *this;
}

Tween& Tween::OnComplete(Action callback)
{
    if (state)
        state->onComplete = std::move(callback);
    return *this;
}

void Tween::Kill()
{
    if (state)
        state->Kill();
}

// Held by value: a callback may replace the handle that this is called through.
void Tween::Complete()
{
    if (auto held = state)
        held->Complete();
}

bool Tween::IsActive() const
{
    return state && state->IsActive();
}

bool Tween::IsEndless() const
{
    return state && state->IsEndless();
}

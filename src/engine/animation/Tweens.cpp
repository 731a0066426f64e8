#include "engine/animation/Ease.h"
#include "engine/animation/Path.h"
#include "engine/animation/TweenState.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Node.h"

#include <algorithm>

namespace {
float ShortWay(float degrees)
{
    return std::remainder(degrees, 360.f);
}

template <class T> T Between(const T& from, const T& to, float share)
{
    return share == 1 ? to : from + (to - from) * share; // exactly on the target
}

Vec3 Get(const Node* node, Tweens::Property property)
{
    switch (property) {
    case Tweens::Property::Position:
        return node->LocalPosition();
    case Tweens::Property::Scale:
        return node->LocalScale();
    default:
        return node->LocalEulerAngles();
    }
}

void Set(Node* node, Tweens::Property property, Vec3 value)
{
    switch (property) {
    case Tweens::Property::Position:
        return node->SetLocalPosition(value);
    case Tweens::Property::Scale:
        return node->SetLocalScale(value);
    default:
        return node->SetLocalEulerAngles(value);
    }
}

// Where a way through swings, each as long as the others, has got to. It begins and ends at rest.
Vec3 SwingAt(const std::vector<Vec3>& swings, float share)
{
    const float place = Clamp01(share) * static_cast<float>(swings.size());
    const auto piece = std::min(static_cast<std::size_t>(place), swings.size() - 1);
    const Vec3 from = piece == 0 ? Vec3 {} : swings[piece - 1];
    return Between(from, swings[piece], Eased(Ease::InOutSine, place - static_cast<float>(piece)));
}
}

// Never freed: objects may end their tweens at the end of the program.
std::vector<std::shared_ptr<Tween::State>>& Tweens::Running()
{
    static auto& running = *new std::vector<std::shared_ptr<Tween::State>>;
    return running;
}

// The tween dies with its owner, so that `begin` and what it answers may use that without asking.
Tween Tweens::Make(Object* owner, float seconds, std::function<Apply()> begin)
{
    auto state = std::make_shared<Tween::State>();
    state->owner = owner;
    state->hasOwner = true;
    state->duration = std::max(0.f, seconds);
    state->begin = std::move(begin);
    Running().push_back(state);
    return Tween { state };
}

Tween Tweens::MoveTo(Node* node, Vec3 to, float seconds)
{
    return Make(node, seconds, [=] {
        return [=, from = node->LocalPosition()](
                   float share) { node->SetLocalPosition(Between(from, to, share)); };
    });
}

Tween Tweens::MoveXTo(Node* node, float to, float seconds)
{
    return Make(node, seconds, [=] {
        return [=, from = node->LocalPosition().x](float share) {
            const Vec3 now = node->LocalPosition();
            node->SetLocalPosition({ Between(from, to, share), now.y, now.z });
        };
    });
}

Tween Tweens::MoveYTo(Node* node, float to, float seconds)
{
    return Make(node, seconds, [=] {
        return [=, from = node->LocalPosition().y](float share) {
            const Vec3 now = node->LocalPosition();
            node->SetLocalPosition({ now.x, Between(from, to, share), now.z });
        };
    });
}

Tween Tweens::MoveAnchoredTo(Node* node, Vec2 to, float seconds)
{
    return Make(node, seconds, [=] {
        return [=, from = node->AnchoredPosition()](
                   float share) { node->SetAnchoredPosition(Between(from, to, share)); };
    });
}

Tween Tweens::MoveAlong(Node* node, std::vector<Vec3> localPoints, float seconds)
{
    return Make(node, seconds, [=] {
        std::vector<Vec3> points { node->LocalPosition() };
        for (const Vec3& point : localPoints)
            if (point != points.back())
                points.push_back(point);
        return [=, path = Path(std::move(points))](float share) { node->SetLocalPosition(path.At(share)); };
    });
}

Tween Tweens::ScaleTo(Node* node, Vec3 to, float seconds)
{
    return Make(node, seconds, [=] {
        return [=, from = node->LocalScale()](float share) { node->SetLocalScale(Between(from, to, share)); };
    });
}

Tween Tweens::ScaleXTo(Node* node, float to, float seconds)
{
    return Make(node, seconds, [=] {
        return [=, from = node->LocalScale().x](float share) {
            const Vec3 now = node->LocalScale();
            node->SetLocalScale({ Between(from, to, share), now.y, now.z });
        };
    });
}

Tween Tweens::ScaleYTo(Node* node, float to, float seconds)
{
    return Make(node, seconds, [=] {
        return [=, from = node->LocalScale().y](float share) {
            const Vec3 now = node->LocalScale();
            node->SetLocalScale({ now.x, Between(from, to, share), now.z });
        };
    });
}

Tween Tweens::RotateTo(Node* node, Vec3 to, float seconds, Turn turn)
{
    return Make(node, seconds, [=] {
        Vec3 from = node->LocalEulerAngles();
        if (turn == Turn::ShortestWay)
            from = to - Vec3 { ShortWay(to.x - from.x), ShortWay(to.y - from.y), ShortWay(to.z - from.z) };
        return [=](float share) { node->SetLocalEulerAngles(Between(from, to, share)); };
    });
}

Tween Tweens::Swing(Node* node, Property property, std::vector<Vec3> swings, float seconds)
{
    return Make(node, seconds, [=] {
        return [=, start = Get(node, property)](
                   float share) { Set(node, property, start + SwingAt(swings, share)); };
    });
}

Tween Tweens::Shake(
    Node* node, Property property, Vec3 strength, float seconds, int vibrato, float randomness, bool fadesOut)
{
    std::vector<Vec3> swings(static_cast<std::size_t>(std::max(1, vibrato)) + 1); // the last one leads home
    float direction = Random::Range(0.f, 360.f);
    for (std::size_t i = 0; i + 1 < swings.size(); ++i) {
        const float left = fadesOut ? 1 - static_cast<float>(i) / static_cast<float>(swings.size() - 1) : 1;
        const float x = std::cos(direction * DegreesToRadians), y = std::sin(direction * DegreesToRadians);
        swings[i] = Vec3 { strength.x * x, strength.y * y, strength.z * (i % 2 ? -1.f : 1.f) } * left;
        direction += 180 + Random::Range(-randomness, randomness);
    }
    return Swing(node, property, std::move(swings), seconds);
}

Tween Tweens::Punch(
    Node* node, Property property, Vec3 strength, float seconds, int vibrato, float elasticity)
{
    std::vector<Vec3> swings(static_cast<std::size_t>(std::max(1, vibrato)) + 1);
    for (std::size_t i = 0; i + 1 < swings.size(); ++i) {
        const float left = 1 - static_cast<float>(i) / static_cast<float>(swings.size() - 1);
        swings[i] = strength * (i % 2 ? -elasticity * left : left);
    }
    return Swing(node, property, std::move(swings), seconds);
}

Tween Tweens::Value(
    Object* owner, std::function<float()> get, std::function<void(float)> set, float to, float seconds)
{
    Tween tween = Make(
        owner, seconds, [=] { return [=, from = get()](float share) { set(Between(from, to, share)); }; });
    tween.state->hasOwner = owner != nullptr;
    return tween;
}

Tween Tweens::Value(
    Object* owner, std::function<Color()> get, std::function<void(Color)> set, Color to, float seconds)
{
    Tween tween = Make(
        owner, seconds, [=] { return [=, from = get()](float share) { set(Between(from, to, share)); }; });
    tween.state->hasOwner = owner != nullptr;
    return tween;
}

Tween Tweens::Sequence(std::vector<Step> steps)
{
    std::vector<Tween::State::Member> members;
    double last = 0, end = 0;
    for (const Step& step : steps) {
        const auto& member = step.tween.state;
        if (!member || member->IsOver())
            continue;
        if (member->IsEndless()) {
            Log::Error("A tween in a sequence can't be endless: it runs once");
            member->loops = 1;
        }
        member->inSequence = true;
        last = step.together ? last : end;
        end = std::max(end, last + member->TotalTime());
        members.push_back({ member, last });
    }
    Tween sequence = Make(nullptr, static_cast<float>(end), nullptr);
    sequence.state->hasOwner = false;
    sequence.state->members = std::move(members);
    sequence.state->apply = [state = sequence.state.get()](float share) { state->MoveMembers(share); };
    return sequence;
}

void Tweens::KillAllOf(Object* owner, bool complete)
{
    if (!owner)
        return;
    for (const auto& tween : std::vector(Running()))
        if (!tween->inSequence)
            tween->KillAllOf(owner, complete);
}

void Tweens::RunFrame(float seconds)
{
    // What callbacks start begins with the next frame.
    const std::size_t count = Running().size();
    for (std::size_t i = 0; i < count && i < Running().size(); ++i) {
        const std::shared_ptr<Tween::State> tween = Running()[i];
        if (!tween->inSequence)
            tween->MoveTo(tween->time + seconds);
    }
    std::erase_if(Running(), [](const auto& tween) { return tween->IsOver() || tween->inSequence; });
}

void Tweens::Clear()
{
    Running().clear();
}

int Tweens::RunningCount()
{
    return static_cast<int>(Running().size());
}

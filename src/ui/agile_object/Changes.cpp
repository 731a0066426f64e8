#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Node.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/ParticleEffect.h"
#include "ui/Agile.h"
#include "ui/AgileManager.h"
#include "ui/BezierUtils.h"
#include "ui/UIAgileObject.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr int BezierSegments = 10;
constexpr float EdgePixels = 5;

Vec3 Times(Vec3 a, Vec3 b)
{
    return { a.x * b.x, a.y * b.y, a.z * b.z };
}

// Swings keep how often they swing, and how, in `from`.
int Vibrato(Vec3 from)
{
    return static_cast<int>(from.x);
}

// x and y at the same time, each along its own curve.
Tween Together(Tween x, Tween y, const Curve& xCurve, const Curve& yCurve)
{
    return Tweens::Sequence({ { x.SetEase(xCurve) }, { y.SetEase(yCurve), true } });
}

bool GoesApart(const TweenerData_Pos& data)
{
    return data.posType == MoveType::MoveToXYZ || data.posType == MoveType::MoveToXYZTarget;
}

bool GoesApart(const TweenerData_Scale& data)
{
    return data.scaleType == ScaleType::ScaleToXYZ || data.scaleType == ScaleType::ScaleToXYZTarget;
}
}

void UIAgileObject::StartChanges()
{
    const auto plays = [this](UITweenType kind) { return !now.ignores[static_cast<std::size_t>(kind)]; };
    if (step->CanPlayPos() && plays(UITweenType::Pos)) {
        Tween move = Move(*step->posData);
        if (!GoesApart(*step->posData))
            move.SetEase(step->posData->curve);
        Start(UITweenType::Pos, *step->posData, move);
    }
    if (step->CanPlayScale() && plays(UITweenType::Scale)) {
        Tween scale = Scale(*step->scaleData);
        if (!GoesApart(*step->scaleData))
            scale.SetEase(step->scaleData->curve);
        Start(UITweenType::Scale, *step->scaleData, scale);
    }
    if (step->CanPlayAlpha() && plays(UITweenType::Alpha))
        Start(UITweenType::Alpha, *step->alphaData, Fade(*step->alphaData).SetEase(step->alphaData->curve));
    if (step->CanPlayRotate() && plays(UITweenType::Rotate))
        Start(UITweenType::Rotate, *step->rotateData,
            Rotate(*step->rotateData).SetEase(step->rotateData->curve));
    if (step->CanPlayColor() && plays(UITweenType::Color))
        Start(UITweenType::Color, *step->colorData,
            ChangeColor(*step->colorData).SetEase(step->colorData->curve));
}

void UIAgileObject::Start(UITweenType kind, const TweenerData& data, Tween tween)
{
    if (!tween.IsActive())
        return;
    tween.Delay(data.dely);
    if (data.type == Style::Loop)
        tween.Loops(-1);
    else {
        ++startedTweens;
        tween.OnComplete([this, kind] { OnTweenOver(kind); });
    }
    tweens.push_back(tween);
    if (isSkipping)
        return;
    if (!data.sound.empty())
        GameAudioManager::PlaySound(data.sound);
    if (!data.effect.effect.empty())
        tween.OnStart([this, &data] {
            if (!isSkipping)
                StartEffect(data.effect);
        });
}

void UIAgileObject::OnTweenOver(UITweenType kind)
{
    const int play = playNumber;
    ++endedTweens;
    now.onTweenComplete(stepNumber, endedTweens, kind);
    if (play == playNumber && endedTweens == startedTweens)
        EndStep();
}

void UIAgileObject::StartEffect(const TweenerEffectData& data)
{
    if (!EffectManager::Instance())
        return;
    auto effect = EffectManager::Instance()->CreateEffect<ParticleEffect>(data.effect);
    if (data.sort != TweenEffectSorting::None && effect->EffectObj())
        effect->EffectObj()->GetOrAdd<SortingGroup>()->SetSortingOrder(
            sortingOrder + (data.sort == TweenEffectSorting::Front ? 1 : -1));
    effect->SetOffset(data.offset)
        .SetDelay(data.delay)
        .SetTarget(&GetNode(), data.asChild)
        .SetScale(data.scale)
        .SetLayer(GetNode().GetLayer())
        .Play();
    effects.push_back(effect);
}

// --- Position ---

Tween UIAgileObject::Move(const TweenerData_Pos& data)
{
    Node* node = &GetNode();
    const Vec3 local = node->LocalPosition();
    const float seconds = data.duration * timeScale;
    const auto offset
        = [&](Vec3 by) { return data.mode == PosMode::AutoScreen ? OnScreen(local, by) : local + by; };

    switch (data.posType) {
    case MoveType::MoveToRelativePos:
        node->SetLocalPosition(offset(data.from));
        if (data.useCurve)
            return Tweens::MoveAlong(node,
                BezierUtils::GetBeizerList(
                    node->LocalPosition(), offset(data.curveMoves), offset(data.to), BezierSegments),
                seconds);
        return Tweens::MoveTo(node, offset(data.to), seconds);
    case MoveType::MoveToTarget:
    case MoveType::MoveToXYZTarget:
        return MoveToTargets(data);
    case MoveType::MoveToShake:
        return Tweens::Shake(
            node, Tweens::Property::Position, data.to, seconds, Vibrato(data.from), data.from.y);
    case MoveType::MoveToPunch:
        return Tweens::Punch(
            node, Tweens::Property::Position, data.to, seconds, Vibrato(data.from), data.from.y);
    case MoveType::MoveToXYZ:
        return Together(Tweens::MoveXTo(node, data.to.x, seconds), Tweens::MoveYTo(node, data.to.y, seconds),
            data.curve, data.curve1);
    case MoveType::MoveToCircle:
        return MoveInCircle(data);
    }
    return {};
}

Tween UIAgileObject::MoveToTargets(const TweenerData_Pos& data)
{
    if (now.moveTo.empty()) {
        LogMistake(step->name, "没有设置 to 目标!");
        return {};
    }
    Node* node = &GetNode();
    const Vec3 local = node->LocalPosition();
    const float seconds = data.duration * timeScale;
    std::vector<Vec3> targets = now.moveTo;
    for (Vec3& target : targets)
        target = { (node->Parent() ? node->Parent()->WorldToLocal(target) : target).XY(), local.z };

    if (data.posType == MoveType::MoveToXYZTarget)
        return Together(Tweens::MoveXTo(node, targets[0].x, seconds),
            Tweens::MoveYTo(node, targets[0].y, seconds), data.curve, data.curve1);
    if (data.useCurve) {
        const Vec3 control
            = data.mode == PosMode::AutoScreen ? OnScreen(local, data.curveMoves) : local + data.curveMoves;
        return Tweens::MoveAlong(
            node, BezierUtils::GetBeizerList(local, control, targets[0], BezierSegments), seconds);
    }
    now.moveTo.clear();
    if (targets.size() == 1)
        return Tweens::MoveTo(node, targets[0], seconds);
    return Tweens::MoveAlong(node, std::move(targets), seconds);
}

// The object faces the way that it goes.
Tween UIAgileObject::MoveInCircle(const TweenerData_Pos& data)
{
    const float radius = data.from.x, startAngle = data.from.y, direction = data.from.z;
    Vec3 center;
    std::vector<Vec3> points = BezierUtils::GetCirclePoint(
        GetNode().LocalPosition().XY(), startAngle, direction, radius, static_cast<int>(data.to.x), center);
    return Tweens::MoveAlong(&GetNode(), std::move(points), data.duration)
        .OnUpdate([this, center, startAngle, direction] {
            const Vec3 out = GetNode().LocalPosition() - center;
            const float angle = std::atan2(out.y, out.x) / DegreesToRadians + startAngle;
            GetNode().SetLocalEulerAngles({ 0, 0, direction == -1 ? angle - 180 : angle });
        });
}

// Where an offset leads that is turned round when it would end at the edge of the screen.
Vec3 UIAgileObject::OnScreen(Vec3 local, Vec3 offset) const
{
    const Node* parent = GetNode().Parent();
    const Camera* camera = AgileManager::AgileCamera();
    const auto toWorld = [parent](Vec3 point) { return parent ? parent->LocalToWorld(point) : point; };
    // Boards and rooms lie where this camera never looks.
    if (!camera || !camera->SeenArea().Contains(toWorld(local).XY()))
        return local + offset;
    const auto isNearEdge = [&](Vec3 by) {
        const Vec3 screen = camera->WorldToScreen(toWorld(local + by));
        const auto isNear = [](float pixel, int size) {
            return pixel <= EdgePixels || static_cast<float>(size) - pixel <= EdgePixels;
        };
        return std::pair { isNear(screen.x, Screen::Width()), isNear(screen.y, Screen::Height()) };
    };

    const auto [nearX, nearY] = isNearEdge(offset);
    if (nearX)
        offset.x = -offset.x;
    else if (nearY)
        offset.y = -offset.y;
    if (nearX && isNearEdge(offset).second)
        offset.y = -offset.y;
    else if (!nearX && nearY && isNearEdge(offset).first)
        offset.x = -offset.x;
    return local + offset;
}

// --- Scale and rotation ---

Tween UIAgileObject::Scale(const TweenerData_Scale& data)
{
    Node* node = &GetNode();
    const float seconds = data.duration * timeScale;
    switch (data.scaleType) {
    case ScaleType::ScaleToRelativeValue: {
        const Vec3 base = data.from == Vec3 {} ? original.Scale() : node->LocalScale();
        node->SetLocalScale(Times(base, data.from));
        return Tweens::ScaleTo(node, Times(base, data.to), seconds);
    }
    case ScaleType::ScaleToTarget:
        node->SetLocalScale(now.scaleFrom.value_or(node->LocalScale()));
        return Tweens::ScaleTo(node, std::exchange(now.scaleTo, OneVec), seconds);
    case ScaleType::ScaleToShake:
        return Tweens::Shake(
            node, Tweens::Property::Scale, data.to, seconds, Vibrato(data.from), data.from.y);
    case ScaleType::ScaleToPunch:
        return Tweens::Punch(
            node, Tweens::Property::Scale, data.to, seconds, Vibrato(data.from), data.from.y);
    case ScaleType::ScaleToAbsoluteValue:
        node->SetLocalScale(data.from);
        return Tweens::ScaleTo(node, data.to, seconds);
    case ScaleType::ScaleToXYZ: {
        const Vec3 to = Times(original.Scale(), data.to);
        return Together(Tweens::ScaleXTo(node, to.x, seconds), Tweens::ScaleYTo(node, to.y, seconds),
            data.curve, data.curve1);
    }
    case ScaleType::ScaleToXYZTarget:
        if (now.moveTo.empty())
            return {};
        return Together(Tweens::ScaleXTo(node, now.moveTo[0].x, seconds),
            Tweens::ScaleYTo(node, now.moveTo[0].y, seconds), data.curve, data.curve1);
    case ScaleType::ScaleToEdge:
        return {};
    }
    return {};
}

Tween UIAgileObject::Rotate(const TweenerData_Rotation& data)
{
    Node* node = &GetNode();
    const Vec3 angles = node->LocalEulerAngles();
    const float seconds = data.duration * timeScale;
    switch (data.rotateType) {
    case RotateType::RotateToRelativeValue:
        node->SetLocalEulerAngles(angles + data.from);
        return Tweens::RotateTo(node, angles + data.to, seconds, Tweens::Turn::FullWay);
    case RotateType::RotateToTarget:
    case RotateType::RotateToTargetNear:
        node->SetLocalEulerAngles(now.rotateFrom.value_or(angles));
        return Tweens::RotateTo(node, now.rotateTo, seconds,
            data.rotateType == RotateType::RotateToTarget ? Tweens::Turn::FullWay
                                                          : Tweens::Turn::ShortestWay);
    case RotateType::RotateToShake:
        return Tweens::Shake(
            node, Tweens::Property::Rotation, data.to, seconds, Vibrato(data.from), data.from.y);
    case RotateType::RotateToPunch:
        return Tweens::Punch(
            node, Tweens::Property::Rotation, data.to, seconds, Vibrato(data.from), data.from.y);
    case RotateType::RotateToAbsoluteValue:
        node->SetLocalEulerAngles(data.from);
        return Tweens::RotateTo(node, data.to, seconds, Tweens::Turn::FullWay);
    case RotateType::RotateToTargetPosition: {
        const Vec3 way = std::exchange(now.rotateToPos, {}) - node->Position();
        const float fromUp = way.XY() == Vec2 {} ? 0 : std::atan2(-way.x, way.y) / DegreesToRadians;
        const float base = data.from == Vec3 {} ? now.rotateOffset.z : data.from.z;
        return Tweens::RotateTo(node, { 0, 0, base + fromUp }, seconds);
    }
    }
    return {};
}

// --- Alpha and colour ---

Tween UIAgileObject::Fade(const TweenerData_Alpha& data)
{
    if (!original.CanFade())
        return {};
    const auto show = [this](float newAlpha) { original.SetAlpha(alpha = newAlpha); };
    show(data.from);
    return Tweens::Value(
        &GetNode(), [this] { return alpha; }, show, data.to, data.duration * timeScale);
}

Tween UIAgileObject::ChangeColor(const TweenerData_Color& data)
{
    if (!original.CanColor())
        return {};
    const auto show = [this, tints = data.hdr](Color newColor) {
        color = newColor;
        tints ? original.SetTint(color) : original.SetColor(color);
    };
    show(data.from);
    return Tweens::Value(
        &GetNode(), [this] { return color; }, show, data.to, data.duration * timeScale);
}

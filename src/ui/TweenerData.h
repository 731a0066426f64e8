#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"

#include <string>

// What the tables of UI animations say of one change: where it leads, how long it takes and along which
// curve.

enum class Style { Once, Loop, PingPong };
enum class UITweenType { Pos, Scale, Alpha, Rotate, Color };
enum class MoveType {
    MoveToRelativePos,
    MoveToTarget,
    MoveToShake,
    MoveToPunch,
    MoveToXYZ,
    MoveToXYZTarget,
    MoveToCircle
};
enum class PosMode { Default, AutoScreen };
enum class ScaleType {
    ScaleToRelativeValue,
    ScaleToTarget,
    ScaleToShake,
    ScaleToPunch,
    ScaleToEdge,
    ScaleToAbsoluteValue,
    ScaleToXYZ,
    ScaleToXYZTarget
};
enum class RotateType {
    RotateToRelativeValue,
    RotateToTarget,
    RotateToShake,
    RotateToPunch,
    RotateToAbsoluteValue,
    RotateToTargetNear,
    RotateToTargetPosition
};
enum class TweenEffectSorting { None, Front, Back };

// Particles that start with a change.
struct TweenerEffectData {
    std::string effect; // its template; blank for none
    float delay = 0;
    TweenEffectSorting sort = TweenEffectSorting::None;
    bool asChild = false;
    Vec3 scale = OneVec;
    Vec3 offset;
    JSON_FIELDS(TweenerEffectData, effect, delay, sort, asChild, scale, offset)
};

struct TweenerData {
    std::string id; // a step plays the records that have its name
    Curve curve = Curve::Linear();
    Style type = Style::Once;
    float duration = 0;
    float dely = 0;
    std::string sound;
    TweenerEffectData effect;
    JSON_FIELDS(TweenerData, id, curve, type, duration, dely, sound, effect)
};

struct TweenerData_Pos : TweenerData {
    bool useCurve = false; // along a Bezier curve
    PosMode mode = PosMode::Default;
    Curve curve1 = Curve::Linear(); // of y, where x and y go apart
    MoveType posType = MoveType::MoveToRelativePos;
    Vec3 from, to;
    Vec3 curveMoves; // from the start to the Bezier curve's control point
    bool IsEmpty() const;
    JSON_FIELDS_DERIVED(TweenerData_Pos, TweenerData, useCurve, mode, curve1, posType, from, to, curveMoves)
};

struct TweenerData_Scale : TweenerData {
    Curve curve1 = Curve::Linear(); // of y, where x and y go apart
    ScaleType scaleType = ScaleType::ScaleToRelativeValue;
    Vec3 from, to;
    bool IsEmpty() const;
    JSON_FIELDS_DERIVED(TweenerData_Scale, TweenerData, curve1, scaleType, from, to)
};

struct TweenerData_Rotation : TweenerData {
    RotateType rotateType = RotateType::RotateToRelativeValue;
    Vec3 from, to;
    bool IsEmpty() const;
    JSON_FIELDS_DERIVED(TweenerData_Rotation, TweenerData, rotateType, from, to)
};

struct TweenerData_Alpha : TweenerData {
    float from = 0, to = 0;
    bool IsEmpty() const;
    JSON_FIELDS_DERIVED(TweenerData_Alpha, TweenerData, from, to)
};

struct TweenerData_Color : TweenerData {
    Color from, to;
    bool hdr = false; // colours the material instead of the picture
    bool IsEmpty() const;
    JSON_FIELDS_DERIVED(TweenerData_Color, TweenerData, from, to, hdr)
};

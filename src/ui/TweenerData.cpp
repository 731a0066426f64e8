#include "ui/TweenerData.h"

// A change by nothing is empty, but one to a target, or a swing, is not.

bool TweenerData_Pos::IsEmpty() const
{
    return duration == 0 || (posType == MoveType::MoveToRelativePos && from == Vec3 {} && to == Vec3 {});
}

bool TweenerData_Scale::IsEmpty() const
{
    return duration == 0
        || (scaleType == ScaleType::ScaleToRelativeValue && from == Vec3 {} && to == Vec3 {});
}

bool TweenerData_Rotation::IsEmpty() const
{
    return duration == 0
        || (rotateType == RotateType::RotateToRelativeValue && from == Vec3 {} && to == Vec3 {});
}

bool TweenerData_Alpha::IsEmpty() const
{
    return duration == 0 || (from == 0 && to == 0);
}

bool TweenerData_Color::IsEmpty() const
{
    return duration == 0 || (from == Color {} && to == Color {});
}

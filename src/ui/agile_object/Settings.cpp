#include "engine/scene/Fields.h"
#include "ui/UIAgileObject.h"

UIAgileObject& UIAgileObject::SetUp(AgileSettings settings)
{
    next = std::move(settings);
    return *this;
}

UIAgileObject& UIAgileObject::MoveFromTo(Vec3 from, Vec3 to)
{
    GetNode().SetPosition(from);
    next.moveTo = { to };
    return *this;
}

UIAgileObject& UIAgileObject::ThenMoveTo(Vec3 to)
{
    next.moveTo.push_back(to);
    return *this;
}

UIAgileObject& UIAgileObject::ScaleFromTo(Vec3 from, Vec3 to)
{
    next.scaleFrom = from;
    return ScaleTo(to);
}

UIAgileObject& UIAgileObject::ScaleTo(Vec3 targetScale)
{
    next.scaleTo = targetScale;
    return *this;
}

UIAgileObject& UIAgileObject::RotateFromTo(Vec3 from, Vec3 to)
{
    next.rotateFrom = from;
    return RotateTo(to);
}

UIAgileObject& UIAgileObject::RotateTo(Vec3 targetRotate)
{
    next.rotateTo = targetRotate;
    return *this;
}

UIAgileObject& UIAgileObject::RotateToPos(Vec3 targetPos, Vec3 startOffset)
{
    next.rotateToPos = targetPos;
    next.rotateOffset = startOffset;
    return *this;
}

UIAgileObject& UIAgileObject::Ignore(bool pos, bool scale, bool alpha, bool rotation, bool color)
{
    next.ignores = { pos, scale, alpha, rotation, color };
    return *this;
}

UIAgileObject& UIAgileObject::ResetOriginal()
{
    next.resetOriginal = true;
    return *this;
}

UIAgileObject& UIAgileObject::SetTimeScale(float scale)
{
    timeScale = scale;
    return *this;
}

UIAgileObject& UIAgileObject::PlayingDepth(int depth)
{
    sortingOrder = depth;
    return *this;
}

UIAgileObject& UIAgileObject::EnableRepeat()
{
    canRepeat = true;
    return *this;
}

UIAgileObject& UIAgileObject::OnAllComplete(Action callback)
{
    next.onAllComplete = std::move(callback);
    return *this;
}

UIAgileObject& UIAgileObject::OnSubItemComplete(Callback<int> callback)
{
    next.onSubItemComplete = std::move(callback);
    return *this;
}

UIAgileObject& UIAgileObject::OnTweenComplete(Callback<int, int, UITweenType> callback)
{
    next.onTweenComplete = std::move(callback);
    return *this;
}

UIAgileObject& UIAgileObject::OnTriggerComplete(Callback<const std::string&> callback)
{
    next.onTriggerComplete = std::move(callback);
    return *this;
}

void UIAgileObject::ClearCompleteCallback()
{
    now.onAllComplete = next.onAllComplete = nullptr;
}

void UIAgileObject::Describe(Fields& field)
{
    field("id", id);
    field("fixOriginal", fixOriginal);
}

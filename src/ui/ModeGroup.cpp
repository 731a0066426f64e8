/*
 * Collects the settings for a row of animations and applies them to one mode for each member. Both
 * kinds of group go through PlayMember, which sets delay, speed, callbacks and targets before it
 * starts the mode. Settings therefore have to be made before Play.
 */
#include "ui/ModeGroup.h"

#include "engine/scene/Node.h"
#include "ui/AgileManager.h"

ModeGroup& ModeGroup::MoveTo(Vec3 pos)
{
    moveTo = pos;
    return *this;
}

ModeGroup& ModeGroup::ScaleTo(Vec3 scale)
{
    scaleTo = scale;
    return *this;
}

ModeGroup& ModeGroup::RotateTo(Vec3 rotate)
{
    rotateTo = rotate;
    return *this;
}

ModeGroup& ModeGroup::SetTimeScale(float scale)
{
    timeScale = scale;
    return *this;
}

ModeGroup& ModeGroup::DelySapce(float seconds)
{
    spacing = seconds;
    return *this;
}

ModeGroup& ModeGroup::OnStart(Callback<const GroupEventArgs&> callback)
{
    onStart = std::move(callback);
    return *this;
}

ModeGroup& ModeGroup::OnComplete(Callback<const GroupEventArgs&> callback)
{
    onComplete = std::move(callback);
    return *this;
}

void ModeGroup::PlayMember(BaseMode& mode, const Ref<Node>& object, int index, int count) const
{
    // Captures by value, the reference to the object included, because the callbacks run after
    // this call has returned.
    const auto tell = [=](const Callback<const GroupEventArgs&>& callback) {
        callback({ object, index, index == count - 1 });
    };
    // With a spacing of 0.05, members 0, 1 and 2 wait 0, 0.05 and 0.1 seconds.
    mode.Delay(spacing * static_cast<float>(index))
        .SetTimeScale(timeScale)
        .OnStart([tell, callback = onStart](Node*) { tell(callback); })
        .OnAllComplete([tell, callback = onComplete] { tell(callback); });
    // A target that was not set is not passed on; of a position only x and y count.
    if (moveTo)
        mode.MoveTo(moveTo->XY());
    if (scaleTo)
        mode.ScaleTo(*scaleTo);
    if (rotateTo)
        mode.RotateTo(*rotateTo);
    mode.Play();
}

void Mode1Group::Play()
{
    for (int i = 0; i < count; ++i)
        PlayMember(AgileManager::Mode1(agileName), nullptr, i, count);
}

void Mode2Group::Play()
{
    const int count = static_cast<int>(objects.size());
    for (int i = 0; i < count; ++i) {
        const Ref<Node>& object = objects[static_cast<std::size_t>(i)];
        PlayMember(AgileManager::Mode2(agileName, object), object, i, count);
    }
}

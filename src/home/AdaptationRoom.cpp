#include "home/AdaptationRoom.h"

#include "engine/scene/Node.h"
#include "framework/ScreenAdaption.h"

void AdaptationRoom::SetRoomAdaptation(const RoomAdaptation& newRoom)
{
    room = newRoom;
    hasRoom = true;
    OnScreenChange();
}

float AdaptationRoom::GetRoomWidth() const
{
    return static_cast<float>(room.realWidth) * GetNode().LocalScale().x;
}

float AdaptationRoom::GetRoomHeight() const
{
    return static_cast<float>(room.realHeight) * GetNode().LocalScale().y;
}

void AdaptationRoom::OnScreenChange()
{
    if (hasRoom)
        GetNode().SetLocalScale(FittingScale());
}

float AdaptationRoom::FittingScale() const
{
    const ScreenAdaption& screen = ScreenAdaption::Instance();
    const float aspect = screen.Aspect();
    const bool isWide = aspect >= screen.DefaultAspect();
    const float screenWidth = isWide ? screen.GameHeight() * aspect : screen.GameWidth();
    const float screenHeight = isWide ? screen.GameHeight() : screen.GameWidth() / aspect;

    const auto realWidth = static_cast<float>(room.realWidth),
               realHeight = static_cast<float>(room.realHeight);
    const auto activeWidth = static_cast<float>(room.activeWidth),
               activeHeight = static_cast<float>(room.activeHeight);
    // On screens of unusual shape, what matters would fit but the rest would not reach the edges.
    if (aspect > realWidth / activeHeight)
        return screenWidth / realWidth;
    if (aspect < activeWidth / realHeight)
        return screenHeight / realHeight;
    return aspect >= activeWidth / activeHeight ? screenHeight / activeHeight : screenWidth / activeWidth;
}

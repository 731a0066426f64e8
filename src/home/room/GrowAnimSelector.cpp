#include "home/room/GrowAnimSelector.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "framework/GameDebug.h"
#include "ui/AgileManager.h"

void GrowAnimSelector::Play(float delay, Action onStart, Action onComplete)
{
    if (!alpha && !scale && !position)
        GameDebug::LogError("GrowAnimSelector", "至少要勾选一个动画播放类型!");
    AgileManager::Mode2("GrowAnim", &GetNode())
        .Ignore(!position, !scale, !alpha, true, true)
        .OnStart([onStart](Node*) { onStart(); })
        .OnAllComplete(std::move(onComplete))
        .Delay(delay)
        .Play();
}

void GrowAnimSelector::Describe(Fields& field)
{
    field("alpha", alpha);
    field("scale", scale);
    field("position", position);
}

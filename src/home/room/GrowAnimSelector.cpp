#include "home/room/GrowAnimSelector.h"

#include "engine/scene/Fields.h"

void GrowAnimSelector::Play(float, Action onStart, Action onComplete)
{
    onStart();
    onComplete();
}

void GrowAnimSelector::Describe(Fields& field)
{
    field("alpha", alpha);
    field("scale", scale);
    field("position", position);
}

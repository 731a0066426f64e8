#include "engine/core/Object.h"

// The object itself counts as one holder of its life record.
Object::Object()
    : life(new ObjectLife { this, 1 })
{
    static int lastInstanceId = 0;
    instanceId = ++lastInstanceId;
}

Object::~Object()
{
    EndLife();
}

void Object::EndLife()
{
    if (!life)
        return;
    life->object = nullptr;
    if (--life->holders == 0)
        delete life;
    life = nullptr;
}

#include "engine/core/Object.h"

#include <stdexcept>
#include <string>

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

void ThrowGone(const char* function)
{
    throw std::logic_error(std::string("an object is used that is not there: ") + function);
}

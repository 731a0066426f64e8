/*
 * Creates and ends the life record through which each Ref learns that its object is gone, and
 * words the error for using such an object.
 */
#include "engine/core/Object.h"

#include "engine/core/Missing.h"

#include <stdexcept>
#include <string>

// Kept per thread, so a message names a search of the thread that throws.
static thread_local std::string lastMissing;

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
    // EndLife may have run before the destructor calls it again.
    if (!life)
        return;
    // Remaining Refs still read the record, so the last holder deletes it.
    life->object = nullptr;
    if (--life->holders == 0)
        delete life;
    life = nullptr;
}

void ThrowGone(const char* function)
{
    std::string message = std::string("an object is used that is not there: ") + function;
    if (!lastMissing.empty())
        message += "; the last one that was not found is \"" + lastMissing + '"';
    throw std::logic_error(message);
}

void RememberMissing(std::string_view name)
{
    lastMissing = name;
}

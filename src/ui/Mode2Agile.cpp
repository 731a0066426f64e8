/*
 * Plays on the target itself, giving it an animation component if it has none; agileObj is fetched
 * anew when the target changes.
 */
#include "ui/Mode2Agile.h"

#include "engine/scene/Node.h"

#include <stdexcept>

UIAgileObject* Mode2Agile::GetAgile()
{
    return target ? target->GetOrAdd<UIAgileObject>() : nullptr;
}

Mode2Agile& Mode2Agile::ChangeTarget(Node* newTarget)
{
    if (!settings.onStart)
        throw std::logic_error("ChangeTarget只能在OnStart的 回调 中调用!");
    target = newTarget;
    agileObj = GetAgile();
    return *this;
}

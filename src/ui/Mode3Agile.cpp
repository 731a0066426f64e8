/*
 * Copies the target under the same parent and hides the original; release shows the original again
 * and hands the copy over for later destruction.
 */
#include "ui/Mode3Agile.h"

#include "engine/scene/Node.h"
#include "ui/AgileManager.h"

UIAgileObject* Mode3Agile::GetAgile()
{
    if (!target)
        return nullptr;
    Node* copy = target->CopyTo(target->Parent());
    copy->SetName("Agile_" + copy->Name());
    target->SetActive(false);
    return copy->GetOrAdd<UIAgileObject>();
}

void Mode3Agile::OnRelease()
{
    if (target)
        target->SetActive(true);
    if (agileObj)
        AgileManager::DestroyLater(&agileObj->GetNode());
}

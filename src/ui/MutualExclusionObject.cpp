/*
 * Sets the second object to the opposite of the first one's active state at each update, if both
 * are given.
 */
#include "ui/MutualExclusionObject.h"

#include "engine/scene/Fields.h"

void MutualExclusionObject::OnUpdate()
{
    if (objectVariable && objectDependentVariable)
        objectDependentVariable->SetActive(!objectVariable->IsActive());
}

void MutualExclusionObject::Describe(Fields& field)
{
    field("object", objectVariable);
    field("dependent", objectDependentVariable);
}

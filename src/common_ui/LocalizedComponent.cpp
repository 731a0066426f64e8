/*
 * Refreshes once on creation, then on each ON_LANGUAGE_CHANGE message until OnDestroy removes the
 * listener with an equal Action.
 */
#include "common_ui/LocalizedComponent.h"

#include "framework/MessageCenter.h"
#include "shell/MessageName.h"

void LocalizedComponent::OnCreate()
{
    Refresh();
    MessageCenter::AddListener(MessageName::ON_LANGUAGE_CHANGE, Action(this, &LocalizedComponent::Refresh));
}

void LocalizedComponent::OnDestroy()
{
    MessageCenter::RemoveListener(
        MessageName::ON_LANGUAGE_CHANGE, Action(this, &LocalizedComponent::Refresh));
}

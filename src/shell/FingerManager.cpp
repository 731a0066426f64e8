#include "shell/FingerManager.h"

#include "framework/App.h"
#include "framework/SafeCall.h"
#include "framework/State.h"
#include "ui/AgileManager.h"

// The finger's object, made when it is first needed or has gone with its state.
Node* FingerManager::Prepare(Finger& finger, Action onComplete)
{
    finger.onComplete = std::move(onComplete);
    if (!finger.node)
        finger.node = App::Instance()->CurentState()->Pool().CreatePrefab(finger.templateName);
    return finger.node;
}

void FingerManager::PlayFingerDrag(Vec3 from, Vec3 to, Action onComplete)
{
    Node* node = Prepare(drag, std::move(onComplete));
    AgileManager::Mode1(drag.animation)
        .Object(node)
        .MoveFromTo(from, to)
        .OnAllComplete([this] { SafeCall::Call(drag.onComplete); })
        .Play();
}

void FingerManager::PlayClickFinger(Vec3 position, Action onComplete)
{
    Node* node = Prepare(click, std::move(onComplete));
    AgileManager::Mode1(click.animation)
        .Object(node)
        .SetStartPos(position)
        .OnAllComplete([this] { SafeCall::Call(click.onComplete); })
        .Play();
}

void FingerManager::PlayDoubleClickFinger(Vec3 position, Action onComplete)
{
    Node* node = Prepare(doubleClick, std::move(onComplete));
    AgileManager::Mode1(doubleClick.animation)
        .Object(node)
        .SetStartPos(position)
        .OnAllComplete([this] { SafeCall::Call(doubleClick.onComplete); })
        .Play();
}

void FingerManager::HideAllFinger()
{
    for (Finger* finger : { &drag, &click, &doubleClick })
        if (finger->node)
            finger->node->SetActive(false);
    for (Finger* finger : { &drag, &click, &doubleClick })
        SafeCall::Call(finger->onComplete);
}

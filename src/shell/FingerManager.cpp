#include "shell/FingerManager.h"

#include "framework/SafeCall.h"
#include "framework/State.h"
#include "ui/AgileManager.h"

Mode1Agile& FingerManager::Start(Finger& finger, Action onComplete)
{
    finger.onComplete = nullptr; // what it did before is replaced, not over
    Hide(finger);
    finger.node = CurrentPool().CreatePrefab(finger.templateName);
    finger.onComplete = std::move(onComplete);
    Mode1Agile& movement = AgileManager::Mode1(finger.animation).Object(finger.node);
    movement.OnAllComplete([&finger] {
        finger.node = nullptr; // the pool has it again
        SafeCall::Call(finger.onComplete);
    });
    return movement;
}

// It rides on an object of its own, whose end is the end of the movement.
void FingerManager::Hide(Finger& finger)
{
    if (const auto movement = finger.node ? finger.node->GetInParents<UIAgileObject>() : nullptr)
        movement->Stop();
}

void FingerManager::PlayFingerDrag(Vec3 from, Vec3 to, Action onComplete)
{
    Start(drag, std::move(onComplete)).MoveFromTo(from, to).Play();
}

void FingerManager::PlayClickFinger(Vec3 position, Action onComplete)
{
    Start(click, std::move(onComplete)).SetStartPos(position).Play();
}

void FingerManager::PlayDoubleClickFinger(Vec3 position, Action onComplete)
{
    Start(doubleClick, std::move(onComplete)).SetStartPos(position).Play();
}

void FingerManager::HideAllFinger()
{
    for (Finger* finger : { &drag, &click, &doubleClick })
        Hide(*finger);
}

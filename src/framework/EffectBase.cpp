#include "framework/EffectBase.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/State.h"

#include <stdexcept>

void EffectBase::InitEffect(Node* object)
{
    if (!object)
        return;
    effectObj = object;
    object->SetActive(false);
    InitData();
}

// --- Setting up ---

EffectBase& EffectBase::SetTarget(Node* newTarget, bool isChild, bool keepWorldPos)
{
    if (!effectObj) {
        Log::WriteError("effect prefab is empty！");
        return *this;
    }
    if (!newTarget) { // it is gone, and the effect with it
        CurrentPool().BackToPool(std::exchange(effectObj, nullptr));
        return *this;
    }
    target = newTarget;
    asChild = isChild;
    if (isChild && keepWorldPos) {
        effectObj->SetParentKeepingWorld(newTarget);
    } else {
        effectObj->SetParentKeepingLocal(isChild ? newTarget : newTarget->Parent());
        effectObj->SetLocalScale(1);
        effectObj->SetLocalPosition(isChild ? offset : newTarget->LocalPosition() + offset);
    }
    return SetLayer(newTarget->GetLayer());
}

EffectBase& EffectBase::SetPosition(Vec3 world)
{
    if (effectObj)
        effectObj->SetPosition(world);
    return *this;
}

EffectBase& EffectBase::SetLocalPosition(Vec3 local)
{
    if (effectObj)
        effectObj->SetLocalPosition(local);
    return *this;
}

EffectBase& EffectBase::SetRotation(Vec3 localEulerAngles)
{
    if (effectObj)
        effectObj->SetLocalEulerAngles(localEulerAngles);
    return *this;
}

EffectBase& EffectBase::SetScale(Vec3 local)
{
    if (effectObj)
        effectObj->SetLocalScale(local);
    return *this;
}

EffectBase& EffectBase::SetLayer(Layer layer)
{
    if (effectObj)
        AppExtensions::SetLayer(effectObj, layer);
    return *this;
}

EffectBase& EffectBase::SetAudio(std::string_view sound)
{
    audio = sound;
    return *this;
}

EffectBase& EffectBase::SetDelay(float seconds)
{
    delay = seconds;
    return *this;
}

EffectBase& EffectBase::SetOffset(Vec3 newOffset)
{
    offset = newOffset;
    return *this;
}

EffectBase& EffectBase::SetSyncPosition(bool follows)
{
    syncPosition = follows;
    return *this;
}

EffectBase& EffectBase::OnStart(Action callback)
{
    onStart = std::move(callback);
    return *this;
}

EffectBase& EffectBase::OnComplete(Action callback, float extraDelay, std::function<bool()> condition)
{
    if (extraDelay < 0)
        throw std::invalid_argument("execTime 不能小于0!");
    if (callback) {
        const float time = Clock::GameTime() + GetDuration() + delay + extraDelay;
        EffectManager::Instance()->callbacks.push_back({ time, std::move(callback), std::move(condition) });
    }
    return *this;
}

// --- Playing ---

void EffectBase::Play()
{
    forceRecovery = false;
    if (effectObj)
        EffectManager::Instance()->Play(shared_from_this());
}

void EffectBase::Start()
{
    if (!effectObj)
        return;
    effectObj->SetActive(true);
    if (!audio.empty())
        GameAudioManager::PlaySound(audio);
    onStart();
    PlayEffect();
}

void EffectBase::Stop(bool immediate)
{
    if (effectObj)
        StopEffect(immediate);
}

void EffectBase::ForceRecovery()
{
    forceRecovery = true;
    if (effectObj)
        effectObj->SetActive(false);
}

void EffectBase::SyncPosition()
{
    if (!asChild && syncPosition && effectObj && target)
        effectObj->SetLocalPosition(target->LocalPosition() + offset);
}

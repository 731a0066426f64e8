#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

// A short visual effect. It is made by EffectManager, set up in one expression, and played:
//     effects->CreateEffect<ParticleEffect>("Effect_Stars")->SetTarget(item).SetDelay(0.2f).Play();
// Without a template, or once SetTarget gets no target, every call does nothing.
class EffectBase : public std::enable_shared_from_this<EffectBase> {
public:
    virtual ~EffectBase() = default;

    // --- Setting up ---
    // As a child it lies at the offset in the target, or stays where it is in the world. Otherwise it lies
    // beside the target and follows it.
    EffectBase& SetTarget(Node* newTarget, bool isChild = true, bool keepWorldPos = false);
    EffectBase& SetPosition(Vec3 world);
    EffectBase& SetLocalPosition(Vec3 local);
    EffectBase& SetRotation(Vec3 localEulerAngles);
    EffectBase& SetScale(Vec3 local);
    EffectBase& SetLayer(Layer layer);
    EffectBase& SetAudio(std::string_view sound); // played with it
    EffectBase& SetDelay(float seconds);
    EffectBase& SetOffset(Vec3 newOffset);
    EffectBase& SetSyncPosition(bool follows);
    EffectBase& OnStart(Action callback);
    // `extraDelay` after its duration has passed, counted from this call and with the delay set so far. When
    // the condition is then false, the callback is dropped.
    EffectBase& OnComplete(Action callback, float extraDelay = 0, std::function<bool()> condition = nullptr);
    virtual EffectBase& SetDuration(float seconds) { return *this; }

    void Play();
    void Stop(bool immediate = true);
    void ForceRecovery(); // goes back to the pool in the next frame

    Node* EffectObj() const { return effectObj; }
    float StartTime() const { return startTime; }
    virtual float GetDuration() const = 0;

protected:
    virtual void InitData() = 0; // finds the object's parts
    virtual void PlayEffect() = 0;
    virtual void StopEffect(bool immediate) = 0;
    virtual bool CanRecovery() const = 0; // it is over
    virtual void OnRecovery() { }

    Ref<Node> effectObj;

private:
    friend class EffectManager;
    void InitEffect(Node* object);
    void Start();
    void SyncPosition();

    Ref<Node> target;
    std::string audio;
    Action onStart;
    Vec3 offset;
    float delay = 0;
    float startTime = 0;
    bool asChild = false;
    bool syncPosition = true;
    bool forceRecovery = false;
};

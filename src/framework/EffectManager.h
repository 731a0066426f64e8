#pragma once

#include "engine/animation/Clip.h"
#include "engine/animation/Particles.h"
#include "engine/core/Action.h"
#include "engine/scene/Node.h"
#include "framework/SingleInstance.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A short visual effect. It is made by EffectManager, set up in one expression, and played:
//     effects->CreateEffect<ParticleEffect>("Effect_Stars")->SetTarget(item).SetDelay(0.2f).Play();
// Without a template every call does nothing.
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

// Particle systems and trails.
class ParticleEffect : public EffectBase {
public:
    float GetDuration() const override;
    EffectBase& SetDuration(float seconds) override;

protected:
    void InitData() override;
    void PlayEffect() override;
    void StopEffect(bool immediate) override;
    bool CanRecovery() const override;

private:
    Ref<ParticleSystem> particle; // the main one
    std::vector<Ref<ParticleSystem>> particles;
    std::vector<Ref<Trail>> trails;
};

// The clip of an animated object.
class AnimationEffect : public EffectBase {
public:
    AnimationEffect& SetClip(std::string_view clipName);
    float GetDuration() const override;

protected:
    void InitData() override;
    void PlayEffect() override;
    void StopEffect(bool immediate) override;
    bool CanRecovery() const override;

private:
    Ref<ClipPlayer> player;
    std::string clip; // "" is the default one
};

// Makes effects from the templates of that name, follows them and gives them back to the current state's
// pool.
class EffectManager : public SingleInstance<EffectManager> {
public:
    EffectManager();

    template <class T> std::shared_ptr<T> CreateEffect(std::string_view name)
    {
        auto effect = std::make_shared<T>();
        effect->InitEffect(MakeObject(name));
        return effect;
    }
    void Update(); // every frame
    // Takes everything back at once.
    void RecoveryEffect();

private:
    friend class EffectBase;
    struct EffectCallback {
        float execTime;
        Action callback;
        std::function<bool()> condition;
    };

    static Node* MakeObject(std::string_view name);
    void Start(const std::shared_ptr<EffectBase>& effect);
    void StartDelayed();
    void RunCallbacks();
    template <class Condition> void Recover(const Condition& isDue);

    std::vector<std::shared_ptr<EffectBase>> currentEffects;
    std::vector<std::shared_ptr<EffectBase>> delayEffects;
    std::vector<EffectCallback> callbacks;
    std::vector<EffectCallback> dueCallbacks;
    std::vector<std::shared_ptr<EffectBase>> recovered;
    float lastSweepTime = 0;
};

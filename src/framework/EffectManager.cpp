#include "framework/EffectManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Contains.h"
#include "engine/core/Log.h"
#include "framework/State.h"

static constexpr float SweepInterval = 0.2f;

EffectManager::EffectManager()
    : SingleInstance(RefuseSecond { "重复的单例!" })
{
}

Node* EffectManager::MakeObject(std::string_view name)
{
    if (name.empty()) {
        Log::WriteError("Particle name is empty");
        return nullptr;
    }
    return CurrentPool().CreatePrefab(name);
}

void EffectManager::Play(std::shared_ptr<EffectBase> effect)
{
    if (effect->delay > 0) {
        effect->startTime = Clock::GameTime() + effect->delay;
        delayEffects.push_back(std::move(effect));
        return;
    }
    if (!Contains(currentEffects, effect))
        currentEffects.push_back(effect);
    effect->Start();
}

void EffectManager::Update()
{
    StartDelayed();
    for (const auto& effect : currentEffects)
        effect->SyncPosition();
    RunCallbacks();
    Recover([](const EffectBase& effect) { return effect.forceRecovery; });
    if (const float now = Clock::GameTime(); now - lastSweepTime > SweepInterval && !currentEffects.empty()) {
        lastSweepTime = now;
        Recover([](const EffectBase& effect) { return effect.CanRecovery(); });
    }
}

void EffectManager::StartDelayed()
{
    const float now = Clock::GameTime();
    for (std::size_t i = delayEffects.size(); i-- > 0;) {
        if (delayEffects[i]->startTime >= now)
            continue;
        const auto effect = std::move(delayEffects[i]);
        delayEffects.erase(delayEffects.begin() + static_cast<std::ptrdiff_t>(i));
        effect->delay = 0;
        Play(effect);
    }
}

// A callback that is added by another one is looked at in a later frame.
void EffectManager::RunCallbacks()
{
    const float now = Clock::GameTime();
    std::erase_if(callbacks, [&](const EffectCallback& entry) {
        const bool isDue = entry.execTime <= now;
        if (isDue)
            dueCallbacks.push_back(entry);
        return isDue;
    });

    while (!dueCallbacks.empty()) {
        EffectCallback entry = std::move(dueCallbacks.front());
        dueCallbacks.pop_front();
        if (!entry.condition || entry.condition())
            entry.callback();
    }
}

void EffectManager::RecoveryEffect()
{
    callbacks.clear();
    delayEffects.clear();
    Recover([](const EffectBase&) { return true; });
}

template <class Condition> void EffectManager::Recover(const Condition& isDue)
{
    for (std::size_t i = currentEffects.size(); i-- > 0;) {
        const auto effect = currentEffects[i];
        if (!isDue(*effect))
            continue;
        currentEffects.erase(currentEffects.begin() + static_cast<std::ptrdiff_t>(i));
        if (effect->effectObj)
            CurrentPool().BackToPool(effect->effectObj);
        effect->OnRecovery();
    }
}

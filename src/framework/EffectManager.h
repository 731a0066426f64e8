#pragma once

#include "framework/EffectBase.h"
#include "framework/SingleInstance.h"

#include <deque>
#include <vector>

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
    void Play(std::shared_ptr<EffectBase> effect);
    void StartDelayed();
    void RunCallbacks();
    template <class Condition> void Recover(const Condition& isDue);

    std::vector<std::shared_ptr<EffectBase>> currentEffects;
    std::vector<std::shared_ptr<EffectBase>> delayEffects;
    std::vector<EffectCallback> callbacks;
    std::deque<EffectCallback> dueCallbacks;
    float lastSweepTime = 0;
};

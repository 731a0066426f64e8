#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Action.h"
#include "engine/scene/Component.h"
#include "ui/TweenerData.h"

#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct Agile;
struct AgileData;
class AlphaGroup;
class ClipPlayer;
class Drawable;
class ParticleEffect;

// Plays the animations of the animation database ("agiles") on its node, step by step:
//     node->GetOrAdd<UIAgileObject>()->OnAllComplete([] { … }).Play("ButtonPop");
// OnAllComplete runs once, however the animation ends: also when its node goes, or there is no such
// animation.
class UIAgileObject : public Component {
public:
    enum class AnimState { None, Played, Playing, Prepare, Looping, Stoped };
    // An animation that starts on another object when one of this object's starts or ends.
    struct TriggerItem {
        std::string Agile;
        Ref<Node> TriggerTarget;
        bool IsMain = false; // its target takes over the lists after this one
    };

    // While it plays, another play is refused unless repeating was enabled. A blank name does nothing.
    void Play(std::string_view agileName);
    // Ends what it plays, in its final pose.
    void Stop() { Stop(true); }
    AnimState State() const { return state; }
    const std::string& Id() const { return id; } // its name among the animated parts of a window

    // --- For the next play; positions are in the world ---
    UIAgileObject& MoveFromTo(Vec3 from, Vec3 to); // places it at once
    UIAgileObject& ThenMoveTo(Vec3 to);
    UIAgileObject& ScaleFromTo(Vec3 from, Vec3 to);
    UIAgileObject& ScaleTo(Vec3 targetScale);
    UIAgileObject& RotateFromTo(Vec3 from, Vec3 to);
    UIAgileObject& RotateTo(Vec3 targetRotate);
    UIAgileObject& RotateToPos(Vec3 targetPos, Vec3 startOffset);
    UIAgileObject& Ignore(bool pos, bool scale, bool alpha, bool rotation, bool color);
    UIAgileObject& SetTimeScale(float scale); // of its duration: 2 is half as fast
    UIAgileObject& PlayingDepth(int depth); // the order of its particles
    UIAgileObject& ResetOriginal(); // put back at the end to where and how it was
    UIAgileObject& EnableRepeat();

    // --- Callbacks. All but OnTweenComplete run once ---
    UIAgileObject& OnAllComplete(Action callback);
    UIAgileObject& OnSubItemComplete(Callback<int> callback); // the number of the step, from 1
    UIAgileObject& OnTweenComplete(
        Callback<int, int, UITweenType> callback); // step, tweens over so far, kind
    UIAgileObject& OnTriggerComplete(
        Callback<const std::string&> callback); // the animation of a trigger's object
    void ClearCompleteCallback() { onAllComplete = nullptr; }

    // --- Triggers: open a list, then fill it ---
    UIAgileObject& OpenStartTrigger();
    UIAgileObject& OpenEndTrigger();
    UIAgileObject& SetTrigger(std::string_view agile, Node* target, bool isMain);
    UIAgileObject& SetTrigger(TriggerItem item);

    int PlayingAnimCount() const { return startedTweens; }
    int PlayedAnimCount() const { return endedTweens; }

    // --- All of them ---
    static void StopAll();
    static int GetPlayingAgileCount();

    void OnDisable() override;
    void OnDestroy() override;
    void Describe(Fields& field) override;

protected:
    virtual void OnComplete() { } // the whole animation is over
    void Stop(bool complete);
    void SetId(std::string_view newId) { id = newId; }

private:
    std::string id;
    bool fixOriginal = false; // every play starts from where and how it was at the first one
    AnimState state = AnimState::None;
    Action onAllComplete;
    int startedTweens = 0, endedTweens = 0;
};

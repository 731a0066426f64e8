#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Action.h"
#include "engine/scene/Component.h"
#include "ui/ObjectLook.h"
#include "ui/TweenerData.h"

#include <array>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Agile;
struct AgileData;
class ClipPlayer;
class ParticleEffect;

// What is asked of one play of an animation. Places are in the world.
struct AgileSettings {
    std::vector<Vec3> moveTo;
    std::optional<Vec3> scaleFrom, rotateFrom;
    Vec3 scaleTo = OneVec, rotateTo;
    Vec3 rotateToPos, rotateOffset; // turns it towards a place
    std::array<bool, 5> ignores {}; // by UITweenType
    bool resetOriginal = false; // at the end it is put back to where and how it was
    Action onAllComplete;
    Callback<int> onSubItemComplete;
    Callback<int, int, UITweenType> onTweenComplete;
    Callback<const std::string&> onTriggerComplete;
};

// Plays the animations of the animation database ("agiles") on its node, step by step:
//     node->GetOrAdd<UIAgileObject>()->OnAllComplete([] { … }).Play("ButtonPop");
// OnAllComplete runs once, however the animation ends: also when its node goes, or there is no such
// animation.
class UIAgileObject : public Component {
public:
    enum class AnimState {
        None,
        Played,
        Playing,
        Prepare,
        Looping, // what it plays has no end
        Stoped
    };
    // An animation that starts on another object when one of this object's starts or ends.
    struct TriggerItem {
        std::string Agile;
        Ref<Node> TriggerTarget;
        bool IsMain = false; // its target goes on with the lists after this one
    };

    ~UIAgileObject() override;

    // While it plays, another play is refused unless repeating was enabled. A blank name does nothing.
    void Play(std::string_view agileName);
    // Ends what it plays, in its final pose.
    void Stop();
    AnimState State() const { return state; }
    const std::string& Id() const { return id; } // its name among the animated parts of a window

    // --- For the next play; positions are in the world ---
    UIAgileObject& SetUp(AgileSettings settings); // everything at once
    UIAgileObject& MoveFromTo(Vec3 from, Vec3 to); // places it at once
    UIAgileObject& ThenMoveTo(Vec3 to);
    UIAgileObject& ScaleFromTo(Vec3 from, Vec3 to);
    UIAgileObject& ScaleTo(Vec3 targetScale);
    UIAgileObject& RotateFromTo(Vec3 from, Vec3 to);
    UIAgileObject& RotateTo(Vec3 targetRotate);
    UIAgileObject& RotateToPos(Vec3 targetPos, Vec3 startOffset);
    UIAgileObject& Ignore(bool pos, bool scale, bool alpha, bool rotation, bool color);
    UIAgileObject& ResetOriginal(); // put back at the end to where and how it was

    // --- For all plays from now on ---
    UIAgileObject& SetTimeScale(float scale); // of their durations: 2 is half as fast
    UIAgileObject& PlayingDepth(int depth); // the order of their particles
    UIAgileObject& EnableRepeat();
    bool CanRepeat() const { return canRepeat; }

    // --- Callbacks of the next play. All but OnTweenComplete run once ---
    UIAgileObject& OnAllComplete(Action callback);
    UIAgileObject& OnSubItemComplete(Callback<int> callback); // the number of the step, from 1
    // The step, how many of its changes are over, and the kind of the last one.
    UIAgileObject& OnTweenComplete(Callback<int, int, UITweenType> callback);
    UIAgileObject& OnTriggerComplete(
        Callback<const std::string&> callback); // what the trigger's target played
    void ClearCompleteCallback();

    // --- Triggers: open a list for the next start or end, then fill it ---
    UIAgileObject& OpenStartTrigger();
    UIAgileObject& OpenEndTrigger();
    UIAgileObject& SetTrigger(std::string_view agile, Node* target, bool isMain);
    UIAgileObject& SetTrigger(TriggerItem item);

    int PlayingAnimCount() const { return startedTweens; }
    int PlayedAnimCount() const { return endedTweens; }

    // --- All objects that play something with an end ---
    static void StopAll();
    static int GetPlayingAgileCount();

    void OnDisable() override;
    void OnDestroy() override;
    void Describe(Fields& field) override;

protected:
    void SetId(std::string_view newId) { id = newId; }
    void StartFromOriginal() { fixOriginal = true; }

private:
    using TriggerLists = std::deque<std::vector<TriggerItem>>;

    // --- Playing, in agile_object/Playing.cpp ---
    void SaveOriginal();
    void PlaySteps();
    const AgileData* TakeStep();
    void StartStep();
    void EndStep();
    void Finish();
    void TellCompletion();
    void KillTweens();
    void StartClip();
    void StopEffects();
    void LogMistake(std::string_view agileName, std::string_view mistake) const;

    // --- The changes of a step, in agile_object/Changes.cpp ---
    void StartChanges();
    void Start(UITweenType kind, const TweenerData& data, Tween tween);
    void OnTweenOver(UITweenType kind);
    void StartEffect(const TweenerEffectData& data);
    Tween Move(const TweenerData_Pos& data);
    Tween MoveToTargets(const TweenerData_Pos& data);
    Tween MoveInCircle(const TweenerData_Pos& data);
    Vec3 OnScreen(Vec3 local, Vec3 offset) const;
    Tween Scale(const TweenerData_Scale& data);
    Tween Rotate(const TweenerData_Rotation& data);
    Tween Fade(const TweenerData_Alpha& data);
    Tween ChangeColor(const TweenerData_Color& data);

    // --- Triggers, in agile_object/Triggers.cpp ---
    void FireNext(std::shared_ptr<TriggerLists> UIAgileObject::*lists);
    void FireAll(const std::vector<std::string>& objects, const std::vector<std::string>& agiles, int count);
    UIAgileObject* PrepareTarget(Node* target, std::string_view agileName);

    std::string id;
    bool fixOriginal = false; // every step starts from where and how it was at the first play
    bool canRepeat = false;
    float timeScale = 1;
    int sortingOrder = 0;

    AgileSettings next, now;
    AnimState state = AnimState::None;
    int playNumber = 0; // to notice that a callback has started another play
    const Agile* agile = nullptr;
    std::size_t stepsTaken = 0;
    const AgileData* step = nullptr; // the one that plays
    int stepNumber = 0; // from 1, without those that change nothing
    bool isSkipping = false; // to the end, without sounds and effects
    std::vector<Tween> tweens;
    int startedTweens = 0, endedTweens = 0; // of the step, without endless ones
    float alpha = 1;
    Color color;
    ObjectLook original;
    Ref<ClipPlayer> clipPlayer;
    std::vector<std::shared_ptr<ParticleEffect>> effects;

    std::shared_ptr<TriggerLists> startTriggers, endTriggers;
    std::vector<TriggerItem>* openTriggers = nullptr;
};

#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "ui/UIAgileObject.h"

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// One UI animation started by code: taken from AgileManager, set up in one expression and played:
//     AgileManager::Mode1("CoinFly").Image("coin").MoveFromTo(from, to).OnAllComplete([] { … }).Play();
// OnAllComplete runs however it ends. Once it is over, AgileManager uses the mode again for others.
class BaseMode {
public:
    BaseMode() = default;
    BaseMode(const BaseMode&) = delete;
    virtual ~BaseMode() = default;

    // --- Where it goes; positions are in the world ---
    virtual BaseMode& MoveFromTo(Vec3 from, Vec3 to); // only once
    virtual BaseMode& ThenMoveTo(Vec3 to);
    virtual BaseMode& MoveTo(Vec2 to);
    BaseMode& ScaleTo(Vec3 targetScale);
    BaseMode& ScaleFromTo(Vec3 from, Vec3 to);
    BaseMode& RotateTo(Vec3 targetRotate);
    BaseMode& RotateFromTo(Vec3 from, Vec3 to);
    virtual BaseMode& RotateToPosition(Vec3 targetPos, Vec3 startRotateOffset = {});

    // --- How ---
    virtual BaseMode& Delay(float seconds);
    BaseMode& Sound(std::string_view name);
    BaseMode& SetTimeScale(float scale); // of its duration: 2 is half as fast
    BaseMode& Depth(int depth);
    BaseMode& Ignore(bool pos, bool scale, bool alpha, bool rotation, bool color);
    BaseMode& AutoOriginal(); // put back at the end to where and how it was
    BaseMode& BanOriginal(); // left as it is at the end
    BaseMode& EnableRepeat(); // also when its object is playing

    // --- Animations that start on other objects with this one or after it: open a list, then fill it ---
    BaseMode& OpenStartTrigger();
    BaseMode& OpenEndTrigger();
    BaseMode& SetTriggers(std::string_view agile, Node* target, bool isMain);

    // --- Callbacks. Each runs once a play, but for OnTweenComplete ---
    BaseMode& OnStart(Callback<Node*> callback); // the object about to play
    BaseMode& OnAllComplete(Action callback);
    BaseMode& OnSubItemComplete(Callback<int> callback); // the first step that ends, counted from 1
    BaseMode& OnSubItemComplete(Callback<int, Node*> callback);
    BaseMode& OnTweenComplete(Callback<int, int, UITweenType> callback); // see UIAgileObject
    BaseMode& OnTriggerComplete(Callback<const std::string&> callback);
    // That many seconds after the start, once the condition holds.
    BaseMode& TimeAction(float time, Callback<Node*> action, std::function<bool()> condition = nullptr);

    void Play(); // now, or after its delay

    // --- Going on with the same object: HangOn in the OnAllComplete callback, then GoOn, set up and Play ---
    BaseMode& HangOn();
    BaseMode& GoOn(std::string_view agile);
    bool IsHangOn() const { return keep != Keep::No; }

    float GetDuration() const; // with its delay
    float GetStartTime() const { return startTime; }
    float GetDelay() const { return settings.delay; }
    void ClearDelay() { settings.delay = 0; }

protected:
    friend class AgileManager;

    // Forgets everything asked for before, but not its object.
    virtual void Prepare(std::string_view newAgileName);
    // The object that is to play; null when there is none.
    virtual UIAgileObject* GetAgile() = 0;
    virtual void OnPlay(UIAgileObject& object) { } // once everything common is set up
    virtual void OnRelease() { } // it is over

    void PlayAgile();

    struct TimedAction {
        float time;
        Callback<Node*> action;
        std::function<bool()> condition;
    };
    struct TriggerList {
        bool atStart;
        std::vector<UIAgileObject::TriggerItem> items;
    };
    enum class OriginalType { None, Open, Close }; // None leaves it to the kind of mode
    // What callers ask for.
    struct Settings {
        AgileSettings play; // for the object, but for its end
        Vec3 from;
        bool hasFromTo = false;
        float delay = 0;
        float timeScale = 1;
        int depth = 1;
        std::string sound;
        OriginalType original = OriginalType::None;
        bool repeats = false;
        std::vector<TriggerList> triggers;
        std::vector<TimedAction> timeActions;
        Callback<Node*> onStart;
        Action onAllComplete;
        Callback<int, Node*> onSubItemComplete;
    };
    Settings settings;
    std::string agileName;
    Ref<UIAgileObject> agileObj;

private:
    BaseMode& OpenTriggers(bool atStart);
    void SetUp(UIAgileObject& object) const;
    void StartTimeActions();
    void End();

    float startTime = 0;
    bool isWorking = false; // it is nobody else's
    enum class Keep { No, HungOn, GoesOn } keep = Keep::No;
};

#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "ui/UIAgileObject.h"

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// One UI animation started by code: taken from AgileManager, set up in one expression and played:
//     AgileManager::Mode1("ContainerBlockFlyNew").Image("coin").MoveFromTo(from, to).OnAllComplete([] { …
//     }).Play();
// Once it is over, AgileManager uses it again for others.
class BaseMode {
public:
    enum class OriginalType { None, Open, Close };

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
    BaseMode& OnSubItemComplete(Callback<int> callback); // the number of the step, from 1
    BaseMode& OnSubItemComplete(Callback<int, Node*> callback);
    BaseMode& OnTweenComplete(Callback<int, int, UITweenType> callback); // step, tweens over so far, kind
    BaseMode& OnTriggerComplete(Callback<const std::string&> callback);
    // That many seconds after the start, once the condition holds.
    BaseMode& TimeAction(float time, Callback<Node*> action, std::function<bool()> condition = nullptr);

    void Play(); // now, or after its delay

    // --- Going on with the same object: HangOn in the OnAllComplete callback, then GoOn, set up and Play ---
    BaseMode& HangOn();
    virtual BaseMode& GoOn(std::string_view agile);
    bool IsHangOn() const { return isHangOn; }

    float GetDuration() const; // with its delay
    float GetStartTime() const { return startTime; }
    float GetDelay() const { return delay; }
    void ClearDelay() { delay = 0; }

private:
    bool isHangOn = false;
    float startTime = 0;
    float delay = 0;
};

/*
 * Holds what several plays of one named animation have in common, with setters that return the
 * group so that calls can be chained. The base keeps the settings, and the subclasses decide what
 * is played on: a number of flights without an object, or a list of given objects. Nothing starts
 * until Play.
 */
#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class BaseMode;
class Node;

// The same animation several times, each a little later than the one before:
//     AgileManager::Mode2s("ButtonPop", buttons).DelySapce(0.05f).Play();
class ModeGroup {
public:
    struct GroupEventArgs {
        Node* obj; // null for a flight
        int index;
        bool IsOmega; // the last one
    };

    ModeGroup& MoveTo(Vec3 pos);
    ModeGroup& ScaleTo(Vec3 scale);
    ModeGroup& RotateTo(Vec3 rotate);
    ModeGroup& SetTimeScale(float scale);
    ModeGroup& DelySapce(float seconds); // between two of them
    // Called for each of them.
    ModeGroup& OnStart(Callback<const GroupEventArgs&> callback);
    ModeGroup& OnComplete(Callback<const GroupEventArgs&> callback);
    virtual void Play() = 0;

protected:
    explicit ModeGroup(std::string_view agile)
        : agileName(agile)
    {
    }
    // Protected and not virtual: a group can't be deleted through a pointer to this base.
    ~ModeGroup() = default;
    void PlayMember(BaseMode& mode, const Ref<Node>& object, int index, int count) const;

    std::string agileName;

private:
    float spacing = 0;
    float timeScale = 1;
    // Empty means that PlayMember makes no call for that target, which differs from a target of
    // zero.
    std::optional<Vec3> moveTo, scaleTo, rotateTo;
    Callback<const GroupEventArgs&> onStart, onComplete;
};

class Mode1Group final : public ModeGroup {
public:
    Mode1Group(std::string_view agile, int flightCount)
        : ModeGroup(agile)
        , count(flightCount)
    {
    }
    void Play() override;

private:
    int count;
};

class Mode2Group final : public ModeGroup {
public:
    Mode2Group(std::string_view agile, std::vector<Node*> targets)
        : ModeGroup(agile)
        , objects(targets.begin(), targets.end())
    {
    }
    void Play() override;

private:
    // Made from the plain pointers given to the constructor; their order decides the index and so
    // the delay.
    std::vector<Ref<Node>> objects;
};

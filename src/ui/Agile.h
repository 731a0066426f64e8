#pragma once

#include "engine/core/Json.h"
#include "ui/TweenerData.h"

#include <string>
#include <vector>

// One step of an animation: up to five changes that begin together.
struct AgileData {
    std::string name; // also the id of its changes in their tables
    // Animations that start on other objects of the scene when the step ends, and when it starts.
    std::vector<std::string> endTriggerObj, endTrigger;
    int endTriggerCount = 0;
    std::vector<std::string> startTriggerObj, startTrigger;
    int startTriggerCount = 0;
    bool usePos = false, useScale = false, useAlpha = false, useRotation = false, useColor = false;
    std::string clipName; // played with the step
    JSON_FIELDS(AgileData, name, endTriggerObj, endTrigger, endTriggerCount, startTriggerObj, startTrigger,
        startTriggerCount, usePos, useScale, useAlpha, useRotation, useColor, clipName)

    // Found by the database when it loads; null for a change that the step does not have.
    const TweenerData_Pos* posData = nullptr;
    const TweenerData_Scale* scaleData = nullptr;
    const TweenerData_Alpha* alphaData = nullptr;
    const TweenerData_Rotation* rotateData = nullptr;
    const TweenerData_Color* colorData = nullptr;

    bool CanPlayPos() const { return usePos && posData; }
    bool CanPlayScale() const { return useScale && scaleData; }
    bool CanPlayAlpha() const { return useAlpha && alphaData; }
    bool CanPlayRotate() const { return useRotation && rotateData; }
    bool CanPlayColor() const { return useColor && colorData; }

    bool Valid() const;
    // Seconds until its last change is over. An endless one counts with its delay.
    float GetMaxTime() const;
};

// A named animation: steps that play one after the other.
struct Agile {
    enum class Mode { Customer = 1, Window, WindowSub };

    std::string Name;
    std::string Id;
    int animId = 0;
    Mode type = Mode::Customer;
    std::vector<AgileData> datas;
    JSON_FIELDS(Agile, Name, Id, animId, type, datas)

    float Duration() const;
};

// What a window plays on its root and on its parts, which are known by the ids of their UIAgileObject.
struct UIWindowSchema {
    struct SubSchema {
        std::string objectId;
        std::string agile;
        JSON_FIELDS(SubSchema, objectId, agile)
    };

    std::string objectId; // the id of the window's root
    std::string window;
    std::string Show, Hide, Idle;
    std::vector<SubSchema> ShowSubs, HideSubs, IdleSubs;
    JSON_FIELDS(UIWindowSchema, objectId, window, Show, Hide, Idle, ShowSubs, HideSubs, IdleSubs)
};

#pragma once

#include "framework/QVSetting.h"
#include "sdk/outside/AdType.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Whether an advert can be shown now, or why not.
enum class ShowResult {
    Success,
    LevelErr, // at another level
    CDErr, // too soon
    CountErr, // there have been enough
    SpaceErr, // one of the next occasions
    AdsNotFill, // there is none at hand
    LogicPointNotFound
};

// How often adverts may come. 0 leaves a rule out.
struct AdCondition {
    int stageStart = 0, stageEnd = 0; // at these levels
    int watchCD = 0; // seconds between two
    int perDayCount = 0, perOpenCount = 0, perStageCount = 0; // at most; below 0 never
    int showSpace = 0; // occasions that are let pass in between

    JSON_FIELDS(
        AdCondition, stageStart, stageEnd, watchCD, perDayCount, perOpenCount, perStageCount, showSpace)
};

// A place in the game where an advert is offered, known by its logic point.
struct AdLogicUnit {
    AdType type = AdType::Insert;
    std::string nickName; // for people
    std::string logicPoint;
    AdCondition normalCondition;
    AdCondition purchaseCondition; // for those who soon bought something

    const AdCondition& Condition() const;
    int WatchCD() const; // longer on devices with little memory
    ShowResult Validate() const;
    const std::string& GetAdUnitId() const; // its name at the service

    JSON_FIELDS(AdLogicUnit, type, nickName, logicPoint, normalCondition, purchaseCondition)

private:
    bool IsStageOpen() const;
    bool IsLoaded() const;
};

// All places with adverts, and how many the player has seen at each.
struct AdsPlaySetting : PackagedSetting {
    static inline LoadedSetting<AdsPlaySetting> Instance;
    static void Load();

    struct AdParameters {
        std::string appId, appKey;
        JSON_FIELDS(AdParameters, appId, appKey)
    };
    struct AdPlayData {
        std::string logicPoint;
        int perDayPlayCount = 0, perOpenPlayCount = 0, perStagePlayCount = 0;
        int space = 0; // occasions to let pass
        JSON_FIELDS(AdPlayData, logicPoint, perDayPlayCount, perOpenPlayCount, perStagePlayCount, space)
    };

    AdParameters AdsPlatform;
    std::string adVideoId, adInsertId;
    std::vector<AdLogicUnit> logicUnits;

    // Null for an unknown place. The remote flag of that name can replace a place's rules.
    const AdLogicUnit* GetUnit(std::string_view logicPoint);
    AdPlayData& GetAdPlayData(std::string_view logicPoint);

    void Record(std::string_view logicPoint); // one was seen to its end
    void SpaceReduce(std::string_view logicPoint); // an occasion has passed
    void RefreshPlayDatas(); // at the start of the game
    void RefreshPerStage();

    // --- The last advert, at whichever place ---
    AdType lastShowAdType = AdType::Native; // none in this run
    float lastShowAdTime = 0;

    JSON_FIELDS_DERIVED(AdsPlaySetting, PackagedSetting, AdsPlatform, adVideoId, adInsertId, logicUnits)

private:
    const AdLogicUnit* GetRemoteUnit(std::string_view logicPoint);
    void RefreshPerOpen();
    void SavePlayData() const;

    std::vector<AdPlayData> playDatas;
    std::map<std::string, std::optional<AdLogicUnit>, std::less<>> remoteUnits; // none: it cannot be read
};

#pragma once

#include "engine/core/Action.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Windows that open by themselves in a quiet moment, one at a time. Each shows once:
//     MapPopManager::Add("PopNextRoom")
//         .SetCondition([] { return … })
//         .SetPop([] { CurrentUI().Pop<UINextRoom>(); });
//     MapPopManager::CheckPopWindow();
class MapPopManager {
public:
    MapPopManager() = delete;

    enum class PopPriority { Normal, High };
    enum class PopPlace { OnlyMap, AnyWhere }; // only over the home screen, or also over the board
    class PopItem;

    // A name that still waits keeps its settings: those given to the answer then count for nothing.
    static PopItem& Add(std::string_view name);
    static void CheckPopWindow(); // after any Add: puts them in order
    static void AddPopInMapState(); // the usual ones
    static bool NeedPopWindow(std::string_view comesFirst); // shows the next one when nothing comes first
    // A window may come unasked now: it would cover nothing that is shown, asks something or keeps a clock.
    // Those that answer what the player has just done need not ask.
    static bool IsFree();
    static bool IsQuiet(); // nor is anything about to come, such as a new level
    static bool LogEventToday(std::string_view window); // true from the second call of a day on
    static void ForgetSave(); // before another one comes: what was about the old one is gone
    static void Clear(); // at the end of the game

private:
    using Items = std::vector<std::shared_ptr<PopItem>>;
    static Items::iterator Find(Items& among, std::string_view name);
    static bool PopWindow();

    static Items waiting; // in the order in which they came
    static Items sorted; // those that may show, the next one first
    static float nextTime; // when to look again
};

class MapPopManager::PopItem {
public:
    explicit PopItem(std::string_view newName)
        : name(newName)
    {
    }
    PopItem& SetPriority(PopPriority newPriority);
    PopItem& SetOrder(int newOrder); // within the priority; the larger one first
    PopItem& SetCondition(std::function<bool()> newCondition); // asked once a second: it must be cheap
    PopItem& SetTimeUp(float newMinutes); // since the start of the program
    PopItem& SetAdsPoint(std::string_view newPoint); // only while an advert may be shown there
    PopItem& SetPlace(PopPlace newPlace);
    PopItem& SetForAnySave(); // it tells of the game, not of what this player has
    PopItem& SetPop(Action newPop);

    const std::string& Name() const { return name; }
    bool IsForAnySave() const { return isForAnySave; }
    bool ComesBefore(const PopItem& other) const;
    bool Condition();
    void Pop() const;

private:
    std::string_view WhatItNeeds() const;
    bool TimeUp() const;
    bool AdsReady() const;

    std::string name;
    PopPriority priority = PopPriority::Normal;
    int order = 0;
    std::function<bool()> condition;
    float minutes = 0;
    std::string adsPoint;
    PopPlace place = PopPlace::OnlyMap;
    bool isForAnySave = false;
    Action pop;
    std::string lastReason; // to wait, as it was logged
};

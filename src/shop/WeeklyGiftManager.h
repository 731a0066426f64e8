#pragma once

#include "framework/SingleInstance.h"

#include <string>

// The weekday gifts: one bundle a day for money, once the starter gift is over.
class WeeklyGiftManager : public SingleInstance<WeeklyGiftManager> {
public:
    WeeklyGiftManager()
        : SingleInstance(TakeNewest {})
    {
    }

    static bool IsOpenAble() { return false; }
    static void PerDayLogic() { }

    void OnUpdate() { } // every frame

    bool IsActive() const { return false; }
    bool BoughtToday() const { return false; }
    bool NeedPopWindow() const { return false; } // it has news for the player
    std::string GetTimeStr() const { return {}; } // until the next one
    void PopWindow(bool asSubWindow) { }
};

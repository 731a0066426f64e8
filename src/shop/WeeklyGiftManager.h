#pragma once

#include "framework/SingleInstance.h"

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
};

#pragma once

#include <string>

// The starter gift: one cheap bundle, for a limited time from the level that opens it. Once it is bought or
// its time is over, it never comes back, and the weekday gifts begin.
class StartGiftManager {
public:
    StartGiftManager() = delete;

    static bool Closed(); // bought, or its time is over
    static bool IsActive(); // not closed, and the player's level is high enough
    static void StartCountDown(); // at the home's load and each new level while it is active; counts once
    static bool CanBuy(); // closes it when its time is over
    static std::string GetTimeStr(); // that is left

    static void Buy();
    static void OnSold(); // for ShopManager, before the save: closes it

    static void OnPopTipWindow(); // its window is about to show
    static bool PopedToday();
    static void PredayLogic();
};

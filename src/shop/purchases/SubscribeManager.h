#pragma once

// The subscription: who has it gets a present every day.
class SubscribeManager {
public:
    SubscribeManager() = delete;

    static constexpr int SubscribePayIndex = 13; // its product
    static constexpr float AddStepDiscount = 0.5f,
                           UnlockFurnitureDiscount = 0.8f; // what is left of the price

    static void Init(); // once the save is there

    static bool IsActive(); // it is for sale
    static bool IsSubscribed();
    static void BuySubscribe();
    static void OnSold();

    // --- Once a day, for subscribers ---
    static bool NeedSendDailyReward();
    static void SendDailyReward(); // it is still to be shown
    static void ShowDailyReward(); // with what else the player has got; sends it if need be
    static bool CanUseAddStepDiscount();
    static void UseAddStepDiscount();

    // --- What tells of it shows itself once, while it is for sale ---
    static bool NeedPopTipWindow();
    static void OnPopTipWindow();

    // --- Analytics ---
    enum class PopPlace { Unknown, AddStep, Shop };
    static void LogEventSubscribePop(PopPlace place);
    static void LogEventSubscribeClick();
};

#pragma once

#include <string>

// State and marks of the whole game that belong to no single feature.
class GlobalVars {
public:
    GlobalVars() = delete;

    static inline std::string PurchaseSource; // names the occasion of the next purchase for analytics
    static inline bool IsClearingData = false; // all data is being deleted: nothing is saved

    // The container baskets were reset today.
    static bool ResetContainerBagPerDay();
    static void SetResetContainerBagPerDay(bool isDone);
    // Bag cells cost half the diamonds.
    static bool IsLowerPriceBagUser();
    // The player has received the starter baskets, or plays by the chain rule that has none.
    static bool GotBasketUser();
    static void SetGotBasketUser();
};

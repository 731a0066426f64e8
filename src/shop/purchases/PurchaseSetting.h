#pragma once

#include "framework/QVSetting.h"

#include <vector>

// The products of the store, by the codes that the game's settings use. A discounted one has the code + 1000.
struct PurchaseSetting : PackagedSetting {
    static inline LoadedSetting<PurchaseSetting> Instance;

    enum class PurchaseItemType : int { Consumable, NonConsumable, Subscription };

    struct PurchaseItem {
        int code = 0;
        std::string purchaseId; // the store's name of it; {Package} stands for the game's package
        std::string name;
        std::string priceStr; // shown until the store tells its price
        float price = 0; // dollars
        PurchaseItemType type = PurchaseItemType::Consumable;
        std::string itemImgPath; // not read
        JSON_FIELDS(PurchaseItem, code, purchaseId, name, priceStr, price, type, itemImgPath)
    };

    std::vector<PurchaseItem> GooglePlay;
    std::vector<PurchaseItem> AppleStore, WeChat; // not read

    // Null for an unknown code.
    const PurchaseItem* GetPurchaseItem(int code) const;
    const PurchaseItem* GetPurchaseItem(std::string_view purchaseId) const;

    void OnRuntimeLoadComplete() override; // puts the package in

    JSON_FIELDS_DERIVED(PurchaseSetting, PackagedSetting, GooglePlay, AppleStore, WeChat)
};

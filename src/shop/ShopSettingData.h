#pragma once

#include "board/MergeRewards.h"
#include "framework/QVSetting.h"

// The shop's packages and rows.
struct ShopSettingData : QVSetting {
    static inline LoadedSetting<ShopSettingData> Instance;
    static void Load();

    enum class PackageIcon : int { level1, level2, level3 };
    enum class PackageTagType : int { None, BestValue, Sale, MostPopular };
    enum class PackageTitleColor : int { pink, blue };

    // Things for money.
    struct PackageItem {
        std::string localizationKey; // of its name; it also names its purchase counter
        int purchaseCode = 0; // code of the store product
        int buyCount = 0; // purchases allowed; 0 for any number
        PackageIcon packageIcon = PackageIcon::level1;
        PackageTagType tagType = PackageTagType::None;
        PackageTitleColor titleColor = PackageTitleColor::pink;
        MergeRewards contents;

        std::string GetPriceString() const;
        float GetPrice() const;
        std::string GetItemName() const;
        int GetBuyCount() const; // purchases so far
        void CountPurchase() const;
        bool LimitCheck() const; // no more can be bought

        JSON_FIELDS(
            PackageItem, localizationKey, purchaseCode, buyCount, packageIcon, tagType, titleColor, contents)
    };
    // Coins for diamonds.
    struct CoinItem {
        int coinCount = 0;
        int diamondCount = 0;
        bool isHot = false; // not read
        JSON_FIELDS(CoinItem, coinCount, diamondCount, isHot)
    };
    // Diamonds for money.
    struct DiamondItem {
        int diamondCount = 0;
        int purchaseCode = 0;
        bool isHot = false; // not read
        JSON_FIELDS(DiamondItem, diamondCount, purchaseCode, isHot)
    };

    std::vector<PackageItem> PackageItems;
    std::vector<CoinItem> CoinItems;
    std::vector<DiamondItem> DiamondItems;
    PackageItem noviceGiftItem; // the offer for new players

    JSON_FIELDS_DERIVED(ShopSettingData, QVSetting, PackageItems, CoinItems, DiamondItems, noviceGiftItem)
};

#pragma once

#include "framework/QVSetting.h"

#include <vector>

// What a dollar of the product list really costs in each country.
struct CurrencyPriceConfig : PackagedSetting {
    static inline LoadedSetting<CurrencyPriceConfig> Instance;

    struct CurrencyPriceItem {
        std::string countryCode; // two letters
        float ratio = 1;

        JSON_FIELDS(CurrencyPriceItem, countryCode, ratio)
    };
    std::vector<CurrencyPriceItem> CurrencyPrice;
    std::vector<CurrencyPriceItem> CurrencyPriceIOS; // not read

    static float GetRealUSDPrice(float price); // in the player's country

    JSON_FIELDS_DERIVED(CurrencyPriceConfig, PackagedSetting, CurrencyPrice, CurrencyPriceIOS)
};

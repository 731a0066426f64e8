#pragma once

#include "framework/QVSetting.h"

#include <vector>

// Which continent each country belongs to.
struct CountrySettingData : PackagedSetting {
    static inline LoadedSetting<CountrySettingData> Instance;

    struct Country {
        std::string country_code; // two letters, such as "DE"
        std::string continent_code; // "NA", "SA", "EU", "AS", "AF" or "OC"
        JSON_FIELDS(Country, country_code, continent_code)
    };
    std::vector<Country> countrys;
    JSON_FIELDS_DERIVED(CountrySettingData, PackagedSetting, countrys)
};

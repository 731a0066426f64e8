#include "shop/CurrencyPriceConfig.h"

#include "sdk/QuillvanePlugin.h"

#include <algorithm>
#include <strings.h>

// Scales a dollar price by the ratio listed for the player's country, ignoring case in the country
// code. With a ratio of 0.5, a price of 5 becomes 2.5; nothing is rounded. The price comes back
// unchanged while the country or the settings are not there yet, or when the country is not
// listed.
float CurrencyPriceConfig::GetRealUSDPrice(float price)
{
    const auto& country = QuillvanePlugin::Ip.UserIpData;
    if (!country || !Instance)
        return price;
    const auto isHere = [&](const CurrencyPriceItem& item) {
        return strcasecmp(item.countryCode.c_str(), country->countryCode.c_str()) == 0;
    };
    const auto found = std::ranges::find_if(Instance->CurrencyPrice, isHere);
    return found == Instance->CurrencyPrice.end() ? price : price * found->ratio;
}

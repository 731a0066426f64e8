// Prices as texts.

#include "framework/GameDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "shop/CurrencyPriceConfig.h"
#include "shop/purchases/PurchaseManager.h"
#include "shop/purchases/PurchaseSetting.h"

#include <cmath>
#include <regex>

namespace {
constexpr const char* NotFound = "not found";

// All numbers in a text, one after the other: "₩12,000" gives "12000".
std::string DigitsIn(const std::string& text)
{
    // A comma ends a match and is dropped, while a point between digits stays: "$1,234.50" gives
    // "1234.50".
    static const std::regex Number(R"(\d+\.?\d*)");
    std::string digits;
    for (std::sregex_iterator number(text.begin(), text.end(), Number), end; number != end; ++number)
        digits += number->str();
    return digits;
}

std::string ReplaceAll(std::string text, std::string_view from, std::string_view to)
{
    // Goes on behind the inserted text, so a `to` that contains `from` cannot loop forever. `from`
    // must not be empty.
    for (std::size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
    return text;
}

// Throws for a text without a number.
std::string BeforeDiscount(const std::string& price, float discount)
{
    const std::string digits = DigitsIn(price);
    // "$4.99" at 0.5: 4.99 is rounded up to 5, divided to 10, and less a cent gives "$9.99".
    const float before = std::trunc(std::ceil(std::stof(digits)) / discount) - 0.01f;
    const std::string text = fmt::format("{}", before);
    const std::string written = PurchaseManager::FormatMoney(digits);
    // Keeps the store's way of writing: "₩12,000" contains "12,000", so the new price gets commas
    // too; "₩12000" does not, so its digits are replaced plainly.
    return price.find(written) == price.npos ? ReplaceAll(price, digits, text)
                                             : ReplaceAll(price, written, PurchaseManager::FormatMoney(text));
}
}

std::string PurchaseManager::GetStorePurchaseString(int code) const
{
    const auto* product = PurchaseSetting::Instance->GetPurchaseItem(code);
    if (!product)
        return NotFound;
    // Before Prepare there is no store, and until it has started it tells no price; the text from
    // the settings stands in.
    const std::string price = store ? store->GetPurchasePrice(product->purchaseId) : "";
    return price.empty() ? product->priceStr : price;
}

std::string PurchaseManager::GetStoreBeforeDiscountString(int code, float discount) const
{
    const auto* product = PurchaseSetting::Instance->GetPurchaseItem(code);
    if (!product)
        return NotFound;
    const std::string price = GetStorePurchaseString(code);
    // Keeps a discount of 0 from becoming a division by zero.
    if (discount <= 0)
        return price;
    try {
        return BeforeDiscount(price, discount);
    } catch (const std::exception& e) {
        GameDebug::LogError("PurchaseManager", "折扣价格转换错误：{} real str = {}", e.what(), price);
        if (QuillvanePlugin::StartPerDayLogic("LogFormAtError"))
            QuillvanePlugin::GA.LogEvent("FormAtError");
        // Reached when the text has no number to work on. The configured price is used instead, as
        // a bare number without a currency sign.
        return fmt::format("{:.2f}", CurrencyPriceConfig::GetRealUSDPrice(product->price) / discount);
    }
}

std::string PurchaseManager::FormatMoney(std::string_view money)
{
    std::string written(money);
    // A minus is no digit: without this, "-123" would become "-,123".
    const std::size_t start = written.starts_with('-') ? 1 : 0;
    // Walks left from the point, or from the end if there is none: "1234.5" starts at 4 and gets
    // its comma at 1. "123" starts at 3 and stays as it is.
    for (std::size_t at = std::min(written.find('.'), written.size()); at > start + 3;)
        written.insert(at -= 3, ",");
    return written;
}

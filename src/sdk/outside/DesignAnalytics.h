#pragma once

#include <optional>
#include <string>

// Analytics of the game's design.
class DesignAnalytics {
public:
    // Something bought with money, with the store's proof of it.
    struct Sale {
        std::string currency;
        int cents = 0;
        std::string itemType, itemId, cartType, receipt, signature;
    };

    virtual ~DesignAnalytics() = default;
    virtual void Start(const std::string& appId, const std::string& secret, const std::string& gameVersion)
        = 0;
    virtual void SetDimension(int number, const std::string& value) = 0; // 1 to 3
    virtual void LogEvent(const std::string& name, std::optional<double> value) = 0;
    virtual void LogSale(const Sale& sale) = 0;
};

#pragma once

#include "framework/QVSetting.h"
#include "sdk/PacedQueue.h"
#include "sdk/outside/Attribution.h"

#include <string>
#include <string_view>
#include <vector>

// Tells advertisers of the few events that have a token:
//     if (const auto* token = adjust.GetValidateToken("level2")) adjust.LogEvent("level2", { .token = *token
//     });
class QVAdjust {
public:
    // The tokens by the events' names.
    struct AdjustTokenSetting : PackagedSetting {
        static inline LoadedSetting<AdjustTokenSetting> Instance;

        struct Item {
            std::string token, eventName;
            JSON_FIELDS(Item, token, eventName)
        };
        std::vector<Item> GooglePlays;
        std::vector<Item> AppStores; // not read

        JSON_FIELDS_DERIVED(AdjustTokenSetting, PackagedSetting, GooglePlays, AppStores)
    };

    // Null when the event has none.
    const std::string* GetValidateToken(std::string_view eventName) const;
    // Throws for an event without a token.
    void LogEvent(std::string_view eventName, EventAttribution::Event event);

    void Init();
    void Update();
    bool Active = false; // it may send

private:
    PacedQueue<EventAttribution::Event> events { 0.3f };
};

#pragma once

#include "sdk/PacedQueue.h"
#include "sdk/outside/AppAnalytics.h"

#include <string>
#include <string_view>
#include <vector>

// App analytics and reports of crashes.
class FireBaseDimension {
public:
    static constexpr std::string_view Login = "login";
    static constexpr std::string_view Level_Start = "level_start";
    static constexpr std::string_view Level_End = "level_end";
    static constexpr std::string_view Level_Up = "level_up";
    static constexpr std::string_view Earn_Virtual_Currency = "earn_virtual_currency";
    static constexpr std::string_view Spend_Virtual_Currency = "spend_virtual_currency";
    static constexpr std::string_view QVAd_Revenue = "qvad_revenue";

    using FireBaseParameter = AppAnalytics::Parameter;
    // Names of parameters that the service knows.
    static constexpr const char* Level = "level";
    static constexpr const char* Currency = "currency";
    static constexpr const char* Value = "value";
    static constexpr const char* Coupon = "coupon";

    // It takes 8 parameters, those of levels 9.
    void LogEvent(std::string_view name, std::vector<FireBaseParameter> parameters = {});
    void SetUserProperty(std::string_view key, std::string_view value);
    void ReportException(std::string_view message); // something went wrong, but the game goes on

    void Init(Action onSuccess = {});
    void Update();
    bool Active() const { return state == Available; }

    // --- Messages to this device ---
    static void SetFirebaseMessageToken(std::string_view token);
    static std::string GetFirebaseMessageToken();
    static bool HasFirebaseMessageToken();
    Event<const std::string&> OnMessageReceivedEvent;

    std::string firebaseInstanceToken; // for developers, who send messages to it

private:
    static constexpr int Available = 0, NotChecked = 7;

    struct QueuedEvent {
        std::string name;
        std::vector<FireBaseParameter> parameters;
    };

    void OnDependenciesChecked(int status, const Action& onSuccess);
    void StartMessaging();
    static void Send(QueuedEvent event);

    int state = NotChecked; // what the check of the device has answered
    PacedQueue<QueuedEvent> events { 0.2f };
    float startTime = 0; // when the first event may go
    bool hasMessaging = false;
};

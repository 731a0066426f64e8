/*
 * Queues analytics events from the start of the run and sends them from Update once the service
 * has accepted the device. Init asks for that check, and its answer sets the state that Active()
 * reads, sends the first user properties and starts loading the cloud flags. Events wait for this,
 * while user properties set too early are dropped. Push messages are started from the first active
 * Update.
 */
#include "sdk/FireBaseDimension.h"

#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "framework/AppExtensions.h"
#include "framework/CloudFlag.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"
#include "shop/purchases/PurchaseManager.h"

namespace {
constexpr std::string_view Tag = "FireBaseDimension";
constexpr std::string_view MessageTokenKey = "FirebaseMessageToken";
constexpr std::size_t MostParameters = 8;
constexpr float FirstPause = 5;
constexpr int SessionMinutes = 30;

bool IsLevelEvent(std::string_view name)
{
    // LogEvent passes the name after its colons have become underscores, so "level:up" counts as a
    // level event too.
    return name == FireBaseDimension::Level_Start || name == FireBaseDimension::Level_End
        || name == FireBaseDimension::Level_Up;
}

// Nothing worth sending: no text, or the number 0.
bool IsEmpty(const AppAnalytics::Parameter& parameter)
{
    // Text is handled apart because blanks alone also count as empty, which a comparison with a
    // default value would miss.
    if (const auto* text = std::get_if<std::string>(&parameter.value))
        return AppExtensions::IsNullOrWhiteSpace(*text);
    return std::visit(
        [](const auto& value) { return value == std::decay_t<decltype(value)> {}; }, parameter.value);
}

// The day on which the player began, as the service knows it.
std::string RegistrationDate()
{
    constexpr std::string_view Key = "UserRegDate";
    // The date is written the first time it is asked for and never changed here, so later runs
    // report the same day. Month and day are padded: 5 March 2024 becomes "2024-03-05".
    if (!Preferences::Has(Key)) {
        const DateTime now = DateTime::FromTicks(Clock::LocalNow());
        Preferences::SetString(Key, fmt::format("{:04}-{:02}-{:02}", now.year, now.month, now.day));
    }
    return Preferences::GetString(Key);
}
}

void FireBaseDimension::LogEvent(std::string_view name, std::vector<FireBaseParameter> parameters)
{
    std::string known(name);
    std::ranges::replace(known, ':', '_');
    // An event with too many parameters is dropped whole, not shortened. With 9 of them "level_up"
    // passes and "login" does not. The "LT" that Send adds later is not counted.
    if (parameters.size() > MostParameters + (IsLevelEvent(known) ? 1 : 0))
        return PluginDebug::LogError(Tag, "{} has too many parameters", known);
    events.Push({ std::move(known), std::move(parameters) });
    // 0 means that no event has come yet, so only the first one sets the time. If it is logged at
    // game time 2, nothing goes out until the clock has passed 7.
    if (startTime == 0)
        startTime = Clock::GameTime() + FirstPause;
}

void FireBaseDimension::SetUserProperty(std::string_view key, std::string_view value)
{
    if (Active())
        OutsideServices::Current().appAnalytics->SetUserProperty(std::string(key), std::string(value));
}

void FireBaseDimension::ReportException(std::string_view message)
{
    OutsideServices::Current().appAnalytics->ReportException(std::string(message));
}

// --- Start ---

void FireBaseDimension::Init(Action onSuccess)
{
    PluginDebug::Log(Tag, "Start Init");
    OutsideServices::Current().appAnalytics->CheckDependencies(
        [this, onSuccess](int status) { OnDependenciesChecked(status, onSuccess); });
}

void FireBaseDimension::OnDependenciesChecked(int status, const Action& onSuccess)
{
    // On any other status the state stays NotChecked: Active() remains false, queued events stay
    // where they are, and onSuccess is not called.
    if (status != Available)
        return PluginDebug::LogError(Tag, "App analytics cannot start here: {}", status);
    AppAnalytics& service = *OutsideServices::Current().appAnalytics;
    service.EnableCollection(Device::UniqueId(), SessionMinutes);
    // These go straight to the service because SetUserProperty of this class would drop them: the
    // state is not Available until further down.
    service.SetUserProperty("UserLT", std::to_string(QuillvanePlugin::LT));
    service.SetUserProperty("UserRegDate", RegistrationDate());
    service.SetUserProperty("PurchaseUser", QuillvanePlugin::purchase.TotalPurchase() > 0 ? "1" : "0");
    // Must come before the flags are loaded, since FireBaseFlag fetches nothing while Active() is
    // false. The callback is likewise registered before the load, so that a quick answer cannot
    // miss it.
    state = status;
    CloudFlag::OnComplete(onSuccess);
    CloudFlag::LoadServerData({});
    service.RequestInstallToken([this](const std::string& token) { firebaseInstanceToken = token; });
    service.SetConsent(QuillvanePlugin::UMP_ConsentResult);
    PluginDebug::Log(Tag, "init success");
}

// --- Every frame ---

void FireBaseDimension::Update()
{
    if (!Active())
        return;
    // The flag is set before the attempt, so messaging is started once per run, whatever comes of
    // it.
    if (!std::exchange(hasMessaging, true))
        Guarded("Push messages", [this] { StartMessaging(); });
    if (Clock::GameTime() > startTime)
        events.Update([](const QueuedEvent& event) { Guarded("App analytics", [&event] { Send(event); }); });
}

// Takes a copy, as the queue hands out a const event and the parameters are changed here.
void FireBaseDimension::Send(QueuedEvent event)
{
    // Empty parameters go first and "LT" is added after, so "LT" is sent even when it is 0. An
    // event with level 3 and coupon "" goes out with level 3 and "LT".
    std::erase_if(event.parameters, IsEmpty);
    event.parameters.push_back({ "LT", QuillvanePlugin::LT });
    PluginDebug::Log(Tag, "{}", event.name);
    OutsideServices::Current().appAnalytics->LogEvent(event.name, event.parameters);
}

// --- Messages to this device ---

void FireBaseDimension::StartMessaging()
{
    OutsideServices::Current().appAnalytics->StartMessaging(
        [](const std::string& token) {
            // An empty token is ignored, so the one stored earlier remains.
            if (!token.empty())
                SetFirebaseMessageToken(token);
        },
        [this](const std::string& message) {
            Log::Info("Received a message");
            OnMessageReceivedEvent(message);
        });
}

void FireBaseDimension::SetFirebaseMessageToken(std::string_view token)
{
    SecureStore::Set(MessageTokenKey, token);
}
std::string FireBaseDimension::GetFirebaseMessageToken()
{
    return SecureStore::Get(MessageTokenKey);
}
bool FireBaseDimension::HasFirebaseMessageToken()
{
    return !GetFirebaseMessageToken().empty();
}

// The services that this machine has in place of a phone's: they note in a file what they are told. Keys and
// other secrets never get there.

#include "engine/Engine.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Random.h"
#include "engine/files/Preferences.h"
#include "sdk/outside/OutsideServices.h"
#include "sdk/outside/local/LocalAds.h"
#include "sdk/outside/local/LocalFileStorage.h"
#include "sdk/outside/local/LocalPlatformAccount.h"
#include "sdk/outside/local/LocalStore.h"
#include "sdk/outside/local/ReportFile.h"
#include "sdk/outside/local/ServerSettings.h"

namespace {
// Writes what one service is told.
class Reporter {
public:
    // The file is shared by all reporters that are given it and lives as long as the last of them.
    // `service_` is kept as a bare pointer, so it must outlive the reporter, as a literal does.
    Reporter(std::shared_ptr<ReportFile> file_, const char* service_)
        : file(std::move(file_))
        , service(service_)
    {
    }

protected:
    // The default is an empty object, not null, so a report without fields has the same shape as
    // the others.
    void Write(const char* report, const Json& fields = Json::object()) const
    {
        file->Write(service, report, fields);
    }

private:
    std::shared_ptr<ReportFile> file;
    const char* service;
};

// Turns each call that matters into one line of the report file. Reporter is a private base, so
// users see only the interface of the service.
class LocalAppAnalytics final : public AppAnalytics, private Reporter {
public:
    using Reporter::Reporter;
    // Answers before it returns, so the caller must have all that its callback needs ready before
    // the call.
    void CheckDependencies(Callback<int> onChecked) override { onChecked(0); }
    void EnableCollection(const std::string&, int sessionMinutes) override
    {
        // The user's id is left out of the report.
        Write("start", { { "sessionMinutes", sessionMinutes } });
    }
    void SetConsent(bool isGranted) override { Write("consent", { { "isGranted", isGranted } }); }
    void SetUserProperty(const std::string& name, const std::string& value) override
    {
        Write("player", { { name, value } });
    }
    void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) override
    {
        Json fields { { "name", name } };
        // Each value keeps its own JSON type: a parameter "level" with the integer 5 becomes
        // "parameters": { "level": 5 }, not "5". Without parameters the field is missing
        // altogether, and of two with the same name the later one stays.
        for (const Parameter& parameter : parameters)
            std::visit(
                [&](const auto& value) { fields["parameters"][parameter.name] = value; }, parameter.value);
        Write("event", fields);
    }
    void ReportException(const std::string& message) override
    {
        Write("exception", { { "message", message } });
    }
    void RequestInstallToken(Callback<const std::string&>) override { } // nobody sends messages to a desktop
    void StartMessaging(Callback<const std::string&>, Callback<const std::string&>) override { }
};

class LocalDesignAnalytics final : public DesignAnalytics, private Reporter {
public:
    using Reporter::Reporter;
    void Start(const std::string&, const std::string&, const std::string& gameVersion) override
    {
        Write("start", { { "version", gameVersion } });
    }
    void SetDimension(int number, const std::string& value) override
    {
        Write("dimension", { { "number", number }, { "value", value } });
    }
    void LogEvent(const std::string& name, std::optional<double> value) override
    {
        // The field is added only for a value that was given, so that 0 can be told from none.
        Json fields { { "name", name } };
        if (value)
            fields["value"] = *value;
        Write("event", fields);
    }
    void LogSale(const Sale& sale) override
    {
        // The receipt and the signature are proofs of the sale and stay out of the file.
        Write("sale", { { "item", sale.itemId }, { "cents", sale.cents }, { "from", sale.cartType } });
    }
};

// Used by both attribution services, so that their revenue reports have the same fields.
Json FieldsOf(const AdRevenue& revenue)
{
    return { { "dollars", revenue.dollars }, { "network", revenue.network },
        { "placement", revenue.placement } };
}

// Here every player has come by himself.
class LocalInstallAttribution final : public InstallAttribution, private Reporter {
public:
    using Reporter::Reporter;
    void Start(const std::string&, bool, Callback<const std::string&> onInstallData) override
    {
        // Calls back inside Start with a fixed text, so the caller must be able to take the data
        // before Start returns.
        onInstallData(R"({ "af_status": "Organic" })");
    }
    void LogEvent(const std::string& name, const std::map<std::string, std::string>& parameters) override
    {
        Write("event", { { "name", name }, { "parameters", parameters } });
    }
    void LogAdRevenue(const AdRevenue& revenue) override { Write("revenue", FieldsOf(revenue)); }
};

class LocalEventAttribution final : public EventAttribution, private Reporter {
public:
    using Reporter::Reporter;
    // Nothing to prepare: the other methods work without it.
    void Start(const std::string&, bool) override { }
    void RequestAdvertisingId(Callback<const std::string&> onId) override
    {
        constexpr std::string_view Key = "AdvertisingId";
        // Made once and then read back, so the device keeps its id between runs. Each half is
        // filled up with zeros to at least 16 hex digits: 255 would be written as
        // 00000000000000ff.
        if (!Preferences::Has(Key))
            Preferences::SetString(Key, fmt::format("{:016x}{:016x}", Random::Bits(), Random::Bits()));
        onId(Preferences::GetString(Key));
    }
    void ShareData(const std::string& partner, const std::map<std::string, std::string>& options) override
    {
        Write("sharing", { { "partner", partner }, { "options", options } });
    }
    void LogEvent(const Event& event) override
    {
        // The transaction's id and the partners' parameters are not noted.
        Write("event", { { "token", event.token }, { "dollars", event.revenue } });
    }
    void LogAdRevenue(const AdRevenue& revenue) override { Write("revenue", FieldsOf(revenue)); }
};

class LocalCrashReporter final : public CrashReporter, private Reporter {
public:
    using Reporter::Reporter;
    void Start(const std::string&, const std::string&, bool) override { Write("start"); }
};

class LocalSocialNetwork final : public SocialNetwork, private Reporter {
public:
    using Reporter::Reporter;
    bool IsStarted() const override { return isStarted; }
    void Start(Action onStarted) override
    {
        // Set before the callback, which may ask IsStarted and must get true.
        isStarted = true;
        onStarted();
    }
    void ActivateApp() override { Write("active"); }
    void LogEvent(const std::string& name, const Json& parameters) override
    {
        Write("event", { { "name", name }, { "parameters", parameters } });
    }
    void LogPurchase(double dollars) override { Write("purchase", { { "dollars", dollars } }); }

private:
    bool isStarted = false;
};

// `everyEvent` is also the mark of being started: Start sets it, Stop clears it, and while it is
// empty Track, UserSet and UserSetOnce write nothing.
class LocalGameAnalytics final : public GameAnalytics, private Reporter {
public:
    using Reporter::Reporter;
    void Start(const std::string&, const std::string&, bool, std::function<Properties()> with) override
    {
        everyEvent = std::move(with);
    }
    void Track(const std::string& event, const Properties& properties) override
    {
        if (!everyEvent)
            return;
        // Asked anew for each event, so the common properties are those of this moment. The update
        // comes second to let the event's own ones win: a common "level" of 3 and an event's
        // "level" of 4 are written as 4.
        Json all = everyEvent();
        all.update(properties);
        Write("event", { { "name", event }, { "properties", all } });
    }
    void UserSet(const Properties& properties) override
    {
        if (everyEvent)
            Write("player", { { "properties", properties } });
    }
    void UserSetOnce(const Properties& properties) override
    {
        // Only the report's name, "first", sets this apart from UserSet; what was set before is
        // not looked up here.
        if (everyEvent)
            Write("first", { { "properties", properties } });
    }
    void Flush() override { }
    void Stop() override { everyEvent = nullptr; }

private:
    std::function<Properties()> everyEvent; // none before the start
};
}

// A game that is given away must not hand out goods for nothing.
static std::unique_ptr<AppStore> MakeStore()
{
#ifdef HAS_TEST_STORE
    return std::make_unique<LocalStore>();
#else
    // Whoever uses the store has to check for null.
    return nullptr;
#endif
}

OutsideServices OutsideServices::Local()
{
    // One file for all reporters below, so their lines end up together and the service's name in
    // each tells them apart. The adverts, settings, accounts, files and store are not given it.
    // The two accounts are of the same class and differ only by the platform's name.
    const auto file = std::make_shared<ReportFile>(Application::DataFolder() + "/reports.jsonl");
    return { .ads = std::make_unique<LocalAds>(),
        .appAnalytics = std::make_unique<LocalAppAnalytics>(file, "app"),
        .remoteSettings = std::make_unique<ServerSettings>(),
        .designAnalytics = std::make_unique<LocalDesignAnalytics>(file, "design"),
        .installAttribution = std::make_unique<LocalInstallAttribution>(file, "install"),
        .eventAttribution = std::make_unique<LocalEventAttribution>(file, "advertisers"),
        .crashReporter = std::make_unique<LocalCrashReporter>(file, "crashes"),
        .socialNetwork = std::make_unique<LocalSocialNetwork>(file, "social"),
        .gameAnalytics = std::make_unique<LocalGameAnalytics>(file, "game"),
        .google = std::make_unique<LocalPlatformAccount>("google"),
        .facebook = std::make_unique<LocalPlatformAccount>("facebook"),
        .files = std::make_unique<LocalFileStorage>(),
        .store = MakeStore() };
}

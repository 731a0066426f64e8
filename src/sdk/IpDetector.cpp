/*
 * Finds the player's country from an answer kept on the device, from a web service, or failing
 * both from the device's language. GetUserIpInformation stores the callback and starts the work;
 * LoadKept or LookUp leaves its outcome in `result`, and Update hands it over on a later frame.
 * That is why Update must run every frame for a callback to be called.
 */
#include "sdk/IpDetector.h"

#include "engine/core/JsonRecords.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/net/Http.h"
#include "framework/AppExtensions.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/MergeProjectSetting.h"

namespace {
constexpr std::string_view Tag = "IpDetector";
constexpr std::string_view AnswerKey = "UserIPData";

std::string CountryOfLanguage()
{
    using enum SystemLanguage;
    static const std::map<SystemLanguage, const char*> Countries { { Korean, "KR" }, { Russian, "RU" },
        { Indonesian, "ID" }, { ChineseTraditional, "CN" }, { ChineseSimplified, "CN" }, { Portuguese, "BR" },
        { Japanese, "JP" }, { Italian, "IT" }, { German, "DE" }, { French, "FR" }, { Turkish, "TR" },
        { Thai, "TH" }, { Polish, "PL" }, { Spanish, "ES" }, { Vietnamese, "VN" }, { Afrikaans, "ZA" },
        { English, "US" } };
    const auto found = Countries.find(Device::Language());
    return found == Countries.end() ? "" : found->second;
}

std::optional<IpDetector::IpData> Read(const std::string& text)
{
    IpDetector::IpData data;
    // Only text whose first character after blanks is "{" is parsed. A web page such as "<html>{"
    // is refused, as its text starts at 0 and the brace is at 6.
    const bool isObject = text.find_first_not_of(" \t\r\n") == text.find('{');
    return isObject && ParseRecord(text, data) ? std::optional(data) : std::nullopt;
}
}

void IpDetector::GetUserIpInformation(Callback<const IpData*> callback, std::function<bool()> holds)
{
    if (UserIpData)
        return;
    // Both callbacks are joined into one, so a single lookup answers them in the order they asked.
    // The condition of the first request stays in force.
    if (onComplete) { // somebody is waiting for the same answer
        onComplete = [first = onComplete, second = std::move(callback)](const IpData* data) {
            first(data);
            second(data);
        };
        return;
    }
    onComplete = std::move(callback);
    condition = std::move(holds);
    // LoadKept must come first, since the right side reads UserIpData, which exists only if it
    // returned true. A kept answer can thus be handed over while a new one is being fetched.
    if (!LoadKept() || QuillvanePlugin::StartPerDayLogic("CountryTag_" + UserIpData->countryCode))
        QuillvanePlugin::StartCoroutineWork([this] { return LookUp(this); });
}

bool IpDetector::LoadKept()
{
    UserIpData = Read(Preferences::GetString(AnswerKey));
    if (UserIpData)
        result = IpState::Success;
    return UserIpData.has_value();
}

Routine IpDetector::LookUp(IpDetector* detector)
{
    const std::string server = MergeProjectSetting::GetCurrent()->serviceUrl;
    // Without a server nothing is sent, and the failure reaches the callback as null through
    // Update.
    if (server.empty()) {
        detector->result = IpState::Failure;
        co_return;
    }
    const auto request = HttpRequest::Make(HttpRequest::Method::Get, server + "/json");
    request->Send();
    co_await request->Finished();
    // A finished request is not enough: Keep also has to read a record from the body, or the
    // lookup counts as failed.
    detector->result = request->GetResult() == HttpRequest::Result::Success ? detector->Keep(request->Body())
                                                                            : IpState::Failure;
}

IpDetector::IpState IpDetector::Keep(const std::string& answer)
{
    std::optional<IpData> data = Read(answer);
    if (!data) {
        PluginDebug::LogError(Tag, "The country cannot be read from: {}", answer.substr(0, 200));
        // Returns before anything is stored, so an unreadable answer leaves the earlier country in
        // place, in memory and on the device.
        return IpState::Failure;
    }
    UserIpData = std::move(data);
    Preferences::SetString(AnswerKey, answer);
    return IpState::Success;
}

void IpDetector::Update()
{
    if (result == IpState::None || !onComplete)
        return;
    const bool isKnown = result == IpState::Success;
    // Only an answer waits for the condition; a failure is reported without asking it.
    if (isKnown && condition && !condition())
        return;
    // Everything is cleared before the callback runs. If it asks again after a failure, that
    // starts a new lookup and is not answered with the old result.
    result = IpState::None;
    condition = nullptr;
    std::exchange(onComplete, nullptr)(isKnown ? &*UserIpData : nullptr);
}

std::string IpDetector::GetCountryCode() const
{
    std::string code = UserIpData ? UserIpData->countryCode : "";
    if (AppExtensions::IsNullOrWhiteSpace(code))
        return CountryOfLanguage();
    // The characters are taken as unsigned because toupper is undefined for negative values. "kr"
    // becomes "KR", like the codes in the language table.
    std::ranges::transform(
        code, code.begin(), [](unsigned char c) { return static_cast<char>(std::toupper(c)); });
    return code;
}

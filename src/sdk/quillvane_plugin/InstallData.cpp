// Which advert brought the player here. Design analytics begin when that is known.

#include "engine/core/JsonRecords.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"

namespace {
constexpr const char* Organic = "Organic"; // he came by himself

std::string Trimmed(std::string_view text)
{
    const std::size_t start = text.find_first_not_of(" \t\r\n");
    return start == text.npos ? std::string()
                              : std::string(text.substr(start, text.find_last_not_of(" \t\r\n") + 1 - start));
}

std::string Lower(std::string text)
{
    std::ranges::transform(
        text, text.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return text;
}

QuillvanePlugin::InstallData Read(const std::string& json)
{
    const Json data = Json::parse(json, nullptr, false);
    if (!data.is_object())
        PluginDebug::LogError("AF", "The install data cannot be read: {}", json);
    const auto text = [&data](const char* name) -> std::string {
        if (!data.is_object() || !data.contains(name) || data[name].is_null())
            return Organic;
        return data[name].is_string() ? data[name].get<std::string>() : data[name].dump();
    };
    return { .mediaSource = Lower(Trimmed(text("media_source"))),
        .campaign = Trimmed(text("campaign")),
        .campaignId = Trimmed(text("campaign_id")),
        .status = text("af_status") };
}

std::string SourceName(const QuillvanePlugin::InstallData& data)
{
    static constexpr std::pair<std::string_view, const char*> Names[] { { "unity", "Unity" },
        { "facebook", "Facebook" }, { "adwords", "Adwords" }, { "google", "Adwords" },
        { "ironsource", "IronSource" }, { "applovin", "Applovin" }, { "vungle", "Vungle" },
        { "mopub", "Mopub" }, { "chartboost", "Chartboost" } };
    if (Lower(data.status) == "organic")
        return Organic;
    for (const auto& [part, name] : Names)
        if (data.mediaSource.find(part) != std::string::npos)
            return name;
    return "Other";
}
}

void QuillvanePlugin::OnInstallData(const std::string& json)
{
    if (GA.Active || Trimmed(json).empty())
        return;
    const InstallData data = Read(json);
    GA.Init();
    GA.Dimension(1, SourceName(data));
    if (purchase.PurchaseCount() > 0)
        GA.Dimension(2, purchase.IsEarlyPurchaseUser() ? "EarlyPurchase" : "LatePurchase");
    GA.Active = true;
    OnLoadAFInstallData(data);
}

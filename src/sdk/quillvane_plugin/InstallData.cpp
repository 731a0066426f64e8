// Which advert brought the player here. Design analytics begin when that is known.

#include "engine/core/JsonRecords.h"
#include "engine/core/ParseJson.h"
#include "engine/core/Strings.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "shop/purchases/PurchaseManager.h"

namespace {
constexpr const char* Organic = "Organic"; // he came by himself

QuillvanePlugin::InstallData Read(const std::string& json)
{
    const Json data = ParseJson(json, false);
    if (!data.is_object())
        PluginDebug::LogError("AF", "The install data cannot be read: {}", json);
    const auto text = [&data](const char* name) -> std::string {
        if (!data.is_object() || !data.contains(name) || data[name].is_null())
            return Organic;
        return data[name].is_string() ? data[name].get<std::string>() : data[name].dump();
    };
    return { .mediaSource = Strings::ToLower(Strings::Trim(text("media_source"))),
        .campaign = std::string(Strings::Trim(text("campaign"))),
        .campaignId = std::string(Strings::Trim(text("campaign_id"))),
        .status = text("af_status") };
}

std::string SourceName(const QuillvanePlugin::InstallData& data)
{
    static constexpr std::pair<std::string_view, const char*> Names[] { { "unity", "Unity" },
        { "facebook", "Facebook" }, { "adwords", "Adwords" }, { "google", "Adwords" },
        { "ironsource", "IronSource" }, { "applovin", "Applovin" }, { "vungle", "Vungle" },
        { "mopub", "Mopub" }, { "chartboost", "Chartboost" } };
    if (Strings::ToLower(data.status) == "organic")
        return Organic;
    for (const auto& [part, name] : Names)
        if (data.mediaSource.find(part) != std::string::npos)
            return name;
    return "Other";
}
}

void QuillvanePlugin::OnInstallData(const std::string& json)
{
    if (GA.Active || Strings::IsBlank(json))
        return;
    const InstallData data = Read(json);
    GA.Init();
    GA.Dimension(1, SourceName(data));
    if (purchase.PurchaseCount() > 0)
        GA.Dimension(2, purchase.IsEarlyPurchaseUser() ? "EarlyPurchase" : "LatePurchase");
    GA.Active = true;
    OnLoadAFInstallData(data);
}

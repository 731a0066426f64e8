#include "cloud/client/CloudInitializing.h"

#include "cloud/client/CloudServerSetting.h"
#include "engine/core/Strings.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Component.h"
#include "framework/DB.h"

static constexpr std::string_view TokenKey = "kiitoken";

void CloudInitializing::Init(Component* newHost, std::string_view appId, std::string_view site)
{
    host = newHost;
    current = { .appId = std::string(appId), .serverType = CloudServerType::Quillvane, .url = GetUrl(site) };
}

std::string CloudInitializing::GetUrl(std::string_view site)
{
    const std::string key = Strings::ToLower(site);
    for (const CloudServerSetting::Server& server : CloudServerSetting::Load().servers)
        if (std::ranges::find(server.sites, key) != server.sites.end())
            return server.url;
    return {};
}

// Older builds kept it in the preferences or in the save.
void CloudInitializing::DetectToken()
{
    if (SecureStore::Get(TokenKey).empty())
        SecureStore::Set(TokenKey, Preferences::GetString(TokenKey, DB::GetString(TokenKey)));
    Preferences::Delete(TokenKey);
    DB::DeleteKey(TokenKey);
    current.token = SecureStore::Get(TokenKey);
}

void CloudInitializing::SetToken(const std::string& token)
{
    current.token = token;
    if (token.empty())
        SecureStore::Delete(TokenKey);
    else
        SecureStore::Set(TokenKey, token);
}

Routine CloudInitializing::StartRoutine(Routine request)
{
    if (host)
        request.StopWith(host.Get());
    return request;
}

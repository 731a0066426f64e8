/*
 * Keeps the head that new requests copy: server address, application and token. Init replaces all
 * of it and so empties the token, which is why DetectToken, SetToken or UseToken has to come after
 * it. StartRoutine ties each request passed to it to the host.
 */
#include "cloud/client/CloudInitializing.h"

#include "cloud/client/CloudServerSetting.h"
#include "engine/core/Contains.h"
#include "engine/core/Strings.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Component.h"
#include "framework/DB.h"

static constexpr std::string_view TokenKey = "kiitoken";

// The first server that lists the site wins. Only the site asked for is put in lower case, so the
// settings have to list theirs that way. An unknown site gets an empty Server.
static CloudServerSetting::Server ServerOf(std::string_view site)
{
    const std::string key = Strings::ToLower(site);
    for (const CloudServerSetting::Server& server : CloudServerSetting::Load().servers)
        if (Contains(server.sites, key))
            return server;
    return {};
}

void CloudInitializing::Init(Component* newHost, std::string_view appId, std::string_view site)
{
    host = newHost;
    const CloudServerSetting::Server server = ServerOf(site);
    current = {
        .appId = std::string(appId), .appKey = server.appKey, .serverType = server.type, .url = server.url
    };
}

std::string CloudInitializing::GetUrl(std::string_view site)
{
    return ServerOf(site).url;
}

// Older builds kept it in the preferences or in the save.
void CloudInitializing::DetectToken()
{
    // A token in the secure store wins, then the preferences, then the save. The old copies may be
    // deleted only after this step, as it reads them.
    if (SecureStore::Get(TokenKey).empty())
        SecureStore::Set(TokenKey, Preferences::GetString(TokenKey, DB::GetString(TokenKey)));
    Preferences::Delete(TokenKey);
    DB::DeleteKey(TokenKey);
    current.token = SecureStore::Get(TokenKey);
}

void CloudInitializing::SetToken(const std::string& token)
{
    UseToken(token);
    if (token.empty())
        SecureStore::Delete(TokenKey);
    else
        SecureStore::Set(TokenKey, token);
}

Routine CloudInitializing::StartRoutine(Routine request)
{
    // Without a host the request is returned as it came, bound to nothing.
    if (host)
        request.StopWith(host.Get());
    return request;
}

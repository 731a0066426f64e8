#include "sdk/outside/local/ServerSettings.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/core/ParseJson.h"
#include "engine/net/Http.h"
#include "shell/MergeProjectSetting.h"

static constexpr std::int64_t LargestAnswer = 1 << 20;

void ServerSettings::Fetch(Callback<bool> onEnd)
{
    Ask(values, std::move(onEnd));
}

Routine ServerSettings::Ask(std::shared_ptr<Values> values, Callback<bool> onEnd)
{
    const std::string server = MergeProjectSetting::GetCurrent()->serviceUrl;
    if (server.empty()) {
        onEnd(false);
        co_return;
    }
    const auto request = HttpRequest::Make(HttpRequest::Method::Get, server + "/settings");
    request->SetSizeLimit(LargestAnswer);
    request->Send();
    co_await request->Finished();
    const bool isRead
        = request->GetResult() == HttpRequest::Result::Success && Read(request->Body(), *values);
    if (!isRead)
        Log::Error("Remote settings cannot be had: {}", request->Error());
    onEnd(isRead);
}

// Texts are taken as they are, everything else as JSON.
bool ServerSettings::Read(const std::string& answer, Values& values)
{
    const Json json = ParseJson(answer, false);
    if (!json.is_object())
        return false;
    values.clear();
    for (const auto& [key, value] : json.items())
        values[key] = value.is_string() ? value.get<std::string>() : value.dump();
    return true;
}

std::vector<std::string> ServerSettings::Keys() const
{
    std::vector<std::string> keys;
    for (const auto& [key, value] : *values)
        keys.push_back(key);
    return keys;
}

std::string ServerSettings::Value(const std::string& key) const
{
    const auto found = values->find(key);
    return found == values->end() ? std::string() : found->second;
}

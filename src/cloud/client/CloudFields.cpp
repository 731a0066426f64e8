#include "cloud/client/CloudFields.h"

CloudFields::CloudFields(Json fromServer)
    : members(std::move(fromServer))
{
}

std::string CloudFields::TextOf(const Json& value)
{
    if (value.is_string())
        return value.get<std::string>();
    if (value.is_boolean())
        return value.get<bool>() ? "True" : "False";
    return value.is_null() ? "" : value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

const Json& CloudFields::operator[](std::string_view name) const
{
    static const Json Nothing = "";
    const auto found = members.find(name);
    return found == members.end() ? Nothing : *found;
}

void CloudFields::Set(std::string_view name, Json value)
{
    const std::string key { name };
    if (!changed.contains(key))
        changed[key] = Has(name) ? std::optional(TextOf(members[key])) : std::nullopt;
    members[key] = std::move(value);
}

void CloudFields::Keep(const std::set<std::string_view>& names)
{
    Json kept = Json::object();
    for (const auto& [name, value] : members.items())
        if (names.contains(name))
            kept[name] = value;
    members = std::move(kept);
    std::erase_if(changed, [&](const auto& entry) { return !names.contains(entry.first); });
}

Json CloudFields::Changes() const
{
    Json changes = Json::object();
    for (const auto& [name, value] : members.items())
        if (const auto found = changed.find(name); found != changed.end() && found->second != TextOf(value))
            changes[name] = value;
    return changes;
}

void CloudFields::Take(const std::string& name, const Json& value)
{
    members[name] = value;
    changed.erase(name);
}

void CloudFields::Take(const Json& fromServer)
{
    for (const auto& [name, value] : fromServer.items())
        Take(name, value);
}

void CloudFields::OnSaved(const Json& sent)
{
    OnSaved(sent, sent);
}

// What has been changed here since it was sent stays as it is.
void CloudFields::OnSaved(const Json& sent, const Json& answer)
{
    for (const auto& [name, value] : sent.items())
        changed[name] = std::nullopt;
    for (const auto& [name, value] : answer.items()) {
        const auto was = sent.find(name);
        const bool isNewer = changed.contains(name) && (was == sent.end() || *was != (*this)[name]);
        if (isNewer)
            changed[name] = TextOf(value);
        else
            Take(name, value);
    }
}

/*
 * Holds a record's members and, for those changed here, the text that the server has, so that a
 * save can send the difference alone. Set notes the server's text, Changes compares against it,
 * and OnSaved and Take settle the notes when an answer comes. Reading is lenient: a member that
 * doesn't fit the wanted type leaves the caller's default.
 */
#include "cloud/client/CloudFields.h"

#include "engine/core/Strings.h"
#include "framework/AppExtensions.h"

#include <cmath>

// Nothing for what is no whole number, nor can be rounded to one that fits.
static std::optional<std::int64_t> ReadNumber(const Json& value)
{
    if (value.is_boolean())
        return value.get<bool>();
    if (value.is_number()) {
        std::int64_t number = 0;
        try {
            // Fractions are rounded first, so 2.5 reads as 2 and 3.5 as 4.
            ReadJson(value.is_number_float() ? Json(std::nearbyint(value.get<double>())) : value, number);
            return number; // halves went to the even one
        } catch (const std::out_of_range&) {
            return std::nullopt;
        }
    }
    return value.is_string() ? Strings::ToNumber<std::int64_t>(value.get_ref<const std::string&>())
                             : std::nullopt;
}

CloudFields::CloudFields(Json fromServer)
    : members(std::move(fromServer))
{
}

// Changes compares these texts, so the boolean true equals the text "True" but not "true", and
// null equals an empty text.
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
    // Static, because a reference to it is returned. Only Has tells a missing member from one that
    // holds an empty text.
    static const Json Nothing = "";
    const auto found = members.find(name);
    return found == members.end() ? Nothing : *found;
}

void CloudFields::Read(std::string_view name, std::int64_t& value) const
{
    value = ReadNumber((*this)[name]).value_or(value);
}

void CloudFields::Read(std::string_view name, int& value) const
{
    // Goes through 64 bits so that 3000000000 is seen not to fit and leaves the value alone,
    // instead of being cut off.
    std::int64_t number = value;
    Read(name, number);
    if (std::in_range<int>(number))
        value = static_cast<int>(number);
}

void CloudFields::Read(std::string_view name, bool& value) const
{
    const Json& found = (*this)[name];
    // Lower case covers real booleans too, which TextOf writes as "True" and "False". The text "1"
    // is neither a number nor one of the two words, so it changes nothing.
    const std::string text = Strings::ToLower(TextOf(found));
    if (found.is_number())
        value = found != 0;
    else if (text == "true" || text == "false")
        value = text == "true";
}

void CloudFields::Read(std::string_view name, std::string& value) const
{
    const Json& found = (*this)[name];
    // Without Has, the empty text that stands for a missing member would overwrite the default.
    if (Has(name) && !found.is_null() && !found.is_structured())
        value = TextOf(found);
}

Ticks CloudFields::GetTime(std::string_view name) const
{
    const std::string text = Get<std::string>(name);
    return text.empty() ? 0 : AppExtensions::ToDate(text);
}

void CloudFields::Set(std::string_view name, Json value)
{
    const std::string key { name };
    // Only the first change notes the server's text. If it has 3 and the game sets 5 and then 3
    // again, the note still says "3" and Changes finds nothing to send.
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
    // The notes go with their members. The server isn't told of the removal, since Changes walks
    // only the members that are left.
    std::erase_if(changed, [&](const auto& entry) { return !names.contains(entry.first); });
}

Json CloudFields::Changes() const
{
    Json changes = Json::object();
    // A note without a text differs from every value, so such a member is sent whatever it holds.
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
    // From here the server's text counts as unknown. The answer settles the members that it names;
    // the others keep the empty note and are sent again.
    for (const auto& [name, value] : sent.items())
        changed[name] = std::nullopt;
    for (const auto& [name, value] : answer.items()) {
        const auto was = sent.find(name);
        // Say count was sent as 5 and set to 6 before the answer 5 came: 5 differs from 6, so 6
        // stays, "5" is noted as the server's, and the next save sends 6. A noted member that
        // wasn't sent is kept in the same way.
        const bool isNewer = changed.contains(name) && (was == sent.end() || *was != (*this)[name]);
        if (isNewer)
            changed[name] = TextOf(value);
        else
            Take(name, value);
    }
}

/*
 * Keeps an account's fields, credentials and token, and turns its operations into requests. They
 * all go through Send, which evens out the two forms of server and keeps the account alive until
 * the answer. A login takes two steps: the first answer gives id, token and time, then Refresh
 * reads the record. Local edits gather in the fields until Update sends the changed ones.
 */
#include "cloud/client/CloudUser.h"

#include "cloud/client/CloudFileBucket.h"
#include "cloud/client/CloudInitializing.h"
#include "cloud/client/CloudRequest.h"
#include "framework/AppExtensions.h"

#include <curl/curl.h>

namespace {
using Method = HttpRequest::Method;

// What an account has besides what the game adds.
const std::set<std::string_view> BuiltIn { "_id", "userID", "numid", "emailAddress", "loginName",
    "DisplayName" };
constexpr const char* MailDomain = "@players.merge-home.example"; // for numbers in the older form
const std::set<std::string_view> Origin { "JoinVersion", "JoinConfigVersion", "ChannelName" };
}

CloudUser::CloudUser()
    : head(CloudInitializing::Current())
{
}

void CloudUser::SetCredentials(Credentials secret)
{
    credentials = std::move(secret);
    // Also kept as a field, because Account, Register and WhoPath take it from there.
    fields.Set("loginName", credentials.account);
}

// --- Fields ---

// "User0" is a name that the server once gave to everybody.
std::string CloudUser::DisplayName() const
{
    const std::string name = CloudFields::TextOf(fields["DisplayName"]);
    return name == "User0" ? "User" : name;
}

std::int64_t CloudUser::NumberId() const
{
    // The older form keeps the number as the front part of a mail address: 1234 is stored as
    // "1234" plus MailDomain, and the text before the '@' is read back as 1234.
    if (HasOlderForm()) {
        const std::string mail = CloudFields::TextOf(fields["emailAddress"]);
        return mail.empty() ? 0 : AppExtensions::ToInt64(mail.substr(0, mail.find('@')));
    }
    return Get<std::int64_t>("numid");
}

void CloudUser::SetNumberId(std::int64_t number)
{
    if (HasOlderForm())
        Set("emailAddress", std::to_string(number) + MailDomain);
    else
        Set("numid", number);
}

Ticks CloudUser::LoginTime() const
{
    return fields.Has("LoginTime") ? AppExtensions::ToDate(CloudFields::TextOf(fields["LoginTime"])) : 0;
}

void CloudUser::SetLoginTime(Ticks time)
{
    Set("LoginTime", AppExtensions::DateText(time));
}

void CloudUser::ClearCustomerData(bool clearFull)
{
    // Whatever is not in this set is dropped. A login passes false, so the origin survives it.
    std::set<std::string_view> kept = BuiltIn;
    if (!clearFull)
        kept.insert(Origin.begin(), Origin.end());
    fields.Keep(kept);
}

// --- Requests ---

void CloudUser::Send(Method method, std::string_view path, CloudRequestKind kind, const Json& body,
    CloudRequest::Reader read, CloudCallback onEnd)
{
    const std::string url = fmt::format("{}/api/{}", head.url, path);
    const auto request = CloudRequest::Make(method, url, kind, head, body.is_null() ? "" : body.dump());
    // The older form tells the time only in the Date header. Writing it into the answer as "_time"
    // lets TakeServerTime treat both forms alike.
    if (HasOlderForm() && read)
        read = [request, read](Json& answer) {
            answer["_time"] = AppExtensions::DateText(GMT2Local(request->ResponseHeader("Date")));
            read(answer);
        };
    // The captured pointer keeps the account until the routine ends, which is why the callbacks of
    // the other methods can capture a bare this. An account that no shared_ptr owns makes
    // shared_from_this throw.
    CloudInitializing::StartRoutine(CloudRequest::Run(request, std::move(read),
        [self = shared_from_this(), onEnd](const CloudRequestState& state) { onEnd(state); }));
}

std::string CloudUser::UsersPath(std::string_view end) const
{
    return fmt::format("apps/{}/users{}", head.appId, end);
}

void CloudUser::Register(CloudCallback onEnd)
{
    // Every field goes along, loginName too, so SetCredentials has to come first.
    Json body = fields.All();
    body["password"] = credentials.password;
    if (!credentials.platform.empty())
        body["platform"] = credentials.platform;
    Send(Method::Post, UsersPath(), CloudRequestKind::Register, body, nullptr, std::move(onEnd));
}

void CloudUser::Login(CloudCallback onEnd)
{
    Json body { { "username", credentials.account }, { "password", credentials.password } };
    if (!credentials.platform.empty())
        body["platform"] = credentials.platform;
    Send(
        Method::Post, "oauth2/token", CloudRequestKind::Login, body,
        [this](const Json& answer) { TakeLogin(answer); },
        [this, onEnd](const CloudRequestState& state) {
            // The caller hears of the login only once: after a good first step it gets the outcome
            // of Refresh, otherwise that of the first step.
            if (state.IsSuccess())
                Refresh(onEnd);
            else
                onEnd(state);
        });
}

void CloudUser::TakeLogin(const Json& answer)
{
    // The fields of an earlier login go first. Then the id must be set and the token stored, since
    // the Refresh that follows builds its path and its headers from them. A missing member throws,
    // which makes the login fail.
    ClearCustomerData(false);
    fields.Take({ { IdKey(), answer.at("id") } });
    TakeServerTime(answer);
    head.token = answer.at("access_token");
}

void CloudUser::BecomeCurrent() const
{
    CloudInitializing::UseToken(head.token);
    CloudFileBucket::LoadFileServerInfo();
}

Ticks CloudUser::GMT2Local(const std::string& date)
{
    const std::int64_t seconds = curl_getdate(date.c_str(), nullptr);
    // curl_getdate counts seconds from 1970 and gives -1 for what it can't read, hence the ticks
    // of 1970 are added to its result.
    return seconds < 0 ? Clock::UtcNow() : DateTime { .year = 1970 }.ToTicks() + seconds * TicksPerSecond;
}

void CloudUser::TakeServerTime(const Json& answer)
{
    // Reset first, so an answer without a time, or with an unreadable one, leaves the device's
    // clock in force.
    serverTimeSpan = 0;
    if (!answer.contains("_time"))
        return;
    const Ticks time = AppExtensions::ToDate(answer["_time"].get<std::string>());
    if (time == 0)
        throw std::runtime_error("the server's time can't be read");
    // With the server at 12:00:10 and the device at 12:00:00 this is 10 seconds, which ServerTime
    // adds to the device's clock again.
    serverTimeSpan = time - Clock::UtcNow();
}

void CloudUser::TakeRecord(Json answer)
{
    // The time belongs to the answer and not to the record, so it must not become a field.
    answer.erase("_time");
    fields.Take(answer);
}

void CloudUser::LoginWithToken(CloudCallback onEnd)
{
    Send(
        Method::Get, UsersPath("/me"), CloudRequestKind::LoginWithToken, nullptr,
        [this](const Json& answer) {
            TakeServerTime(answer);
            TakeRecord(answer);
        },
        std::move(onEnd));
}

std::string CloudUser::WhoPath() const
{
    // The id comes first, then the number, and the login name only when both are missing. So an
    // account of which just the number is set can be looked up.
    if (!UserId().empty())
        return UsersPath("/" + UserId());
    if (NumberId() > 0)
        return UsersPath("/EMAIL:" + CloudFields::TextOf(fields[HasOlderForm() ? "emailAddress" : "numid"]));
    return UsersPath("/LOGIN_NAME:" + Account());
}

void CloudUser::Refresh(CloudCallback onEnd)
{
    Send(
        Method::Get, WhoPath(), CloudRequestKind::RefreshUser, nullptr,
        [this](const Json& answer) { TakeRecord(answer); }, std::move(onEnd));
}

void CloudUser::Update(CloudCallback onEnd)
{
    if (UserId().empty())
        throw std::logic_error("User not login!");
    // The id and LoginTime are never sent from here. If nothing else has changed, the callback
    // gets a success at once, without a request.
    Json changes = fields.Changes();
    changes.erase(IdKey());
    changes.erase("LoginTime");
    if (changes.empty())
        return onEnd(CloudRequestState());
    Send(Method::Post, UsersPath("/" + UserId()), CloudRequestKind::UpdateUser, changes, nullptr,
        [this, changes, onEnd](const CloudRequestState& state) {
            // The copy that was sent is reported as saved, because the fields may be set again
            // while the request is under way.
            if (state.IsSuccess())
                fields.OnSaved(changes);
            onEnd(state);
            // Listeners hear of each field after the caller's callback has run.
            if (state.IsSuccess())
                for (const auto& [name, value] : changes.items())
                    OnFieldsChange(name);
        });
}

void CloudUser::Delete(Action onSuccess)
{
    // The path names no id: the token in the head decides whose account goes. After a failure
    // onSuccess is not called.
    Send(Method::Delete, UsersPath("/me"), CloudRequestKind::Delete, nullptr, nullptr,
        [onSuccess](const CloudRequestState& state) {
            if (state.IsSuccess())
                onSuccess();
        });
}

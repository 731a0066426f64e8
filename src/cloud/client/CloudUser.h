#pragma once

#include "cloud/client/CloudFields.h"
#include "cloud/client/CloudRequest.h"
#include "engine/core/Clock.h"

// An account in the cloud. It is made by std::make_shared: a request keeps it until its end.
class CloudUser : public std::enable_shared_from_this<CloudUser> {
public:
    CloudUser();
    virtual ~CloudUser() = default;

    // What it logs in with. A platform, such as "google", vouches for its players: the password is then the
    // proof that it gave.
    struct Credentials {
        std::string account, password, platform;
    };
    void SetCredentials(Credentials secret);

    std::string UserId() const { return CloudFields::TextOf(fields[IdKey()]); } // "" before a login
    std::string Account() const { return CloudFields::TextOf(fields["loginName"]); }
    std::string DisplayName() const;
    void SetDisplayName(std::string_view name) { Set("DisplayName", name); }
    std::int64_t NumberId() const; // a short one, to be read out; 0 before a login
    void SetNumberId(std::int64_t number); // of somebody who is to be found
    Ticks LoginTime() const;
    void SetLoginTime(Ticks time);

    // The server's clock, as of the last login. Without one it is this device's.
    Ticks ServerTimeSpan() const { return serverTimeSpan; }
    Ticks ServerTime() const { return Clock::UtcNow() + serverTimeSpan; } // UTC

    bool Has(std::string_view name) const { return fields.Has(name); }
    const Json& operator[](std::string_view name) const { return fields[name]; }
    // The default when it is missing or something else.
    template <class T> T Get(std::string_view name, T defaultValue = {}) const
    {
        return fields.Get(name, std::move(defaultValue));
    }
    void Set(std::string_view name, Json value) { fields.Set(name, std::move(value)); }
    // Forgets what the game has added; with `clearFull` also where the player came from.
    void ClearCustomerData(bool clearFull);

    Event<const std::string&> OnFieldsChange; // a field has got to the server

    // The status 409 means that the account exists.
    void Register(CloudCallback onEnd);
    void Login(CloudCallback onEnd);
    void LoginWithToken(CloudCallback onEnd); // with the stored one
    // After a login: from now on everything is asked in his name, also after a restart.
    void BecomeCurrent() const;

    // Reads it anew. Of another player's, of whom only the number is known, it gets what strangers may know.
    void Refresh(CloudCallback onEnd);
    void Update(CloudCallback onEnd); // sends what has changed; throws without a login
    void Delete(Action onSuccess);

    static Ticks GMT2Local(const std::string& date); // from a header, in UTC; the present time for nonsense

private:
    // The older form has other names for some members, and tells the time in a header.
    bool HasOlderForm() const { return head.serverType == CloudServerType::Kii; }
    const char* IdKey() const { return HasOlderForm() ? "userID" : "_id"; }

    void Send(HttpRequest::Method method, std::string_view path, CloudRequestKind kind, const Json& body,
        CloudRequest::Reader read, CloudCallback onEnd);
    std::string UsersPath(std::string_view end = {}) const;
    std::string WhoPath() const;
    void TakeLogin(const Json& answer);
    void TakeServerTime(const Json& answer);
    void TakeRecord(Json answer);

    HeadParameters head;
    CloudFields fields;
    Credentials credentials;
    Ticks serverTimeSpan = 0;
};

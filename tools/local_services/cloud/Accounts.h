#pragma once

#include "local_services/cloud/Platforms.h"

// The players' accounts. A login name belongs to whoever has its password, or to the player of a platform;
// the same name may exist as both.
class Accounts {
public:
    explicit Accounts(Database& in);

    Json Register(const Json& account); // refused with 409 when it exists
    Json Login(const Json& credentials);

    // The account that a token was given to. Refused with 401 for a false one.
    std::string WhoIs(const std::string& token) const;
    std::string NameOf(const std::string& id) const; // its login name
    // The name under which letters reach it; "" when the name is that of a platform's player, who gets them.
    std::string LetterNameOf(const std::string& id) const;

    Json Read(const std::string& id, const std::string& asker) const; // strangers see a little of it
    std::string WithNumber(const std::string& number) const; // its id; refused with 404 when there is none
    void Change(const std::string& id, const Json& changes);
    void Delete(const std::string& id);

    Platforms platforms;

private:
    Database& database;
};

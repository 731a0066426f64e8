/*
 * Declares a platform account whose sign-in runs through private routines, from the window's
 * answer to the server's.
 */
#pragma once

#include "engine/core/Json.h"
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include "sdk/outside/PlatformAccount.h"

// A platform that tools/local_services plays. It believes everybody his name.
class LocalPlatformAccount final : public PlatformAccount, public Object {
public:
    using OnEnd = Callback<Outcome, const Player&>;

    explicit LocalPlatformAccount(std::string platformName)
        : platform(std::move(platformName))
    {
    }

    void SignIn(OnEnd onEnd) override;
    void SignOut() override;
    void FindFriends(Callback<const std::vector<Friend>&> onFound) override;

private:
    // The platform's name keeps the accounts apart: "google" gives "LocalPlayer_google".
    std::string PlayerKey() const { return "LocalPlayer_" + platform; }
    static Routine AskPlayer(Callback<const std::string&> onAnswer);
    void OnAnswer(const std::string& answer, const OnEnd& onEnd);
    static Routine Ask(std::string path, Json question, Callback<const Json&> onEnd);
    static Routine Fetch(LocalPlatformAccount* self, std::string name, float delay, OnEnd onEnd);
    static std::string PictureUrl(const Json& player);

    std::string platform;
    // Empty before the first successful Fetch and after SignOut. It is not put into the
    // preferences, so each run of the program has to fetch it anew.
    std::string proof; // of who has signed in
};

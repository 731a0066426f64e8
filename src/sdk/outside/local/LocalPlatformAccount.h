#pragma once

#include "engine/core/Routine.h"
#include "sdk/outside/PlatformAccount.h"

// A platform that tools/local_services plays. It believes everybody his name.
class LocalPlatformAccount final : public PlatformAccount {
public:
    using OnEnd = Callback<Outcome, const Player&>;

    explicit LocalPlatformAccount(std::string platformName)
        : platform(std::move(platformName))
    {
    }

    void SignIn(OnEnd onEnd) override;
    void SignOut() override;

private:
    std::string PlayerKey() const { return "LocalPlayer_" + platform; }
    static Routine AskPlayer(Callback<const std::string&> onAnswer);
    void OnAnswer(const std::string& answer, const OnEnd& onEnd) const;
    static Routine Fetch(std::string platform, std::string name, float delay, OnEnd onEnd);

    std::string platform;
};

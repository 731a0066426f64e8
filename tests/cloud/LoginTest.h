#pragma once

#include "cloud/CloudStore.h"
#include "cloud/CloudSyncManager.h"
#include "cloud/SocialLoginManager.h"
#include "sdk/outside/OutsideServices.h"
#include "support/CloudTest.h"

// A platform that answers when the test wants it to.
class TestPlatform final : public PlatformAccount {
public:
    void SignIn(Callback<Outcome, const Player&> onEnd) override { answer = std::move(onEnd); }
    void SignOut() override { }

    static inline Callback<Outcome, const Player&> answer; // to the last question; empty when there was none
};

// A device with a player who logs in.
class LoginTest : public CloudTest {
protected:
    LoginTest()
    {
        TestPlatform::answer = nullptr;
        OutsideServices::Make = [] {
            OutsideServices services = OutsideServices::Local();
            services.google = std::make_unique<TestPlatform>();
            services.facebook = std::make_unique<TestPlatform>();
            return services;
        };
        OutsideServices::Forget();
        Restart();
    }
    ~LoginTest() override
    {
        OutsideServices::Make = OutsideServices::Local;
        OutsideServices::Forget();
    }

    // The program starts anew, on the same device.
    void Restart()
    {
        social.reset();
        login.reset();
        login.emplace();
        social.emplace();
        states.clear();
        login->OnLoginStateChange.Add([this](CloudLoginState state) { states.push_back(state); });
    }
    void AutoLogin()
    {
        login->AutoLogin();
        Wait();
    }
    void LoseServer() { CloudInitializing::SetUrl("http://127.0.0.1:1"); }
    void FindServer() { CloudInitializing::SetUrl(server.Url()); }

    PlatformAccount::Player SignedIn(const std::string& name, const std::string& platform = "google") const
    {
        httplib::Client client(server.Url());
        const auto response = client.Post(
            "/platforms/" + platform + "/sign-in", Json { { "player", name } }.dump(), "application/json");
        const Json player = Json::parse(response->body);
        return { platform, player["id"], player["name"], player["proof"],
            server.Url() + player["picture"].get<std::string>() };
    }

    CloudStore store;
    CloudSyncManager fields;
    std::optional<CloudLoginManager> login;
    std::optional<SocialLoginManager> social;
    std::vector<CloudLoginState> states;
};

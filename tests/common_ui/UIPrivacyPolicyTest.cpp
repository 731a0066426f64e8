/*
 * Replaces the advert service with a test double, accepts the privacy window and checks that the
 * consent reaches the service, also after a restart. The replacement has to be installed before
 * the game starts and stay until it has stopped.
 */
#include "common_ui/consent/UIPrivacyPolicy.h"

#include "sdk/TestAds.h"
#include "sdk/outside/OutsideServices.h"
#include "shell/GameTest.h"
#include "ui/StateUI.h"

namespace {

class UIPrivacyPolicyTest : public GameTest {
protected:
    UIPrivacyPolicyTest()
    {
        OutsideServices::Forget(); // of a game before
        OutsideServices::Make = [] {
            OutsideServices services = OutsideServices::Local();
            services.ads = std::make_unique<TestAds>();
            return services;
        };
    }
    ~UIPrivacyPolicyTest() override
    {
        // The game stops first, while the factory that it was started with is still in place.
        Stop();
        OutsideServices::Make = OutsideServices::Local;
    }

    void Open(bool isGdpr)
    {
        auto& window = CurrentUI().Get<UIPrivacyPolicy>();
        window.SetPrivacyPolicy(isGdpr, "", "");
        CurrentUI().Pop(window);
        Play(1);
    }
    // The cast holds only because Make above puts a TestAds into the services.
    static bool HasConsent() { return static_cast<TestAds&>(*OutsideServices::Current().ads).hasConsent; }
};

TEST_F(UIPrivacyPolicyTest, TheAdvertServiceHearsOfTheConsentAtEachStart)
{
    Start();
    EnterHome();
    Open(true);
    EXPECT_FALSE(HasConsent());
    Click("ButtonAccept");
    Play(1);
    EXPECT_FALSE(IsShown("UIPrivacyPolicy"));
    EXPECT_TRUE(HasConsent());
    // Nothing is accepted after this restart, so the consent must come from what the first run
    // kept.
    Stop();
    Start();
    EXPECT_TRUE(HasConsent());
}
}

#include "cloud/social/GoogleLoginAdapter.h"

#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"

GoogleLoginAdapter::GoogleLoginAdapter()
    : SocialLoginAdapter(*OutsideServices::Current().google, "KeyGoogleUserId")
{
}

void GoogleLoginAdapter::Report(Outcome outcome) const
{
    QuillvanePlugin::GA.LogEvent(
        outcome == Outcome::Success ? "SocialLogin:GPLoginSuccess" : "SocialLogin:GPLoginFailed");
}

#include "cloud/social/FBLoginAdapter.h"

#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"

FBLoginAdapter::FBLoginAdapter()
    : SocialLoginAdapter(*OutsideServices::Current().facebook, "FBID")
{
}

void FBLoginAdapter::CancelAuthorize()
{
    SocialLoginAdapter::CancelAuthorize();
    account.SignOut();
}

void FBLoginAdapter::Report(Outcome outcome) const
{
    constexpr const char* Events[] { "Authorized", "SDKAuthorizedCancel", "SDKAuthorizedError" };
    QuillvanePlugin::GA.LogEvent(std::string("SocialLogin:") + Events[static_cast<int>(outcome)]);
}

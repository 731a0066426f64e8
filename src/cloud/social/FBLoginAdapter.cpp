#include "cloud/social/FBLoginAdapter.h"

#include "cloud/CloudLoginManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"

FBLoginAdapter::FBLoginAdapter()
    : SocialLoginAdapter(*OutsideServices::Current().facebook, "FBID")
{
}

void FBLoginAdapter::Authorize(OnEnd onEnd)
{
    SocialLoginAdapter::Authorize([onEnd](Outcome outcome, Player player) {
        if (player.name.empty()) // not everybody shows it
            player.name = "Anon FB Player";
        onEnd(outcome, player);
    });
}

void FBLoginAdapter::CancelAuthorize()
{
    SocialLoginAdapter::CancelAuthorize();
    account.SignOut();
}

void FBLoginAdapter::RequestFriendsInsideGame(Callback<const std::vector<SocialDatas::SocialUser>&> onFound)
{
    OutsideServices::Current().facebook->FindFriends([onFound](const auto& friends) {
        SocialDatas::FriendsInsideGameList = friends;
        for (const auto& each : friends)
            if (!each.imgUrl.empty())
                CloudLoginManager::Instance()->DownLoadHead(each.imgUrl, {});
        onFound(friends);
    });
}

void FBLoginAdapter::Report(Outcome outcome) const
{
    const auto report = [](const char* name) { QuillvanePlugin::GA.LogEvent(name); };
    switch (outcome) {
    case Outcome::Success:
        report("SocialLogin:SDKAuthorized");
        return report("SocialLogin:Authorized");
    case Outcome::Cancelled:
        return report("SocialLogin:SDKAuthorizedCancel");
    case Outcome::Failed:
        return report("SocialLogin:SDKAuthorizedError");
    }
}

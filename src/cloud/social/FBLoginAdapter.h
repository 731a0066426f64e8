#pragma once

#include "cloud/social/SocialDatas.h"
#include "cloud/social/SocialLoginAdapter.h"

// Facebook, for players who have signed in with it in the past.
class FBLoginAdapter final : public SocialLoginAdapter {
public:
    FBLoginAdapter();
    void Authorize(OnEnd onEnd) override;
    void CancelAuthorize() override;

    // His friends who play, too; their pictures are on their way.
    static void RequestFriendsInsideGame(Callback<const std::vector<SocialDatas::SocialUser>&> onFound);

private:
    void Report(Outcome outcome) const override;
};

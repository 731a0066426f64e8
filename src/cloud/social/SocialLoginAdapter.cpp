#include "cloud/social/SocialLoginAdapter.h"

#include "cloud/social/FBLoginAdapter.h"
#include "cloud/social/GoogleLoginAdapter.h"
#include "engine/files/Preferences.h"
#include "shell/Timer.h"

static constexpr float TimeLimit = 60; // seconds, in which the player has to choose

std::shared_ptr<SocialLoginAdapter> SocialLoginAdapter::Make(SocialPlatform platform)
{
    if (platform == SocialPlatform::Google)
        return std::make_shared<GoogleLoginAdapter>();
    if (platform == SocialPlatform::Facebook)
        return std::make_shared<FBLoginAdapter>();
    return nullptr;
}

void SocialLoginAdapter::Authorize(OnEnd onEnd)
{
    const auto end = [self = shared_from_this(), onEnd, isOver = std::make_shared<bool>()](
                         Outcome outcome, const Player& player) {
        if (std::exchange(*isOver, true))
            return;
        const bool isSomebody = !player.id.empty() && !player.proof.empty();
        if (outcome == Outcome::Success && !isSomebody)
            outcome = Outcome::Failed;
        self->Report(outcome);
        onEnd(outcome, player);
    };
    Timer::AddDelayFunc(TimeLimit, [end] { end(Outcome::Failed, {}); });
    account.SignIn(end);
}

void SocialLoginAdapter::CancelAuthorize()
{
    Preferences::Delete(playerKey);
}

void SocialLoginAdapter::SaveAuthorizeState(const std::string& id) const
{
    Preferences::SetString(playerKey, id);
}

std::string SocialLoginAdapter::PlayerId() const
{
    return Preferences::GetString(playerKey);
}

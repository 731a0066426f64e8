#include "sdk/outside/local/LocalPlatformAccount.h"

void LocalPlatformAccount::SignIn(Callback<Outcome, const Player&> onEnd)
{
    onEnd(Outcome::Cancelled, {});
}

void LocalPlatformAccount::SignOut() { }

bool LocalPlatformAccount::IsSignedIn() const
{
    return false;
}

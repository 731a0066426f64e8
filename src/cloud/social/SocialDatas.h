#pragma once

#include "sdk/outside/PlatformAccount.h"

// Whom the player knows at his platform, as far as it tells.
struct SocialDatas {
    using SocialUser = PlatformAccount::Friend;

    static inline std::vector<SocialUser> FriendsInsideGameList; // who play, too
};

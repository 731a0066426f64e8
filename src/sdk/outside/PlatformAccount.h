#pragma once

#include "engine/core/Action.h"

#include <string>
#include <vector>

// The player's account at a platform, such as Google Play Games or Facebook.
class PlatformAccount {
public:
    struct Player {
        std::string platform; // as the game's server calls it: "google"
        std::string id, name;
        std::string proof; // shows the game's server that it is he; a secret, never stored or logged
        std::string headUrl; // his picture, "" for none; what is behind a "?" is a secret, too
    };
    struct Friend {
        std::string id, name;
        std::string imgUrl; // his picture, "" for none
    };
    enum class Outcome { Success, Cancelled, Failed };

    virtual ~PlatformAccount() = default;
    // Asks the player, unless he is signed in. That may take long, and there may never be an answer.
    virtual void SignIn(Callback<Outcome, const Player&> onEnd) = 0;
    virtual void SignOut() = 0;
    // Of the player who is signed in, those who play this game, too. Not every platform tells.
    virtual void FindFriends(Callback<const std::vector<Friend>&> onFound) { onFound({}); }
};

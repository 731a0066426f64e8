#pragma once

#include "engine/core/Json.h"
#include "framework/SingleInstance.h"

#include <vector>

// The life of item chains by the newer rule: each opens, is upgraded, stays active and retires by itself.
class NewChainManager : public SingleInstance<NewChainManager> {
public:
    enum class UserChainState : int {
        None,
        Upgrade,
        Active,
        Disuse, // retiring
        Disused
    };

    struct UserChain {
        int groupId = 0; // the producer's
        UserChainState state = UserChainState::None;
        int startLevel = 0; // player level at which it started

        JSON_FIELDS(UserChain, groupId, state, startLevel)
    };
    struct UserData {
        std::vector<UserChain> userChains;

        JSON_FIELDS(UserData, userChains)
    };

    NewChainManager()
        : SingleInstance(KeepFirst {})
    {
    }

    UserData userData;

    void OnContainerLevelUp(int group) { }
    void OnLevelUp(bool isFix) { }
    void OnUpdate() { } // every frame
    std::vector<int> GetCurrentChains() const { return {}; } // producer groups in play
    float GetDifficultScore(int group) const { return 1; }
};

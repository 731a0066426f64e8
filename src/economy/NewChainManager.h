#pragma once

#include "economy/ItemChains.h"
#include "framework/SingleInstance.h"

// The life of item chains by the newer rule: the player's level opens each chain, makes it active and lets it
// retire, which ends when nothing is ordered of it any more and its producer has reached the top.
class NewChainManager final : public SingleInstance<NewChainManager>, public ItemChains {
public:
    static constexpr const char* TAG = "NewChainManager";
    static constexpr const char* DATA_STRING = "NewUserChainData";

    enum class UserChainState : int {
        None, // not open yet
        Upgrade, // the level rewards bring its producers
        Active,
        Disuse, // retiring
        Disused
    };

    struct UserChain {
        int groupId = 0; // the producer's
        UserChainState state = UserChainState::None;
        float difficulty = 1;
        int curTaskIndex = 0; // of its next later order
        int startLevel = 0; // player level at which the record was made

        bool IsCurrent() const;

        JSON_FIELDS(UserChain, groupId, state, difficulty, curTaskIndex, startLevel)
    };
    struct UserChainData {
        std::vector<UserChain> userChains;

        JSON_FIELDS(UserChainData, userChains)
    };

    NewChainManager();

    UserChainData userData;

    void LoadData() override;
    // Moves each chain on to where the player's level puts it: the stored level on a load, else the next one.
    void OnLevelUp(bool onInit);
    // A producer has reached a new level: the chain becomes easier.
    void OnContainerLevelUp(int group);
    void OnEndDisuseChain();

    // Without any, the chains that are not open yet: orders need something to ask for.
    std::vector<int> GetCurrentChains() const override;
    int GetLastestGroup() const override;
    const MergeTask::TaskItem* GetLaterTaskItem() override;
    bool IsDisusedItem(int group) const override;
    // Of the producer's group; 1 for others.
    float GetDifficultScore(int group) const override;

private:
    void WriteData() const override;
    void FixedNewChain();
    UserChain& RecordOf(int group);
    const UserChain* Find(int group) const;
    UserChain* Find(int group);
    void Enter(UserChain& chain, UserChainState state);
    void TryDisuse();
    static bool CanRetire(const UserChain& chain);
};

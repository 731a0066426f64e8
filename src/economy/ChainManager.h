#pragma once

#include "economy/ItemChains.h"
#include "framework/SingleInstance.h"

// The life of item chains by the older rule: the player has a handful of chains. One at a time retires, which
// ends when its producer reaches the top, and hands over to the next. The board asks some things here by
// either rule.
class ChainManager final : public SingleInstance<ChainManager>, public ItemChains {
public:
    static constexpr const char* TAG = "ChainManager";
    static constexpr const char* DATA_STRING = "UserChainData";

    // How a chain retires.
    enum class DisuseState : int {
        None, // none does
        Normal,
        Fast, // it should have been over already
        Immediately // its producer was at the top before
    };

    struct UserChainData {
        std::vector<int> chains { 0, 3, 6, 9, 15, 17 }; // producer groups in play, the newest last
        int curTaskIndex = 0; // of the newest chain's next later order
        int disusingContainerGroup = 0; // the chain that is retiring
        int finishDisuseLevel = 0; // player level by which it should be over
        DisuseState disuseState = DisuseState::None;
        std::vector<int> disusedContainer; // retired ones

        JSON_FIELDS(UserChainData, chains, curTaskIndex, disusingContainerGroup, finishDisuseLevel,
            disuseState, disusedContainer)
    };

    ChainManager();

    UserChainData userData;

    void LoadData() override;
    void OnLevelUp();
    // Lets the next chain retire when its time has come. At a level-up the next level counts.
    void CheckDisuse(bool levelUp);
    // A producer reached a level: true when that ends its chain's retirement. The next chain takes its place,
    // and the player gets its first producer.
    bool EndDisuseChain(int group, int level);
    void OnEndDisuseChain(); // shows it

    DisuseState GetCurrentState() const { return userData.disuseState; }
    int GetCurrentDisuseGroup() const { return userData.disusingContainerGroup; }
    int GetFinishLevel() const { return userData.finishDisuseLevel; }
    int GetNeedCount(int group) const; // items of level 0 for one of the top level

    std::vector<int> GetCurrentChains() const override { return userData.chains; }
    int GetLastestGroup() const override { return userData.chains.empty() ? -1 : userData.chains.back(); }
    const MergeTask::TaskItem* GetLaterTaskItem() override;
    bool IsDisusedItem(int group) const override;
    // The same, once the chain's place in the container store is open.
    bool IsRealDisusedItem(int group) const;
    // Whether an order wants anything of a retired chain.
    bool IsDisuseTask(const MergeTask::TaskItem& order) const;
    bool IsRealDisuseTask(const MergeTask::TaskItem& order) const;
    float GetDifficultScore(int group) const override;

private:
    void WriteData() const override;
    void StartDisuse(int group, int finishLevel, int level);
    void SetState(DisuseState state);
    void HandOver(int group, int level);

    struct {
        int group = -1, level = 0;
    } disused; // the chain that retired last
};

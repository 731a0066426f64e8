#pragma once

#include "engine/core/Action.h"
#include "engine/core/Object.h"
#include "framework/SingleInstance.h"
#include "merging/MergeReward.h"

class Node;
enum class WindowMode;

// The batch through which every grant passes. The player has each at once; the batch keeps what is still to
// be shown, so that a window that is closed, skipped or never opened loses nothing:
//     GameRewardManager::Instance()->Append(reward, "Mail").BoxId(3).Show(WindowMode::Pop);
class GameRewardManager : public SingleInstance<GameRewardManager> {
public:
    static constexpr const char* TAG = "GameRewardManager";

    enum class RewardFlow { None, HasSavedToLocal, PlayAnimation, Success };
    enum class ETitle { Default, Reward, VipPrivilege };

    // What the reward window shows: the sums of all that was appended.
    struct Rewards {
        int coins = 0, diamonds = 0, exp = 0, star = 0, heart = 0;
        std::vector<int> items; // ids, each as often as it was granted
        bool IsEmpty() const;
    };
    // How it shows them.
    struct Presentation {
        int boxId = -1; // the gift box that they come out of; below 1 for none
        int boxType = 0; // 0 for a box that stands in the window, others fly in
        Ref<Node> flyBox; // from here
        ETitle title = ETitle::Default;
        bool needFlyEffect = true; // then the rewards fly to where they belong
        bool refreshResources = true; // when they don't fly, the counters are brought up to date at the end
        Action onComplete; // the window takes it, and calls it when all has been shown
    };

    GameRewardManager(); // takes over what rewards give

    // Opens the reward window. Until the game has one, a batch ends as soon as it is shown.
    static inline Callback<const Rewards&, const Presentation&, WindowMode> OnShow;

    // --- Granting. `source` names the occasion for analytics ---
    GameRewardManager& Append(const MergeReward& reward, const std::string& source);
    GameRewardManager& Append(MergeReward::RewardType type, int count, const std::string& source); // no items
    GameRewardManager& AppendCoins(int count, const std::string& source);
    GameRewardManager& AppendMoney(int count, const std::string& source); // diamonds
    GameRewardManager& AppendStars(int count, const std::string& source);
    GameRewardManager& AppendExp(int count, const std::string& source);
    GameRewardManager& AppendHeart(int count, const std::string& source); // energy
    GameRewardManager& AppendItem(const MergeReward& reward, const std::string& source);

    // --- How this batch is shown ---
    GameRewardManager& BoxId(int id); // below 1 changes nothing
    GameRewardManager& BoxType(int type); // holds for later batches, too
    GameRewardManager& FlyBox(Node* from);
    GameRewardManager& NeedPlayFlyEffect(bool isNeeded);
    GameRewardManager& SetTitle(ETitle title);
    GameRewardManager& RefreshResources(bool isNeeded);
    // Throws when there is one already.
    GameRewardManager& OnAllComplete(Action callback);

    // --- Ending it ---
    void Show(WindowMode mode);
    void Finished(); // without showing it, and without its callback
    static void RefreshCounters(); // for what did not fly to them

    bool HasReward() const { return !rewards.IsEmpty(); }
    int GetCoins() const { return rewards.coins; }
    int GetDiamonds() const { return rewards.diamonds; }
    const std::vector<int>& GetMergeItems() const { return rewards.items; }
    RewardFlow Flow() const { return flow; }

private:
    GameRewardManager& Add(int& sum, int count);
    static void CheckSource(const std::string& source);
    void EndEmpty(WindowMode mode);

    Rewards rewards;
    Presentation presentation;
    RewardFlow flow = RewardFlow::None;
};

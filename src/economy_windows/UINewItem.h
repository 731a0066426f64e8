#pragma once

#include "economy/GameRewardManager.h"
#include "ui/UIWindow.h"

#include <array>
#include <vector>

class ClipPlayer;
class ImageLocalization;
class Text;

// The window that presents a batch of rewards: perhaps in a gift box that the first tap opens, then side by
// side until a tap sends each to where it belongs. The player owns them already.
class UINewItem final : public UIWindow {
public:
    static constexpr const char* TAG = "UINewItem";

    // Makes every batch of rewards be shown by this window.
    static void ShowRewardsHere();
    // It is there, or what it has shown still flies: another window may follow.
    static bool IsPresenting();

    // How many entries stand in each row, the top one first.
    static std::vector<int> SplitIntoRows(int count);

private:
    using RewardType = MergeReward::RewardType;
    static constexpr int MostRows = 5;

    struct Entry {
        Ref<Node> object;
        Ref<Node> place; // in a row; the entry follows it
        RewardType type;
        int count;
    };

    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnPreHide() override;
    void OnHideOver() override;
    void OnUpdate() override;

    static void Open(const GameRewardManager::Rewards& rewards,
        const GameRewardManager::Presentation& presentation, WindowMode mode);

    void Join(const Action& earlier);
    void ReleaseEntries();
    void MakeEntries();
    void AddEntry(RewardType type, const std::string& sprite, int count);
    void PlaceInRows();

    void SetUpBox();
    void FlyBoxIn();
    void ShowBoxWaiting();
    void SetBoxSprites(const std::vector<std::pair<const char*, const char*>>& parts) const;
    void ShowTitle() const;

    void OnTap();
    void OpenBox();
    void SendHome();
    // `onLast` comes with the last of them, and runs when it has arrived.
    void Fly(const Entry& entry, const Action& onLast);
    void FlyItem(const Entry& entry, const Action& onLast);
    void EndWithoutFlight();
    void Close();

    Node* BoxIdleEffect() const;
    bool IsFlyingBox() const { return presentation.boxType != 0; }

    GameRewardManager::Rewards rewards;
    GameRewardManager::Presentation presentation;
    Action leftOver; // the callback, when another window takes this one's place before the player's tap
    int flyingBatches = 0;
    bool hasNewRewards = false;
    std::vector<Entry> entries;
    bool isUntouched = false; // no tap has sent them home
    bool isBoxClosed = false;
    bool isBoxFlying = false;
    bool needsLayout = false;

    Ref<Node> claimText, items, itemTemplate, placeTemplate, mask, idleEffect;
    Ref<Node> box, flyBox, boxIdle, flyBoxIdle, boxClosed, flyBoxIcon;
    Ref<ImageLocalization> title;
    Ref<ClipPlayer> boxPlayer;
    std::array<Ref<Node>, MostRows> rows;
};

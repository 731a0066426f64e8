#pragma once

#include "events/battle_pass/UIBattlePass.h"

// One level of the battle pass: its number on the way up, and to both sides what it gives.
class UIBattlePass::Row {
public:
    Row(Node* newRow, int newLv);

    // As the player sees it who stands at `shownLevel`. One that he is about to reach has no button yet.
    void Refresh(int shownLevel, float progress, bool isAboutToOpen);
    void RefreshPaidRewardEffect();

    Node* Line() const { return line; }
    Node* Cell(bool free) const { return free ? this->free.cell : paid.cell; }
    Node* CollectBtn(bool free) const { return free ? this->free.collectBtn : paid.collectBtn; }
    Node* Lock() const { return lock; }
    Node* RewardImg(int index, bool free) const; // null when it shows none

private:
    struct Side {
        Side(Node* newCell, bool newFree);
        void Refresh(const BattlePassData& season, int lv, bool hidesButton);

        Ref<Node> cell, collectBtn, collect, collectedIcon, mask;
        bool free;
    };

    void ShowFreeReward();
    void ShowPaidRewards();
    void ShowPaid(int index, std::string_view icon, const std::string& count);

    int lv;
    Ref<Node> row, line, selectedBg, lock, glow;
    Ref<Image> level, progress;
    Side free, paid;
};

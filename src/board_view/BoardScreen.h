/*
 * Implements the part of MergeScreen that does not depend on which board is played. A screen for a
 * certain board inherits it beside its own interface and adds its windows. The base is virtual so
 * that both sides can share a single MergeScreen.
 */
#pragma once

#include "merging/MergeScreen.h"

// What all boards of the game have around them: camera, resource bar, pop-ups and lessons.
class BoardScreen : public virtual MergeScreen {
public:
    Node* BoardRoot() const override;
    Vec2 ScreenToWorld(Vec2 screen) const override;
    void PlayCollectEffect(
        Node* from, MergeReward::RewardType type, int count, Action onAllComplete, int row) override;

    bool HasPop() const override;
    bool TakesTouches() const override;
    void PopGetMoreHeart() override;
    void ShowTextTips(const std::string& text, float seconds) override;
    void PopNewContainer(int groupId, int level, bool isFirst) override;

    bool IsFtueRunning() const override;
    bool IsFinishedFtue(int id) const override;
    // None means that no lesson runs; a running lesson without a waiting board step gives
    // WaitingClick.
    FtueStep GetFtueStep() const override;
    bool CanFtueTouch(Position cell) const override;
    bool CanFtueTouchItem(int mergeId) const override;
    bool CanFtueMergeTo(Position cell) const override;
    void OnFtueStepDone() override;
};

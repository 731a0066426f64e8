#pragma once

#include "board/MergeScreen.h"

class UIMergeItemBar;
class UIMergeMenu;
class UIMergeTask;

// The windows around the main board, as its rules and its view call them.
class MergeScreenNormal final : public MergeScreen {
public:
    Vec2 ScreenToWorld(Vec2 screen) const override;
    void ShowWindows() override;
    void HideWindows(bool showHud) override;

    // --- Order strip ---
    void OnTaskAdd(const TaskItemPtr& order) override;
    void OnTaskRemoveRefreshTask(int orderId) override;
    void PlayCollect(
        int collectIndex, const TaskItemPtr& order, Position from, bool fromBag, bool isLast) override;
    void TrySortFinishedItem() override;
    void RefreshGiftBtn() override;
    void RefreshCar() override;
    void HideCar() override;
    void RefreshBuildBtn() override;
    void OnAddRewardToMergeArea(int mergeId, Vec3 to, Action onArrive) override;
    Vec3 GetCollectPosition(const MergeTask::TaskItem& order, int collectIndex) const override;
    void OnCollectFlyEnd(const MergeTask::TaskItem& order) override;
    Node* GiftButton() const override;
    Node* FinishedTaskButton() const override;
    Node* BuildButton() const override;
    Node* RoomButton() const override;

    // --- Resource bar ---
    void PlayCollectEffect(
        Node* from, MergeReward::RewardType type, int count, Action onAllComplete, int row) override;

    // --- Item bar and board menu ---
    void SetSelectPos(Position cell, bool hideBoard) override;
    void ShowInItemBar(Position cell) override;
    void RefreshBasketBoard() override;
    void OnPushToBag() override;
    void OnBagFull() override;
    void OnAreaFull() override;
    void OnAreaNotFull() override;
    Node* BagButton() const override;
    void OnCollectBP(Node* from, Position cell) override;
    void SetBagImg() override;
    void FlyToBasket(int mergeId, Position from, bool fromBag, Position basket, Action onComplete) override;

    // --- Pop-ups and tutorial ---
    bool HasPop() const override;
    void PopGetMoreHeart() override;
    void PopBoosterTip() override;
    void ShowTextTips(const std::string& text, float seconds) override;
    void Ask(const std::string& title, const std::string& text, Action onYes, Action onNo) override;
    void PopNewContainer(int groupId, int level, bool isFirst) override;
    void PopDisusedChain(int groupId, int level, int newGroupId, int newLevel) override;
    bool IsFtueRunning() const override;
    bool IsFinishedFtue(int id) const override;
    FtueStep GetFtueStep() const override;
    bool CanFtueTouch(Position cell) const override;
    bool CanFtueTouchItem(int mergeId) const override;
    bool CanFtueMergeTo(Position cell) const override;
    void OnFtueStepDone() override;

private:
    static UIMergeTask& Strip();
    static UIMergeMenu& Menu();
    static UIMergeItemBar& ItemBar();
};

#pragma once

#include "board/MergeView.h"

// A board without a picture, for running the rules alone. What would take time is over at once.
class HeadlessMergeView : public MergeView {
public:
    void OnInit() override { }
    void OnInitGame() override { }
    void OnClearView() override { }

    void ShowView(Action onComplete) override { onComplete(); }
    void HideView(bool, Action onComplete) override { onComplete(); }
    void OpenMergeBag(Action onComplete) override { onComplete(); }
    void CloseMergeBag(Action onComplete) override { onComplete(); }

    void RefreshItem(Position) override { }
    void RefreshArea() override { }
    void RefreshBag() override { }
    void RefreshBag(Position) override { }
    void RefreshBg() override { }
    void RefreshRewardItems() override { }
    void OnItemCountChange() override { }
    void RefreshSelectFrame(Position, bool) override { }

    void MoveSelectBlock(Position, Vec2) override { }
    void ResetSelectBlock(Position, bool) override { }
    void ExchangeBlock(Position, Position) override { }
    void MoveBagBlock(Position, Vec2) override { }
    void ResetSelectBagBlock(Position) override { }
    void ExchangeBagBlock(Position, Position) override { }
    bool IsInBagBtnArea(Vec3) override { return false; }
    void SetMergeItemAlpha(Position, float) override { }

    void MergeItem(Position, const UserMergeData::MergeItem&) override { }
    void MergeReward(Position, Position) override { }
    void RefreshProduce(Position, Position, Action onFlyComplete) override { onFlyComplete(); }
    void AddItemToMergeArea(int, Position) override { }
    void CollectItem(const MergeData::CollectItem&, Position) override { }
    void PlayCollectResEffect(Position, ::MergeReward::RewardType, int, Action onAllComplete) override
    {
        onAllComplete();
    }
    void PlayCollect(int, const MergeTask::TaskItem&, Position, Action onComplete, bool) override
    {
        onComplete();
    }
    void UnlockGrid(Position) override { }
    void PlayUnlockBag(Position, bool) override { }
    void OnPushToBag(bool, Position) override { }
    void OnAreaFull() override { }
    void OnAreaNotFull() override { }

    void PlayContainerCdStart(Position) override { }
    void PlayContainerCdEnd(Position) override { }
    void PlayGiftOpenEnd(Position) override { }
    void UpdateBlockCd(Position, Ticks, Ticks) override { }
    void UpdateBagBlockCd(Position, Ticks) override { }

    void ShowTips(const std::string&) override { }
    void ShowBlockTips(const std::string&, Position, const std::string&, const std::string&) override { }

    void ResetHelpTime() override { }
    void ProcessHelp() override { }
    void HideHelp() override { }
    void ResetHelpPos() override { }
    void PlayContainerHelp(Position, bool) override { }
    void PlayContainerIdleEffect() override { }

    void PlayEffect(const std::string&, Position, Vec3, float) override { }
    void PlayBlockEffect(Position, const std::string&, bool, bool, Action onComplete) override
    {
        onComplete();
    }
    void HideBlockEffect(Position) override { }
    void StopBlockAgile(Position) override { }
    void PlayBlockClickAnim(Position) override { }
    void PlayBlockAnimation(Position, const std::string&) override { }
    void PlayChangeContainerBagItem(Position) override { }

    void InitMergeMask() override { }
    void SetMergeMaskActive(bool) override { }

    BlockView* GetMergeTransform(Position) override { return nullptr; }
    Vec3 GetGridPos(Position) override { return {}; }
    BagGridView* GetBagGridView(Position) override { return nullptr; }
};

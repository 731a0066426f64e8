#pragma once

#include "board/MergeReward.h"
#include "board/MergeTask.h"
#include "board/UserMergeData.h"
#include "engine/core/Action.h"
#include "engine/core/Math.h"

class BagGridView;
class BlockView;

// What the board's rules tell the board that the player sees, and the few questions that they ask it.
// A position off the board means no cell. Touch positions are screen pixels. A view redraws a cell from
// the saved board, accepts empty cells and ignores what it cannot show. Callbacks may be empty.
class MergeView {
public:
    virtual ~MergeView() = default;

    void Init() { OnInit(); }
    void InitGame()
    {
        RefreshSelectFrame(Position::UnAvailablePos, false);
        OnInitGame();
    }
    void ClearView() { OnClearView(); }

    // Builds the display objects of board, bag and selection frame; once.
    virtual void OnInit() = 0;
    // Lays out a block for every item of board and bag.
    virtual void OnInitGame() = 0;
    // Releases all blocks and effects.
    virtual void OnClearView() = 0;

    // Showing and hiding.
    virtual void ShowView(Action onComplete) = 0;
    virtual void HideView(bool showHud, Action onComplete) = 0;
    virtual void OpenMergeBag(Action onComplete) = 0;
    virtual void CloseMergeBag(Action onComplete) = 0;

    // Redrawing from the saved board.
    virtual void RefreshItem(Position cell) = 0;
    virtual void RefreshArea() = 0;
    virtual void RefreshBag() = 0;
    virtual void RefreshBag(Position cell) = 0;
    virtual void RefreshBg() = 0; // floor colours, which mark wanted items
    virtual void RefreshRewardItems() = 0; // the reward queue changed
    virtual void OnItemCountChange() = 0; // the wanted items changed: the order strip sorts itself anew
    // The frame goes to the cell, or away when the position is off the board or `hideFrame` is set.
    virtual void RefreshSelectFrame(Position cell, bool hideFrame) = 0;

    // Dragging. A block sent back is redrawn on arrival: whole when `refresh`, else only its floor.
    virtual void MoveSelectBlock(Position cell, Vec2 touch) = 0;
    virtual void ResetSelectBlock(Position cell, bool refresh) = 0;
    virtual void ExchangeBlock(Position from, Position to) = 0;
    virtual void MoveBagBlock(Position cell, Vec2 touch) = 0;
    virtual void ResetSelectBagBlock(Position cell) = 0;
    virtual void ExchangeBagBlock(Position from, Position to) = 0;
    virtual bool IsInBagBtnArea(Vec3 touch) = 0;
    virtual void SetMergeItemAlpha(Position cell, float alpha) = 0;

    // What happened on the board. The items already stand where they are said to fly.
    virtual void MergeItem(Position cell, const UserMergeData::MergeItem& merged) = 0;
    virtual void MergeReward(Position from, Position to) = 0; // a side reward of a merge
    virtual void RefreshProduce(Position producer, Position to, Action onFlyComplete) = 0;
    virtual void AddItemToMergeArea(int mergeId, Position to) = 0; // out of the reward queue
    virtual void CollectItem(const MergeData::CollectItem& collected, Position cell) = 0;
    virtual void PlayCollectResEffect(
        Position from, ::MergeReward::RewardType type, int count, Action onAllComplete)
        = 0;
    // An item handed in for an order flies to its card. Only the timed merge board asks for it.
    virtual void PlayCollect(
        int collectIndex, const MergeTask::TaskItem& order, Position from, Action onComplete, bool fromBag)
        = 0;
    virtual void UnlockGrid(Position cell) = 0; // a merge freed a weakly locked item
    virtual void PlayUnlockBag(Position cell, bool success) = 0; // paid: open now, or more is owed
    virtual void OnPushToBag(bool success, Position to) = 0; // moved between board and bag, or no room
    virtual void OnAreaFull() = 0;
    virtual void OnAreaNotFull() = 0;

    // Timers.
    virtual void PlayContainerCdStart(Position cell) = 0;
    virtual void PlayContainerCdEnd(Position cell) = 0;
    virtual void PlayGiftOpenEnd(Position cell) = 0;
    virtual void UpdateBlockCd(Position cell, Ticks remaining, Ticks autoRemaining) = 0;
    virtual void UpdateBagBlockCd(Position cell, Ticks remaining) = 0;

    // Tips. `icon` is a sprite; block animation and sound may be empty.
    virtual void ShowTips(const std::string& textKey) = 0;
    virtual void ShowBlockTips(
        const std::string& icon, Position cell, const std::string& blockAnimation, const std::string& sound)
        = 0;

    // Idle hints.
    virtual void ResetHelpTime() = 0; // the player is busy: wait anew
    virtual void ProcessHelp() = 0; // each frame in which he is not
    virtual void HideHelp() = 0;
    virtual void ResetHelpPos() = 0; // the board changed: choose anew
    virtual void PlayContainerHelp(Position cell, bool loop) = 0;
    virtual void PlayContainerIdleEffect() = 0;

    // Effects and animations of one cell, of the bag while it is open.
    virtual void PlayEffect(const std::string& effect, Position cell, Vec3 scale, float delay) = 0;
    virtual void PlayBlockEffect(
        Position cell, const std::string& effect, bool aboveBlock, bool animationEffect, Action onComplete)
        = 0;
    virtual void HideBlockEffect(Position cell) = 0;
    virtual void StopBlockAgile(Position cell) = 0;
    virtual void PlayBlockClickAnim(Position cell) = 0;
    virtual void PlayBlockAnimation(Position cell, const std::string& name) = 0;
    virtual void PlayChangeContainerBagItem(Position cell) = 0; // a basket shows another producer

    // The tutorial's mask over the board.
    virtual void InitMergeMask() = 0;
    virtual void SetMergeMaskActive(bool active) = 0;

    // Questions.
    virtual BlockView* GetMergeTransform(Position cell) = 0; // none for an empty cell
    virtual Vec3 GetGridPos(Position cell) = 0; // world position in the grid that is open
    virtual BagGridView* GetBagGridView(Position cell) = 0;
};

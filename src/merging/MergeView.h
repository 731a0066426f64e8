#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "merging/BoardItem.h"
#include "merging/MergeReward.h"

class BlockView;
class MergeBoard;

// What a board's rules tell the board that the player sees, and the few questions that they ask it. This one
// shows nothing, and what would take time is over at once: so the rules run alone.
// A position off the board means no cell. Touch positions are screen pixels. A view redraws a cell from the
// board, accepts empty cells and ignores what it cannot show. Callbacks may be empty.
class MergeView {
public:
    virtual ~MergeView() = default;

    void Init(const MergeBoard& ofBoard)
    {
        board = &ofBoard;
        OnInit();
    }
    void InitGame()
    {
        RefreshSelectFrame(Position::UnAvailablePos, false);
        OnInitGame();
    }
    void ClearView() { OnClearView(); }

    // Builds the display objects; once.
    virtual void OnInit() { }
    // Lays out a block for every item.
    virtual void OnInitGame() { }
    // Releases all blocks and effects.
    virtual void OnClearView() { }

    // Showing and hiding.
    virtual void ShowView(Action onComplete) { onComplete(); }
    virtual void HideView(bool showHud, Action onComplete) { onComplete(); }

    // Redrawing from the board.
    virtual void RefreshItem(Position cell) { }
    virtual void RefreshArea() { }
    virtual void RefreshBg() { } // floor colours, which mark wanted items
    virtual void OnItemCountChange() { } // other items are wanted, or there, than before
    // The frame goes to the cell, or away when the position is off the board or `hideFrame` is set.
    virtual void RefreshSelectFrame(Position cell, bool hideFrame) { }

    // Dragging. A block sent back is redrawn on arrival: whole when `refresh`, else only its floor.
    virtual void MoveSelectBlock(Position cell, Vec2 touch) { }
    virtual void ResetSelectBlock(Position cell, bool refresh) { }
    virtual void ExchangeBlock(Position from, Position to) { }
    virtual void SetMergeItemAlpha(Position cell, float alpha) { }

    // What happened on the board. The items already stand where they are said to fly.
    virtual void MergeItem(Position cell, const BoardItem& merged) { }
    virtual void MergeReward(Position from, Position to) { } // a side reward of a merge
    virtual void RefreshProduce(Position producer, Position to, Action onFlyComplete) { onFlyComplete(); }
    virtual void CollectItem(const MergeData::CollectItem& collected, Position cell) { }
    // Resources fly from the cell to where they are counted.
    virtual void PlayCollectResEffect(
        Position from, ::MergeReward::RewardType type, int count, Action onAllComplete)
    {
        onAllComplete();
    }
    // The cell's item flies to a point of the world, where somebody wanted it.
    virtual void PlayCollect(Position from, Vec3 to, Action onComplete) { onComplete(); }
    virtual void UnlockGrid(Position cell) { } // a merge freed a weakly locked item
    virtual void OnAreaFull() { }
    virtual void OnAreaNotFull() { }

    // Timers.
    virtual void PlayContainerCdStart(Position cell) { }
    virtual void PlayContainerCdEnd(Position cell) { }
    virtual void PlayGiftOpenEnd(Position cell) { }
    virtual void UpdateBlockCd(Position cell, Ticks remaining, Ticks autoRemaining) { }

    // Tips. `icon` is a sprite; block animation and sound may be empty.
    virtual void ShowTips(const std::string& textKey) { }
    virtual void ShowBlockTips(
        const std::string& icon, Position cell, const std::string& blockAnimation, const std::string& sound)
    {
    }

    // Idle hints.
    virtual void ResetHelpTime() { } // the player is busy: wait anew
    virtual void ProcessHelp() { } // each frame in which he is not
    virtual void HideHelp() { }
    virtual void ResetHelpPos() { } // the board changed: choose anew
    virtual void PlayContainerHelp(Position cell, bool loop) { }
    virtual void PlayContainerIdleEffect() { }

    // Effects and animations of one cell of the open grid.
    virtual void PlayEffect(const std::string& effect, Position cell, Vec3 scale, float delay) { }
    virtual void PlayBlockEffect(
        Position cell, const std::string& effect, bool aboveBlock, bool animationEffect, Action onComplete)
    {
        onComplete();
    }
    virtual void HideBlockEffect(Position cell) { }
    virtual void StopBlockAgile(Position cell) { }
    virtual void PlayBlockClickAnim(Position cell) { }
    virtual void PlayBlockAnimation(Position cell, const std::string& name) { }

    // The tutorial's mask over the board.
    virtual void SetMergeMaskActive(bool active) { }

    // Questions.
    virtual BlockView* GetMergeTransform(Position cell) { return nullptr; } // none for an empty cell
    virtual Vec3 GetGridPos(Position cell) { return {}; } // world position in the grid that is open

protected:
    const MergeBoard& Board() const { return *board; }

private:
    const MergeBoard* board = nullptr;
};

#pragma once

#include "board/Grid.h"
#include "board/MergeView.h"
#include "board_view/MoveHints.h"
#include "engine/core/Object.h"

#include <memory>
#include <vector>

class GridView;
class Node;

// The main board on the screen, with the bag as its other face. It is defined by duty in
// board_view/merge_view_normal/.
class MergeViewNormal final : public MergeView, public Object {
public:
    MergeViewNormal();
    ~MergeViewNormal() override;

    // Of the board, whatever is open.
    BlockView* GetBoardBlock(Position cell) const;
    Vec3 GetFloorPos(Position cell) const;

    // --- Life.cpp ---
    void OnInit() override;
    void OnInitGame() override;
    void OnClearView() override;

    // --- Showing.cpp ---
    void ShowView(Action onComplete) override;
    void HideView(bool showHud, Action onComplete) override;
    void OpenMergeBag(Action onComplete) override;
    void CloseMergeBag(Action onComplete) override;
    void InitMergeMask() override;
    void SetMergeMaskActive(bool active) override;

    // --- Cells.cpp ---
    void RefreshItem(Position cell) override;
    void RefreshArea() override;
    void RefreshBag() override;
    void RefreshBag(Position cell) override;
    void RefreshBg() override;
    void UnlockGrid(Position cell) override;
    void CollectItem(const MergeData::CollectItem& collected, Position cell) override;
    void RefreshSelectFrame(Position cell, bool hideFrame) override;
    void UpdateBlockCd(Position cell, Ticks remaining, Ticks autoRemaining) override;
    void UpdateBagBlockCd(Position cell, Ticks remaining) override;
    void SetMergeItemAlpha(Position cell, float alpha) override;
    BlockView* GetMergeTransform(Position cell) override;
    Vec3 GetGridPos(Position cell) override;
    BagGridView* GetBagGridView(Position cell) override;

    // --- Dragging.cpp ---
    void MoveSelectBlock(Position cell, Vec2 touch) override;
    void ResetSelectBlock(Position cell, bool refresh) override;
    void ExchangeBlock(Position from, Position to) override;
    void MoveBagBlock(Position cell, Vec2 touch) override;
    void ResetSelectBagBlock(Position cell) override;
    void ExchangeBagBlock(Position from, Position to) override;
    bool IsInBagBtnArea(Vec3 touch) override;

    // --- Flights.cpp ---
    void MergeItem(Position cell, const UserMergeData::MergeItem& merged) override;
    void MergeReward(Position from, Position to) override;
    void RefreshProduce(Position producer, Position to, Action onFlyComplete) override;
    void AddItemToMergeArea(int mergeId, Position to) override;
    void PlayCollectResEffect(
        Position from, ::MergeReward::RewardType type, int count, Action onAllComplete) override;
    void PlayCollect(int collectIndex, const MergeTask::TaskItem& order, Position from, Action onComplete,
        bool fromBag) override;
    void OnPushToBag(bool success, Position to) override;

    // --- Effects.cpp ---
    void PlayContainerCdStart(Position cell) override;
    void PlayContainerCdEnd(Position cell) override;
    void PlayGiftOpenEnd(Position cell) override;
    void PlayUnlockBag(Position cell, bool success) override;
    void ShowTips(const std::string& textKey) override;
    void ShowBlockTips(const std::string& icon, Position cell, const std::string& blockAnimation,
        const std::string& sound) override;
    void PlayEffect(const std::string& effect, Position cell, Vec3 scale, float delay) override;
    void PlayBlockEffect(Position cell, const std::string& effect, bool aboveBlock, bool animationEffect,
        Action onComplete) override;
    void HideBlockEffect(Position cell) override;
    void PlayContainerHelp(Position cell, bool loop) override;
    void PlayContainerIdleEffect() override;
    void StopBlockAgile(Position cell) override;
    void PlayBlockClickAnim(Position cell) override;
    void PlayBlockAnimation(Position cell, const std::string& name) override;
    void PlayChangeContainerBagItem(Position cell) override;

    // --- Others hear of it ---
    void RefreshRewardItems() override;
    void OnItemCountChange() override;
    void OnAreaFull() override;
    void OnAreaNotFull() override;
    void ResetHelpTime() override { hints.ResetHelpTime(); }
    void ProcessHelp() override { hints.ProcessHelp(); }
    void HideHelp() override { MoveHints::HideHelp(); }
    void ResetHelpPos() override { hints.ResetHelpPos(); }

private:
    using BlockPtr = std::unique_ptr<BlockView>;
    // One of the two faces.
    struct Area {
        Ref<Node> node, blockPanel, gridPanel;
        Grid<BlockPtr> blocks { Position::ColumnCount, Position::RowCount }; // of occupied cells
    };

    void FindArea(Area& area, std::string_view name) const;
    // The one that the rules act on.
    const Area& OpenArea() const;
    // These are null when there is no such cell.
    Node* OpenFloor(Position cell) const;
    BlockView* OpenBlock(Position cell) const;
    static BlockView* BlockIn(const Area& area, Position cell);

    BlockPtr TakeBlock();
    // Shows the item in the cell with a block of its own, or none. It is drawn later.
    BlockView* PlaceBlock(Area& area, Position cell, const UserMergeData::MergeItemPtr& item);
    void MakeBlockFree(Area& area, Position cell);
    void RefreshBlock(Area& area, Position cell, const UserMergeData::MergeItemPtr& item);
    void RefreshAll(Area& area);
    void CatchUp(Area& area);
    UserMergeData::MergeItemPtr SavedItem(const Area& area, Position cell) const;

    void SetGameAreaActive(bool show, Action onComplete);
    void ShowArea(Area& area, const char* animation, const char* sound, Action onComplete);
    void HideArea(Area& area, const char* animation);
    // For callbacks that come later: dropped when there is no board any more, or when the player has gone on
    // to something else before the end of an animation.
    Action WhileAlive(Action callback);
    Action UnlessLeft(Action callback);

    void MoveByTouch(Area& area, Position cell, Vec2 touch);
    bool Exchange(Area& area, Position from, Position to); // true when both cells hold an item
    std::shared_ptr<UserMergeData::MergeItem> ProducingItem(Position producer) const;

    Ref<Node> gameArea, fadingPart, selectFrame, underMask, mergeMask;
    Area board, bag;
    Grid<std::unique_ptr<GridView>> floors { Position::ColumnCount, Position::RowCount };
    Grid<std::unique_ptr<BagGridView>> bagFloors { Position::ColumnCount, Position::RowCount };
    std::vector<BlockPtr> freeBlocks;
    MoveHints hints { *this };
    int switchNumber = 0; // counts what the player has opened and closed
    bool isMasked = false; // for the tutorial
    double lastTipTime = 0;
};

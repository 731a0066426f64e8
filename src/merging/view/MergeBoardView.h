#pragma once

#include "engine/core/Object.h"
#include "merging/MergeView.h"

#include <memory>
#include <optional>

class GridView;
class Node;

// A board on the screen: floor, items, flights and effects. Each board of the game derives from it and adds
// what it has of its own. It is defined by duty in merging/view/merge_board_view/.
// Its template has the parts "Fading", "PlayArea" with "BlockPanel" and "GridPanel", and "MergeMask".
class MergeBoardView : public virtual MergeView, public Object {
public:
    ~MergeBoardView() override;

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
    void SetMergeMaskActive(bool active) override;

    // --- Cells.cpp ---
    void RefreshItem(Position cell) override;
    void RefreshArea() override;
    void RefreshBg() override;
    void UnlockGrid(Position cell) override;
    void CollectItem(const MergeData::CollectItem& collected, Position cell) override;
    void RefreshSelectFrame(Position cell, bool hideFrame) override;
    void UpdateBlockCd(Position cell, Ticks remaining, Ticks autoRemaining) override;
    void SetMergeItemAlpha(Position cell, float alpha) override;
    BlockView* GetMergeTransform(Position cell) override;
    Vec3 GetGridPos(Position cell) override;

    // --- Dragging.cpp ---
    void MoveSelectBlock(Position cell, Vec2 touch) override;
    void ResetSelectBlock(Position cell, bool refresh) override;
    void ExchangeBlock(Position from, Position to) override;

    // --- Flights.cpp ---
    void MergeItem(Position cell, const BoardItem& merged) override;
    void MergeReward(Position from, Position to) override;
    void RefreshProduce(Position producer, Position to, Action onFlyComplete) override;
    void PlayCollectResEffect(
        Position from, ::MergeReward::RewardType type, int count, Action onAllComplete) override;
    void PlayCollect(Position from, Vec3 to, Action onComplete) override;

    // --- Effects.cpp ---
    void PlayContainerCdStart(Position cell) override;
    void PlayContainerCdEnd(Position cell) override;
    void PlayGiftOpenEnd(Position cell) override;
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

protected:
    using BlockPtr = std::unique_ptr<BlockView>;
    // The board's cells, or what lies over them.
    struct Face {
        Ref<Node> node, blockPanel, gridPanel;
        Grid<BlockPtr> blocks; // of occupied cells
    };

    explicit MergeBoardView(std::string areaTemplate);

    // --- What a board has of its own ---
    virtual std::string FloorSprite(Position cell) const = 0; // empty for none
    virtual const Face& OpenFace() const { return board; } // the one that the rules act on
    virtual Node* OpenFloor(Position cell) const; // null when there is no such cell
    virtual BoardItemPtr SavedItem(const Face& face, Position cell) const;

    // --- For it ---
    void FindFace(Face& face, std::string_view name) const;
    static BlockView* BlockIn(const Face& face, Position cell); // null when there is none
    BlockView* OpenBlock(Position cell) const { return BlockIn(OpenFace(), cell); }
    Node* Area() const { return gameArea; }

    // Shows the item in the cell with a block of its own, or none. It is drawn later.
    BlockView* PlaceBlock(Face& face, Position cell, const BoardItemPtr& item);
    void MakeBlockFree(Face& face, Position cell);
    void RefreshBlock(Face& face, Position cell, const BoardItemPtr& item);
    void RefreshAll(Face& face);
    void MoveByTouch(Face& face, Position cell, Vec2 touch);
    bool Exchange(Face& face, Position from, Position to); // true when both cells hold an item

    // The board turns to its other face.
    void Turn(Face& from, const char* hiding, Face& to, const char* showing, const char* sound, Action onEnd);
    // A picture pops up on a node, or at a point of the world on it.
    static void ShowImgTips(const std::string& icon, Node* on, std::optional<Vec3> at = std::nullopt);
    // For callbacks that come later: dropped when there is no board any more, or when the player has gone on
    // to something else before the end of an animation.
    Action WhileAlive(Action callback);
    Action UnlessLeft(Action callback);

    Face board;

private:
    BlockPtr TakeBlock();
    void CatchUp(Face& face);
    void SetGameAreaActive(bool show, Action onComplete);

    const std::string areaTemplate;
    Ref<Node> gameArea, fadingPart, selectFrame, underMask, mergeMask;
    Grid<std::unique_ptr<GridView>> floors;
    std::vector<BlockPtr> freeBlocks;
    int switchNumber = 0; // counts what the player has opened and closed
    bool isMasked = false; // for the tutorial
    double lastTipTime = 0;
};

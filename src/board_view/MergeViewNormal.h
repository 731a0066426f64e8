/*
 * Declares the view through which the rules drive the main board. MainBoardView is the side the
 * rules call, MergeBoardView does the drawing, and the private overrides tell the latter which
 * face, floor and item to use. The hints are left to MoveHints, which gets this view to find
 * floors and blocks.
 */
#pragma once

#include "board/MainBoardView.h"
#include "board_view/MoveHints.h"
#include "merging/view/MergeBoardView.h"

// The main board on the screen, with the bag as its other face, and hints for those who do nothing.
class MergeViewNormal final : public MainBoardView, public MergeBoardView {
public:
    MergeViewNormal();
    ~MergeViewNormal() override;

    void OnInit() override;
    void OnInitGame() override;
    void OnClearView() override;
    void ShowView(Action onComplete) override;

    // --- The bag, its other face ---
    void OpenMergeBag(Action onComplete) override;
    void CloseMergeBag(Action onComplete) override;
    // Does the same as the overload below, for every cell of the bag.
    void RefreshBag() override;
    void RefreshBag(Position cell) override;
    void MoveBagBlock(Position cell, Vec2 touch) override;
    void ResetSelectBagBlock(Position cell) override;
    void ExchangeBagBlock(Position from, Position to) override;
    void UpdateBagBlockCd(Position cell, Ticks remaining) override;
    bool IsInBagBtnArea(Vec3 touch) override;
    void OnPushToBag(bool success, Position to) override;
    void PlayUnlockBag(Position cell, bool success) override;
    // Null for a cell outside the grid, and before OnInitGame or after OnClearView, when there are
    // no floors.
    BagGridView* GetBagGridView(Position cell) override;

    // --- Others hear of it ---
    void RefreshRewardItems() override;
    void AddItemToMergeArea(int mergeId, Position to) override;
    void PlayChangeContainerBagItem(Position cell) override;
    void PlayCollectResEffect(
        Position from, ::MergeReward::RewardType type, int count, Action onAllComplete) override;
    void OnItemCountChange() override;
    void OnAreaFull() override;
    void OnAreaNotFull() override;

    void ResetHelpTime() override { hints.ResetHelpTime(); }
    void ProcessHelp() override { hints.ProcessHelp(); }
    // Static in MoveHints, as the fingers belong to a manager shared by the whole game.
    void HideHelp() override { MoveHints::HideHelp(); }
    void ResetHelpPos() override { hints.ResetHelpPos(); }

private:
    std::string FloorSprite(Position cell) const override;
    // Returns one of the view's own faces, so the reference is valid as long as the view.
    const Face& OpenFace() const override;
    Node* OpenFloor(Position cell) const override;
    BoardItemPtr SavedItem(const Face& face, Position cell) const override;

    // SavedItem recognises the bag by the address of this member, so it must not be replaced by a
    // copy in calls.
    Face bag;
    Grid<std::unique_ptr<BagGridView>> bagFloors { Position::ColumnCount, Position::RowCount };
    // Declared last, so that it is destroyed before the bag and the floors of the view it refers
    // to.
    MoveHints hints { *this };
};

/*
 * Joins the interface of the main board with the common answers of BoardScreen, so that rules and
 * view can reach the windows without knowing them. MergeLogic holds it as its mergeScreen. It has
 * no fields, since the windows keep their own state.
 */
#pragma once

#include "board/MainBoardScreen.h"
#include "board_view/BoardScreen.h"

// Declarations are enough for the references returned below, so users of this header do not depend
// on the windows.
class UIMergeItemBar;
class UIMergeMenu;
class UIMergeTask;

// The windows around the main board, as its rules and its view call them.
class MergeScreenNormal final : public MainBoardScreen, public BoardScreen {
public:
    void ShowWindows() override;
    // The HUD, which ShowWindows hides, returns just if showHud is true.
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
    // Null while the strip does not show the button, as for BuildButton and RoomButton, so callers
    // must test it.
    Node* GiftButton() const override;
    Node* FinishedTaskButton() const override;
    Node* BuildButton() const override;
    Node* RoomButton() const override;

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
    // The cell in from counts just if fromBag is false.
    void FlyToBasket(int mergeId, Position from, bool fromBag, Position basket, Action onComplete) override;

    // --- Pop-ups ---
    void PopBoosterTip() override;
    void Ask(const std::string& title, const std::string& text, Action onYes, Action onNo) override;
    void PopDisusedChain(int groupId, int level, int newGroupId, int newLevel) override;

private:
    // Static, because they look the windows up in the current UI and need nothing of this object.
    // That also lets the const getters use them.
    static UIMergeTask& Strip();
    static UIMergeMenu& Menu();
    static UIMergeItemBar& ItemBar();
};

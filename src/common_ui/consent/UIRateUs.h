#pragma once

#include "ui/UIPopUp.h"

#include <array>

class ClipPlayer;
class Image;

// Asks how the player likes the game, later for a word in the store.
class UIRateUs final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnUpdate() override;
    void OnBackKey() override;

    // --- The first board: stars ---
    void ResetStars();
    void Choose(int stars);
    void ShowStars(int count, float alpha);
    void EndFirstBoard();
    // --- The others: the store's page ---
    void Rate();

    static constexpr int StarCount = 5;
    std::array<Ref<Image>, StarCount> starImgs;
    Ref<Node> firstBoard, secondBoard, thirdBoard, closeBtn1;
    Ref<ClipPlayer> firstIdleAnim; // a finger on the stars
    int currentStar = 0;
    bool clickedStar = false;
    double time = 0; // when the first board can be closed
    bool countDown = false;
};

#pragma once

#include "ui/UIPopUp.h"

#include <array>

// The piñata with its three presents. It is also where the player takes one that he has just earned.
class UIPinataParty final : public UIPopUp {
public:
    // Opens it to take a target's present, whose rewards the batch holds already; -1 only to look.
    static void PopGetReward(int index);

private:
    static constexpr int BoxCount = 3;

    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
    void OnPreHide() override;
    void OnBackKey() override;

    Ref<Node> Part(std::string_view name, int index) const; // of a box
    void MakeBox(int index);
    void ShowBox(int index, bool isTaken) const;
    void SetTipActive(int index, bool isActive);
    void OnClickBox(int index);

    int gettingIndex = -1;
    float barWidth = 0;
    std::array<float, BoxCount> tipTime {}; // until which a box tells what it holds; 0 while it doesn't
};

#pragma once

#include "engine/core/Object.h"
#include "engine/scene/Component.h"

#include <array>
#include <string>

class Button;

// A bar of five tabs, its children "Btn1" to "Btn5". The open one is wider and stands out; the others slide
// to make room for it.
class PageSelector final : public Component {
public:
    static constexpr int TabCount = 5;

    Button* GetButton(int index) const;
    void Init(int index); // the tab that is open at first
    // The player taps a tab: false while the tabs slide, and for the one that is open.
    bool CanClickBtn(int index);
    void StartMove(int index); // opens a tab

    void OnUpdate() override;
    void Describe(Fields& field) override;

private:
    using Edges = std::array<float, TabCount + 1>; // of the tabs, in shares of the bar

    bool IsMoving() const { return movedFor < moveDuration; }
    Edges EdgesFor(int index) const;
    void Open(int index);
    void ShowTab(int index) const;
    void PlaceTabs();

    std::array<std::string, TabCount> icons; // sprites; a closed tab has that name + "_1"
    float moveDuration = 0.2f; // seconds
    float bigItemTime = 1.57f; // width of the open tab, in closed ones
    float deltaY = 20, btnPosY = -35; // heights of the open one and the others

    int curIndex = 0;
    float movedFor = 0;
    Edges start {}, edges {};
};

#pragma once

#include "ui/UIWindow.h"

// A plain home screen with a button that opens the board.
class UIHome final : public UIWindow {
public:
    Node* ButtonPlay() const { return Find<Node>("ButtonPlay"); }

private:
    void OnCreate() override;
};

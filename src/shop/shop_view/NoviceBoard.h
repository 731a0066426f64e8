#pragma once

#include "shop/UIShopView.h"
#include "ui/UIWindow.h"

// The gift for new players.
class UIShopView::NoviceBoard {
public:
    NoviceBoard(Node* newBoard, const AddClick& addClick);

    void SetActive(bool isActive) { board->SetActive(isActive); }
    void Refresh(); // its price may have changed

    // From this occasion. What was bought is shown, and the shop looks again at what it has.
    static void Buy(std::string source, WindowMode mode = WindowMode::PopSub);

private:
    Ref<Node> board;
};

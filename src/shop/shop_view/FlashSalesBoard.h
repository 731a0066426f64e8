#pragma once

#include "common_ui/Novelty.h"
#include "shop/FlashSalesManager.h"
#include "shop/UIShopView.h"

#include <array>

// The shelf of flash sales: pays for an item and sends it to the board.
class UIShopView::FlashSalesBoard {
public:
    FlashSalesBoard(Node* newBoard, const AddClick& addClick);

    void RefreshView(); // the shelf was filled anew
    void Update(); // every second

private:
    // What a place on the shelf shows, and is sold for.
    struct Offer {
        int mergeId = -1;
        int cost = 0;
        bool operator==(const Offer&) const = default;
    };

    Ref<Node> Place(int slot) const;
    void RefreshPlace(int slot);
    void Buy(int slot);
    void ShowInfo(int slot) const;
    void PayForRefresh() const;
    static void WatchForRefresh();
    static void RefreshShelf();

    Ref<Node> board;
    std::array<Offer, FlashSalesManager::SlotCount> offers;
    Novelty shelf;
};

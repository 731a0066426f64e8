#pragma once

#include "common_ui/Novelty.h"
#include "engine/core/Clock.h"
#include "shop/UIShopView.h"

// The presents of the day: a pack and energy, each for nothing and then for adverts.
class UIShopView::DailyDealBoard {
public:
    DailyDealBoard(Node* newBoard, const AddClick& addClick);

    void Refresh();
    void Update(); // every second
    void CloseInfoInTime(); // every frame

private:
    struct Present {
        int mergeId;
        Ref<Node> picture, freeButton, adsButton,
            taken; // a lesson may take them out of the board for a while
        const char* adsPoint;
        bool (*isFree)();
        bool (*hasAds)();
        void (*give)(bool isFree);
        Novelty advert {}; // takes the place of what was free
    };

    void MakeInfo();
    void Bind(Present& present, const AddClick& addClick);
    static void Refresh(const Present& present);
    static void Take(const Present& present, bool isFree);

    Ref<Node> board, info;
    Present pack, energy;
    double infoStart = 0;
    Ticks shownDay = 0;
};

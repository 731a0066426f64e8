#pragma once

#include "common_ui/Novelty.h"
#include "shop/UIShopView.h"
#include "ui/UIPopUp.h"

enum class ShowResult;

// Opens when the player lacks energy: more of it for diamonds, at a price that rises through the day, or for
// an advert.
class UIGetMoreHeart final : public UIPopUp {
public:
    UIGetMoreHeart();
    ~UIGetMoreHeart() override;

    // The next purchase costs nothing.
    void SetFreeChance();
    static std::string_view GetPurchaseSourceString(); // where it was opened

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override;

    void BindBoard(Node* board);
    void MakeOffers();
    void ShowOffer();
    void RefreshBoard(int cost);
    void ShowBackground(bool isPayer);
    void Buy();
    void TakeFree();
    void WatchAds();
    void TellWhyNoAds() const;
    // Energy flies from a place of the shown board to its counter.
    void Collect(std::string_view from, int icons);

    std::unique_ptr<UIShopView::NoviceBoard> noviceGift;
    std::unique_ptr<UIShopView::PackageItem> package;
    std::unique_ptr<UIShopView::BattlePassBoard> battlePass;
    std::unique_ptr<UIShopView::StarterGiftBoard> starterGift; // not offered here at present
    Ref<Node> board; // the one for players who have paid, or for others
    Novelty offer; // comes up under the finger that has used the last energy
    ShowResult adsResult {};
    bool hasFreeChance = false;
};

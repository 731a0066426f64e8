#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <vector>

class Button;
class ScrollView;

// The shop: one list of all that the player can take or buy just now. It stands in the window UIShop and as a
// page of the home screen; each has its own. Its sections, in the order of the list, lie in shop/shop_view/.
class UIShopView {
public:
    class FlashSalesBoard;
    class DailyDealBoard;
    class StarterGiftBoard; // also in the window for those without energy, as are these three
    class NoviceBoard;
    class BattlePassBoard;
    class PackageItem;
    class DiamondGroup;
    class CoinGroup;

    // How the host listens to a button: for as long as nothing is locked.
    using AddClick = std::function<void(Button* button, Action action)>;

    // `root` has the part "Content" with the sections, and the list "ScrollView".
    UIShopView(Node* newRoot, const AddClick& addClick);
    ~UIShopView();

    // Shows what there is now: two packages, or all of them. The list keeps its place.
    void Refresh(bool extraView = false);
    void Update(); // every frame
    void SetTop(); // scrolls to the beginning
    static void OnShowPage(); // for analytics

private:
    void MakePackages(const AddClick& addClick);
    void OnShopRefresh() { Refresh(isExtended); }
    void RefreshFlashSales();
    void RefreshPackages(bool extraView);
    void Show(std::string_view part, bool isShown);

    Ref<Node> root, content;
    std::unique_ptr<FlashSalesBoard> flashSales;
    std::unique_ptr<DailyDealBoard> dailyDeals;
    std::unique_ptr<StarterGiftBoard> starterGift;
    std::unique_ptr<NoviceBoard> noviceGift;
    std::unique_ptr<BattlePassBoard> battlePass;
    std::vector<std::unique_ptr<PackageItem>> packages;
    std::unique_ptr<DiamondGroup> diamonds;
    std::unique_ptr<CoinGroup> coins;
    bool isExtended = false; // shows all packages
    double lastTick = 0; // when the times were written
};

#include "shop/UIShopView.h"

#include "economy/DailyRewardManager.h"
#include "engine/core/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/ScrollView.h"
#include "events/battle_pass/BattlePassManager.h"
#include "framework/AppExtensions.h"
#include "framework/MessageCenter.h"
#include "home/HudManager.h"
#include "sdk/TAAnalytics.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shop/FlashSalesManager.h"
#include "shop/UIDiscountTip.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/shop_view/BattlePassBoard.h"
#include "shop/shop_view/CoinGroup.h"
#include "shop/shop_view/DailyDealBoard.h"
#include "shop/shop_view/DiamondGroup.h"
#include "shop/shop_view/FlashSalesBoard.h"
#include "shop/shop_view/NoviceBoard.h"
#include "shop/shop_view/PackageItem.h"
#include "shop/shop_view/StarterGiftBoard.h"
#include "ui/StateUI.h"

#include <algorithm>

namespace {
constexpr int UsualPackages = 2;
}

UIShopView::UIShopView(Node* newRoot, const AddClick& addClick)
    : root(newRoot)
    , content(root->FindDeep("Content"))
    , flashSales(std::make_unique<FlashSalesBoard>(content->FindDeep("FlashSales"), addClick))
    , dailyDeals(std::make_unique<DailyDealBoard>(content->FindDeep("DailyDeals"), addClick))
    , starterGift(std::make_unique<StarterGiftBoard>(content->FindDeep("StarterGiftShopItem"), addClick))
    , noviceGift(std::make_unique<NoviceBoard>(content->FindDeep("NoviceGift"), addClick))
    , battlePass(std::make_unique<BattlePassBoard>(content->FindDeep("BattlePassShopItem"), addClick))
    , diamonds(std::make_unique<DiamondGroup>(content->FindDeep("DiamondGroup"), addClick))
    , coins(std::make_unique<CoinGroup>(content->FindDeep("CoinGroup"), addClick))
{
    MakePackages(addClick);
    addClick(AppExtensions::FindComponent<Button>(content, "BtnMoreOffers"), [this] { Refresh(true); });
    addClick(AppExtensions::FindComponent<Button>(content, "DiscountInfoBtn"),
        [] { CurrentUI().PopSub<UIDiscountTip>(); });
    const Action refresh(this, &UIShopView::OnShopRefresh);
    MessageCenter::AddListener(MessageName::ON_SHOP_REFRESH, refresh);
    MessageCenter::AddListener(MessageName::ON_DISCOUNT_CHANGE, refresh);
    MessageCenter::AddListener(
        MessageName::ON_FLASHSALE_REFRESH, Action(this, &UIShopView::RefreshFlashSales));
}

UIShopView::~UIShopView()
{
    const Action refresh(this, &UIShopView::OnShopRefresh);
    MessageCenter::RemoveListener(MessageName::ON_SHOP_REFRESH, refresh);
    MessageCenter::RemoveListener(MessageName::ON_DISCOUNT_CHANGE, refresh);
    MessageCenter::RemoveListener(
        MessageName::ON_FLASHSALE_REFRESH, Action(this, &UIShopView::RefreshFlashSales));
}

void UIShopView::MakePackages(const AddClick& addClick)
{
    const Ref<Node> original = content->FindDeep("PackageItem");
    int place = original->SiblingIndex();
    for (const auto& package : ShopSettingData::Instance->PackageItems) {
        Node* row = original->CopyTo(content);
        row->SetSiblingIndex(++place);
        packages.push_back(std::make_unique<PackageItem>(row, package, addClick));
    }
    original->SetActive(false);
}

// --- What is there ---

void UIShopView::Refresh(bool extraView)
{
    if (!root)
        return;
    isExtended = extraView;
    Show("DiscountTab", GlobalVars::isDiscountUser);
    Show("FlashSales", FlashSalesManager::IsActive());
    FlashSalesManager::Init();
    RefreshFlashSales();
    Show("DailyDeals", DailyRewardManager::IsActive());
    dailyDeals->Refresh();

    const bool hasStarterGift = StartGiftManager::CanBuy();
    const bool hasNoviceGift = !ShopSettingData::Instance->noviceGiftItem.LimitCheck();
    starterGift->SetActive(hasStarterGift);
    starterGift->Refresh();
    noviceGift->SetActive(hasNoviceGift);
    noviceGift->Refresh();
    Show("GiftsHeading", hasStarterGift || hasNoviceGift);
    HudManager::RefreshNoviceGiftBtn();
    RefreshPackages(extraView);
    diamonds->Refresh();
    lastTick = 0;
    Layout::Settle(content);
}

void UIShopView::RefreshPackages(bool extraView)
{
    int open = 0;
    for (const auto& package : packages) {
        const bool isOpen = !package->Shown().LimitCheck();
        open += isOpen;
        package->Refresh();
        package->Row()->SetActive(isOpen && (extraView || open <= UsualPackages));
    }
    const bool hasTicket = BattlePassManager::Instance()->CanBuyTicket();
    battlePass->SetActive(hasTicket);
    Show("PackagesHeading", open > 0 || hasTicket);
    Show("MoreOffersItem", !extraView && open > UsualPackages);
}

void UIShopView::RefreshFlashSales()
{
    if (root && FlashSalesManager::IsActive())
        flashSales->RefreshView();
}

void UIShopView::Show(std::string_view part, bool isShown)
{
    content->FindDeep(part)->SetActive(isShown);
}

void UIShopView::SetTop()
{
    AppExtensions::FindComponent<ScrollView>(root, "ScrollView")->SetNormalizedPosition({ 0, 1 });
}

// Times are told by the second.
void UIShopView::Update()
{
    if (!root->IsActive())
        return;
    dailyDeals->CloseInfoInTime();
    if (Clock::RealTime() - lastTick < 1)
        return;
    lastTick = Clock::RealTime();
    flashSales->Update();
    dailyDeals->Update();
    starterGift->Update();
}

void UIShopView::OnShowPage()
{
    TAAnalytics::TraceDictionary("T0C",
        { { "U", "" }, { "M", "1" }, { "L", std::to_string(LocalUser::Current().mergeLevel) },
            { "S_ENTRANCE", GlobalVars::PurchaseSource } });
}

#include "board_panels/UIGetMoreHeart.h"

#include "board/MergeLogic.h"
#include "common_ui/UIGameTips.h"
#include "economy/HeartConfig.h"
#include "economy/HeartManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "event_boards/SubGameLogic.h"
#include "events/battle_pass/BattlePassManager.h"
#include "framework/LocalizationManager.h"
#include "home/HudManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/ShopPopManager.h"
#include "shop/ShopSettingData.h"
#include "shop/purchases/PurchaseManager.h"
#include "shop/shop_view/BattlePassBoard.h"
#include "shop/shop_view/NoviceBoard.h"
#include "shop/shop_view/PackageItem.h"
#include "shop/shop_view/StarterGiftBoard.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr int Backgrounds = 5; // one for each purchase of the day
constexpr int BoughtIcons = 100, AdsIcons = 25; // for the flight

bool IsPayer()
{
    return QuillvanePlugin::purchase.TotalPurchase() > 0;
}
}

UIGetMoreHeart::UIGetMoreHeart() = default;
UIGetMoreHeart::~UIGetMoreHeart() = default;

std::string_view UIGetMoreHeart::GetPurchaseSourceString()
{
    if (MergeLogic::IsPlayed())
        return "UIGetMoreHeartInGame";
    if (SubGameLogic::Instance() && SubGameLogic::Instance()->IsPlaying())
        return "UIGetMoreHeartInSubGame";
    return "UIGetMoreHeartInHud";
}

void UIGetMoreHeart::OnCreate()
{
    BindBoard(Find<Node>("PaidUserView"));
    BindBoard(Find<Node>("FreeUserView"));
    MakeOffers();
}

void UIGetMoreHeart::MakeOffers()
{
    const auto addClick = [this](Button* button, Action action) { AddClickEvent(button, std::move(action)); };
    const auto addPackageClick = [this](Button* button, Action action) {
        AddClickEvent(button, [action = std::move(action)] {
            GlobalVars::PurchaseSource = fmt::format("Package{}", GetPurchaseSourceString());
            action();
        });
    };
    noviceGift = std::make_unique<UIShopView::NoviceBoard>(Find<Node>("NoviceGift"), addClick);
    // Which package it is follows in ShowOffer. There may be none.
    package = std::make_unique<UIShopView::PackageItem>(
        Find<Node>("PackageItem"), ShopSettingData::Instance->noviceGiftItem, addPackageClick);
    battlePass
        = std::make_unique<UIShopView::BattlePassBoard>(Find<Node>("BattlePassGetMoreHeartItem"), addClick);
    starterGift = std::make_unique<UIShopView::StarterGiftBoard>(Find<Node>("StarterGift"), addClick);
}

// The gift for new players, then the ticket of the battle pass, then the first package that is still to be had.
void UIGetMoreHeart::ShowOffer()
{
    const ShopSettingData& shop = *ShopSettingData::Instance;
    const bool hasGift = !shop.noviceGiftItem.LimitCheck();
    const auto offered
        = std::ranges::find_if_not(shop.PackageItems, &ShopSettingData::PackageItem::LimitCheck);
    const bool hasTicket = !hasGift && BattlePassManager::Instance()->CanBuyTicket();
    const bool hasPackage = !hasGift && !hasTicket && offered != shop.PackageItems.end();
    noviceGift->Refresh();
    noviceGift->SetActive(hasGift);
    battlePass->SetActive(hasTicket);
    package->Row()->SetActive(hasPackage);
    if (hasPackage)
        package->SetShopItem(*offered);
}

void UIGetMoreHeart::BindBoard(Node* view)
{
    AddClickEvent(UIWindow::Find<Button>("BuyBtn", view), [this] { Buy(); });
    AddClickEvent(UIWindow::Find<Button>("FreeBtn", view), [this] { TakeFree(); });
    for (const char* ads : { "AdsBtn", "AdsDoubleBtn" })
        AddClickEvent(UIWindow::Find<Button>(ads, view), [this] { WatchAds(); });
    for (const char* disabled : { "AdsBtn_Disable", "AdsDoubleBtn_Disable" })
        AddClickEvent(UIWindow::Find<Button>(disabled, view), [this] { TellWhyNoAds(); });
}

void UIGetMoreHeart::OnPreShow()
{
    offer.Begin();
    adsResult = HeartManager::GetAdsResult();
    hasFreeChance = false;
    const bool isPayer = IsPayer();
    Find<Node>("PaidUserView")->SetActive(isPayer);
    Find<Node>("FreeUserView")->SetActive(!isPayer);
    RefreshBoard(HeartManager::GetBuyPrice());
    ShowBackground(isPayer);
    ShowOffer();
    if (HeartManager::HeartCount() == 0) {
        QuillvanePlugin::GA.LogEvent("Heart:UseUp");
        QuillvanePlugin::Firebase.LogEvent("Heart_UseUp");
    }
}

void UIGetMoreHeart::ShowBackground(bool isPayer)
{
    const int shown = std::min(HeartManager::GetBuyCount(), Backgrounds - 1);
    for (int i = 0; i < Backgrounds; ++i) {
        const Ref<Node> background = Find<Node>(fmt::format("InsideBg_{}", i));
        background->SetActive(i == shown);
        background->FindDeep("InsidePay")->SetActive(isPayer);
        background->FindDeep("InsideFree")->SetActive(!isPayer);
    }
}

void UIGetMoreHeart::SetFreeChance()
{
    hasFreeChance = true;
    RefreshBoard(0);
}

void UIGetMoreHeart::RefreshBoard(int cost)
{
    const bool isPayer = IsPayer();
    board = Find<Node>(isPayer ? "PaidUserView" : "FreeUserView");
    const auto show
        = [this](std::string_view part, bool isShown) { board->FindDeep(part)->SetActive(isShown); };
    const auto write = [this](std::string_view part, const std::string& text) {
        UIWindow::Find<Text>(part, board)->SetValue(text);
    };

    const bool isDouble = HeartManager::IsDoubleTime();
    const bool hasAds = adsResult == ShowResult::Success;
    if (hasAds)
        QuillvanePlugin::Ads.TrackLogicPoint(HeartManager::GetAdsLogicPoint());
    show("AdsBoard", !isDouble);
    show("AdsDoubleBoard", isDouble);
    show(isDouble ? "AdsDoubleBtn" : "AdsBtn", hasAds);
    show(isDouble ? "AdsDoubleBtn_Disable" : "AdsBtn_Disable", !hasAds);
    show("BuyBtn", cost > 0);
    show("FreeBtn", cost <= 0);

    const std::string word
        = isPayer ? LocalizationManager::GetLocalizationStr("UIMergeItemBar_Energy") + " " : "";
    write("BuyEnergyCost", fmt::format("{}", cost));
    write("BuyEnergyCount", fmt::format("+{}", HeartManager::GetBuyGetCount()));
    write("AdsEnergyCount", fmt::format("{}+{}", word, HeartConfig::Instance->adsGetCount));
    write("DoubleAdsEnergyCount", fmt::format("{}+{}", word, HeartConfig::Instance->adsPlusGetCount));
}

void UIGetMoreHeart::Buy()
{
    if (!offer.TakesTap())
        return;
    if (LocalUser::Current().UseDiamond(HeartManager::GetBuyPrice(), "Heart")) {
        HeartManager::AddHeart(HeartManager::GetBuyGetCount(), "Buy", false);
        HeartManager::OnBuyHeart();
        Collect("BuyAim", BoughtIcons);
        return;
    }
    GlobalVars::PurchaseSource = GetPurchaseSourceString();
    if (!HudManager::IsAcitve()) {
        if (!ShopPopManager::PopWindow(true, false))
            UIGameTips::ShowLocalizationTips("UIShopView_NoDiamondTip");
        return;
    }
    CurrentUI().ClosePop();
    HudManager::PageTo(HudManager::ShopPage);
}

// A chance of its own leaves the price as it is. A price of 0 is one of the day's, and the next one follows.
void UIGetMoreHeart::TakeFree()
{
    HeartManager::AddHeart(HeartManager::GetBuyGetCount(), "Buy", false);
    if (!std::exchange(hasFreeChance, false))
        HeartManager::OnBuyHeart();
    Collect("BuyAim", BoughtIcons);
}

void UIGetMoreHeart::WatchAds()
{
    if (!offer.TakesTap())
        return;
    const HeartConfig& config = *HeartConfig::Instance;
    const int energy = HeartManager::IsDoubleTime() ? config.adsPlusGetCount : config.adsGetCount;
    QuillvanePlugin::Ads.ShowAds(HeartManager::GetAdsLogicPoint(), [this, self = shared_from_this(), energy] {
        HeartManager::OnWatchAds();
        HeartManager::AddHeart(energy, "Ads", false);
        Collect("AdsAim", AdsIcons);
    });
}

void UIGetMoreHeart::TellWhyNoAds() const
{
    UIGameTips::ShowLocalizationTips(
        adsResult == ShowResult::AdsNotFill ? "UIMergeItemBar_NoAds" : "UIGetMoreHeart_AdUseUp", 2);
}

void UIGetMoreHeart::Collect(std::string_view from, int icons)
{
    UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
        board->FindDeep(from), MergeReward::RewardType::Heart, icons);
    UIPopUp::OnBackKey();
}

void UIGetMoreHeart::OnBackKey()
{
    if (!ShopPopManager::PopWindow(false, true))
        CurrentUI().ClosePop();
}

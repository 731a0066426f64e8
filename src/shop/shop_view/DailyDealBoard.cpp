#include "shop/shop_view/DailyDealBoard.h"

#include "board/MergeDataManager.h"
#include "economy/DailyRewardManager.h"
#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/CountDownManager.h"
#include "framework/GameAudioManager.h"
#include "framework/MessageCenter.h"
#include "home/HudManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/MessageName.h"
#include "shell/StringHelper.h"
#include "shop/shop_view/Goods.h"

#include <set>

using AppExtensions::FindComponent;

struct UIShopView::DailyDealBoard::Present {
    int mergeId;
    std::string_view picture, freeButton, adsButton, taken; // its parts
    const char* adsPoint;
    bool (*isFree)();
    bool (*hasAds)();
    void (*give)(bool isFree);
};

const UIShopView::DailyDealBoard::Present UIShopView::DailyDealBoard::Pack { DailyRewardManager::Pack,
    "PackImg", "FreePackBtn", "PackAdsBtn", "PackCollectText", DailyRewardManager::PackAds,
    DailyRewardManager::CanGetFreeReward, DailyRewardManager::CanGetAdsPack, DailyRewardManager::GetPack };
const UIShopView::DailyDealBoard::Present UIShopView::DailyDealBoard::Energy { DailyRewardManager::Energy,
    "EnergyImg", "EnergyFreeBtn", "EnergyAdsBtn", "EnergyCollectText", DailyRewardManager::EnergyAds,
    DailyRewardManager::CanGetFreeEnergy, DailyRewardManager::CanGetAdsEnergy,
    DailyRewardManager::GetEnergy };

UIShopView::DailyDealBoard::DailyDealBoard(Node* newBoard, const AddClick& addClick)
    : board(newBoard)
    , info(board->FindDeep("InfoBoard"))
{
    MakeInfo();
    Bind(Pack, addClick);
    Bind(Energy, addClick);
    addClick(FindComponent<Button>(board, "InfoBtn"), [this] {
        infoStart = Clock::RealTime();
        info->SetActive(!info->IsActive());
    });
    addClick(FindComponent<Button>(board, "InfoBoardBtn"), [this] { info->SetActive(false); });
}

// What the pack may hold.
void UIShopView::DailyDealBoard::MakeInfo()
{
    const MergeDataManager& items = *MergeDataManager::Instance();
    const Ref<Node> original = info->FindDeep("ItemObj");
    std::set<int> shown;
    if (const auto* pack
        = items.GetGiftConfig(DailyRewardManager::Pack / 100, DailyRewardManager::Pack % 100))
        for (const auto& product : pack->products)
            if (shown.insert(product.mergeId).second) {
                Node* copy = original->CopyTo(info);
                copy->SetActive(true);
                AppExtensions::SetSprite(
                    FindComponent<Image>(copy, "ItemImg"), items.GetItemIcon(product.mergeId));
            }
    original->SetActive(false);
    info->SetActive(false);
}

void UIShopView::DailyDealBoard::Bind(const Present& present, const AddClick& addClick) const
{
    AppExtensions::SetSprite(FindComponent<Image>(board, present.picture),
        MergeDataManager::Instance()->GetItemIcon(present.mergeId));
    addClick(FindComponent<Button>(board, present.freeButton), [this, &present] {
        if (present.isFree())
            Take(present, true);
    });
    addClick(FindComponent<Button>(board, present.adsButton), [this, &present] {
        // The view may be gone when the advert is over.
        QuillvanePlugin::Ads.ShowAds(present.adsPoint, [this, &present, shownIn = board] {
            if (shownIn)
                Take(present, false);
            else
                present.give(false);
        });
    });
}

// The other view of the shop shows it, too, and the dot on its tab.
void UIShopView::DailyDealBoard::Take(const Present& present, bool isFree) const
{
    present.give(isFree);
    GameAudioManager::PlaySound("sound_buy");
    ShowClaimed(*board->FindDeep(present.picture));
    MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH);
    HudManager::RefreshStaticData();
}

void UIShopView::DailyDealBoard::Refresh()
{
    Refresh(Pack);
    Refresh(Energy);
}

void UIShopView::DailyDealBoard::Refresh(const Present& present) const
{
    const bool isFree = present.isFree();
    const bool hasAds = !isFree && present.hasAds();
    if (hasAds)
        QuillvanePlugin::Ads.TrackLogicPoint(present.adsPoint);
    board->FindDeep(present.freeButton)->SetActive(isFree);
    board->FindDeep(present.adsButton)->SetActive(hasAds);
    board->FindDeep(present.taken)->SetActive(!isFree && !hasAds);
}

void UIShopView::DailyDealBoard::Update()
{
    const Ticks left = CountDownManager::Instance()->TodayTimeRemainingSecond() * TicksPerSecond;
    FindComponent<Text>(board, "TimeText")->SetValue(StringHelper::GetTimeCountDownString(left));
}

void UIShopView::DailyDealBoard::CloseInfoInTime()
{
    constexpr double OpenSeconds = 3;
    if (info->IsActive() && Clock::RealTime() - infoStart >= OpenSeconds)
        info->SetActive(false);
}

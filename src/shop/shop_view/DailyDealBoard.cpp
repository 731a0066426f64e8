#include "shop/shop_view/DailyDealBoard.h"

#include "economy/DailyRewardManager.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/CountDownManager.h"
#include "framework/MessageCenter.h"
#include "home/HudManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/MessageName.h"
#include "shell/PaidTime.h"
#include "shell/StringHelper.h"
#include "shop/shop_view/Goods.h"

#include <set>
#include <utility>

using AppExtensions::FindComponent;

UIShopView::DailyDealBoard::DailyDealBoard(Node* newBoard, const AddClick& addClick)
    : board(newBoard)
    , info(board->FindDeep("InfoBoard"))
    , pack { DailyRewardManager::Pack, board->FindDeep("PackImg"), board->FindDeep("FreePackBtn"),
        board->FindDeep("PackAdsBtn"), board->FindDeep("PackCollectText"), DailyRewardManager::PackAds,
        DailyRewardManager::CanGetFreeReward, DailyRewardManager::CanGetAdsPack, DailyRewardManager::GetPack }
    , energy { DailyRewardManager::Energy, board->FindDeep("EnergyImg"), board->FindDeep("EnergyFreeBtn"),
        board->FindDeep("EnergyAdsBtn"), board->FindDeep("EnergyCollectText"), DailyRewardManager::EnergyAds,
        DailyRewardManager::CanGetFreeEnergy, DailyRewardManager::CanGetAdsEnergy,
        DailyRewardManager::GetEnergy }
{
    MakeInfo();
    Bind(pack, addClick);
    Bind(energy, addClick);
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
    if (const auto* pack = items.GetGiftConfig(
            ItemGroup::Of(DailyRewardManager::Pack), ItemGroup::LevelOf(DailyRewardManager::Pack)))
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

void UIShopView::DailyDealBoard::Bind(Present& present, const AddClick& addClick)
{
    AppExtensions::SetSprite(
        present.picture->Get<Image>(), MergeDataManager::Instance()->GetItemIcon(present.mergeId));
    addClick(present.freeButton->Get<Button>(), [&present] {
        if (!present.isFree())
            return;
        present.advert.Begin();
        Take(present, true);
    });
    addClick(present.adsButton->Get<Button>(), [this, &present] {
        if (!present.advert.TakesTap())
            return;
        // The view may be gone when the advert is over.
        QuillvanePlugin::Ads.ShowAds(present.adsPoint, [present, shownIn = board] {
            if (shownIn)
                Take(present, false);
            else
                present.give(false);
        });
    });
}

// The other view of the shop shows it, too, and the dot on its tab.
void UIShopView::DailyDealBoard::Take(const Present& present, bool isFree)
{
    present.give(isFree);
    ShowWaiting(*present.picture);
    MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH);
    HudManager::RefreshStaticData();
}

void UIShopView::DailyDealBoard::Refresh()
{
    Refresh(pack);
    Refresh(energy);
}

void UIShopView::DailyDealBoard::Refresh(const Present& present)
{
    const bool isFree = present.isFree();
    const bool hasAds = !isFree && present.hasAds();
    if (hasAds)
        QuillvanePlugin::Ads.TrackLogicPoint(present.adsPoint);
    present.freeButton->SetActive(isFree);
    present.adsButton->SetActive(hasAds);
    present.taken->SetActive(!isFree && !hasAds);
}

// Who waits for midnight here gets the new presents at once. The rest of the new day waits for a free player.
void UIShopView::DailyDealBoard::Update()
{
    if (const Ticks today = PaidTime::StartOfDay(); std::exchange(shownDay, today) != today) {
        DailyRewardManager::PreDayLogic();
        Refresh();
    }
    const Ticks left = CountDownManager::Instance()->TodayTimeRemainingSecond() * TicksPerSecond;
    FindComponent<Text>(board, "TimeText")->SetValue(StringHelper::GetTimeCountDownString(left));
}

void UIShopView::DailyDealBoard::CloseInfoInTime()
{
    constexpr double OpenSeconds = 3;
    if (info->IsActive() && Clock::RealTime() - infoStart >= OpenSeconds)
        info->SetActive(false);
}

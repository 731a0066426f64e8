#include "board_panels/UIHotAirBalloon.h"

#include "board_view/UIMergeTask.h"
#include "common_ui/NumberEffect.h"
#include "economy/GameRewardManager.h"
#include "economy/ItemChains.h"
#include "economy/ItemValueManager.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "events/balloon/HotAirBalloonManager.h"
#include "events/balloon/HotAirBloonSettingData.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "framework/tools/FilledText.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/local_user/UserKeys.h"
#include "shop/ShopPopManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "ui/StateUI.h"

#include <cmath>

namespace {
constexpr const char* Source = "HotAirBalloon";
constexpr int GiftBox = 10, FlyingBox = 1;
}

void UIHotAirBalloon::OnCreate()
{
    AddClickEvent("BuyBtn", [this] { Buy(); });
    AddClickEvent("AdsBtn", [this] {
        if (!offer.TakesTap())
            return;
        QuillvanePlugin::Ads.ShowAds(
            HotAirBalloonManager::ADS_KEY, [this, alive = shared_from_this()] { Take(); });
    });
}

void UIHotAirBalloon::OnPreShow()
{
    offer.Begin();
    auto& ads = QuillvanePlugin::Ads;
    const bool hasAds = ads.GetResult(HotAirBalloonManager::ADS_KEY) == ShowResult::Success;
    if (hasAds)
        ads.TrackLogicPoint(HotAirBalloonManager::ADS_KEY);
    Find<Node>("AdsBtn")->SetActive(hasAds);

    const bool isPair = itemList.size() > 1;
    Find<Node>("Item1")->SetActive(!isPair);
    Find<Node>("Item2")->SetActive(isPair);
    Find<Node>("Item3")->SetActive(isPair);
    ShowItem(isPair ? "Item2" : "Item1", 0);
    if (isPair)
        ShowItem("Item3", 1);
    Find<Node>("BuyBtn")->FindDeep("Text")->Get<Text>()->SetValue(NumberEffect::ToText(Price()));
}

void UIHotAirBalloon::ShowItem(std::string_view cell, std::size_t index) const
{
    const int mergeId = itemList.at(index);
    const Ref<Node> node = Find<Node>(cell);
    AppExtensions::SetSprite(
        node->FindDeep("ItemImg")->Get<Image>(), MergeDataManager::Instance()->GetItemIcon(mergeId));
    node->FindDeep("levelText")
        ->Get<Text>()
        ->SetValue(FilledText("UIMergeItemBar_Level", MergeDataManager::ParseMergeId(mergeId).second + 1));
}

int UIHotAirBalloon::Price() const
{
    float sum = 0;
    for (const int mergeId : itemList) {
        const float difficulty = ItemValueManager::UseNewConfig()
            ? 1
            : ItemChains::InForce()->GetDifficultScore(MergeDataManager::ParseMergeId(mergeId).first);
        sum += static_cast<float>(MergeDataManager::Instance()->GetItemSellValue(mergeId)) * difficulty;
    }
    return static_cast<int>(std::ceil(sum * HotAirBloonSettingData::Instance->diamondTime));
}

void UIHotAirBalloon::Buy() const
{
    if (!offer.TakesTap())
        return;
    if (LocalUser::Current().UseDiamond(Price(), Source))
        return Take();
    GlobalVars::PurchaseSource = Source;
    ShopPopManager::PopWindow(true, false);
    PiggyBankManager::ResetPopFull();
}

void UIHotAirBalloon::Take() const
{
    CurrentUI().Get<UIMergeTask>().MoveScroll(0);
    for (const int mergeId : itemList)
        MergeReward::Item(mergeId).Accept(Source);
    GameRewardManager::Instance()
        ->BoxId(GiftBox)
        .BoxType(FlyingBox)
        .OnAllComplete([] { CurrentUI().Get<UIMergeTask>().MoveScrollEnd(); })
        .Show(WindowMode::Pop);
    HotAirBalloonManager::Instance()->BalloonVanish();
    DB::SetInt(UserKeys::TotalHotAirBalloon, DB::GetInt(UserKeys::TotalHotAirBalloon) + 1);
}

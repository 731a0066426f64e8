// The board for a basket: the producers in it, of which it shows one.

#include "board/MergeLogic.h"
#include "board_panels/UIContainerBag.h"
#include "board_panels/UIMergeItemInfo.h"
#include "board_panels/merge_item_bar/BasketContainerObj.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "ui/StateUI.h"

namespace {
constexpr Color FullColor { 1, 1, 1, 1 };
constexpr Color EmptyColor { 0.5f, 0.5f, 0.5f, 1 };
}

void UIMergeItemBar::BindBasket()
{
    containerBagBoard = Find<Node>("BasketBg");
    basketButtonGroup = Find<Node>("ButtonGroupBasket");
    basketFrontImg = Find<Image>("BasketFrontImage");
    organizeAllBtn = Find<Node>("ButtonCollectAll");
    openBagUIBtn = Find<Node>("ButtonOpenBagUI");
    buttonSubOpenUI = Find<Node>("ButtonOpenBagUISub");
    defaultBasketObj = Find<Node>("ContainerObject");
    defaultBasketObj->SetActive(false);
    AddClickEvent("ButtonCollectAll", [this] { OnClickOneClickMergeAll(); });
    AddClickEvent("BasketButtonInfo", [this] { OpenBasketInfo(); });
    for (const char* opener : { "ButtonOpenBagUI", "ButtonOpenBagUISub" })
        AddClickEvent(opener, [this] {
            if (const auto* basket = CurBag())
                UIContainerBag::PopWindow(*basket);
        });
}

UserMergeData::ContainerBag* UIMergeItemBar::CurBag() const
{
    return curBag < 0 ? nullptr : MergeLogic::Instance()->userMergeData->GetContainerBag(curBag);
}

void UIMergeItemBar::RefreshBasketBoard()
{
    if (!item)
        return;
    curBag = item->containerBagGroupId;
    const auto* basket = CurBag();
    if (!basket)
        return;
    const int count = static_cast<int>(basket->mergeItemList.size());
    while (static_cast<int>(basketContainerObjs.size()) < count) {
        Node* slot = defaultBasketObj->CopyTo(defaultBasketObj->Parent());
        basketContainerObjs.push_back(
            std::make_unique<BasketContainerObj>(slot, *this, static_cast<int>(basketContainerObjs.size())));
    }
    for (int i = 0; i < static_cast<int>(basketContainerObjs.size()); ++i) {
        basketContainerObjs[i]->SetActive(i < count);
        basketContainerObjs[i]->SetSelectActive(i == basket->curSelectIndex);
        if (i < count)
            basketContainerObjs[i]->Refresh(*basket->mergeItemList[i]);
    }
    ShowBasketFront();

    const MergeLogic& board = *MergeLogic::Instance();
    const bool canBoost = board.IsBoosterAvaliable();
    const bool canGather = !board.GetItemPosByGroup(curBag, false).empty();
    buttonBasketBooster->SetActive(canBoost);
    openBagUIBtn->SetActive(!canBoost || !canGather);
    organizeAllBtn->SetActive(canGather);
    buttonSubOpenUI->SetActive(canBoost && canGather);
    RefreshBasketBoosterBoard();
}

// An empty basket shows in the dark what it is for.
void UIMergeItemBar::ShowBasketFront()
{
    const auto& items = *MergeDataManager::Instance();
    const auto producer = CurBag()->GetItem();
    AppExtensions::SetSprite(basketFrontImg,
        producer ? items.GetItemIcon(producer->Id())
                 : items.GetItemIcon(curBag, MergeLogic::Instance()->GetMaxInfoLevel(curBag)));
    basketFrontImg->SetColor(producer ? FullColor : EmptyColor);
}

void UIMergeItemBar::UpdateBasket()
{
    auto* basket = CurBag();
    if (!basket)
        return;
    const std::size_t count = std::min(basketContainerObjs.size(), basket->mergeItemList.size());
    for (std::size_t i = 0; i < count; ++i)
        basketContainerObjs[i]->Update(*basket->mergeItemList[i]);
    if (!MergeLogic::Instance()->IsDragging())
        OfferBasketSkip(basket->GetItem());
}

// The tip bubble offers to skip the wait for the producer that the basket shows.
void UIMergeItemBar::OfferBasketSkip(const UserMergeData::MergeItemPtr& producer)
{
    const bool isWaiting = producer && !producer->containerCdPart.empty() && !producer->HasCharge();
    const int newPrice
        = isWaiting ? MergeLogic::Instance()->GetContainerTimePrice(producer->containerCdPart.front()) : -1;
    if (std::exchange(price, newPrice) == newPrice)
        return;
    if (price <= 0)
        HideBlockTipBoard();
    else if (QuillvanePlugin::Ads.IsActive("SkipCD")) {
        if (curBtnType != BtnType::SkipCdAndWatchAd)
            ReportAd("SkipCD");
        ShowBlockTipBoard(BtnType::SkipCdAndWatchAd);
    } else
        ShowBlockTipBoard(BtnType::SkipCd);
}

void UIMergeItemBar::SelectBasketItem(int index)
{
    if (!CurBag())
        return;
    MergeLogic::Instance()->SelectBasketItem(curBag, index);
    RefreshBasketBoard();
}

void UIMergeItemBar::OnClickOneClickMergeAll()
{
    if (!selectPos.IsAvailable())
        return;
    MergeLogic::Instance()->OneClickMergeAllBagItem(selectPos);
    RefreshBasketBoard();
}

void UIMergeItemBar::OpenBasketInfo()
{
    auto* basket = CurBag();
    const auto producer = basket ? basket->GetItem() : nullptr;
    if (!producer)
        return;
    CurrentUI().Get<UIMergeItemInfo>().SetItem(producer->groupId, producer->mergeLevel, true, true);
    CurrentUI().Pop<UIMergeItemInfo>();
}

// What the bubble at the selected cell offers.

#include "board_panels/item_bar/BlockTipBoard.h"
#include "engine/draw/Camera.h"
#include "merging/MergeDataManager.h"
#include "shell/GlobalVars.h"

void UIItemBar::BindBlockTip()
{
    blockTip = std::make_unique<BlockTipBoard>(Find<Node>("BlockTipBoard"));
    AddClickEvent("ContainerFreeBtn", [this] { SkipCd(); });
    for (const char* button : { "ContainerAdsBtn", "TreasureAdsBtn", "BubbleAdsBtn" })
        AddPaidEvent(button, [this] { OnClickWatchAd(); });
    for (const char* button : { "BubbleDiamondBtn", "BubbleDiamondBtnSmall" })
        AddPaidEvent(button, [this] { OnClickCell(); });
    AddClickEvent("ResourceAdsBtn", [this] { OnCollectReward(); });
    AddClickEvent("TreasureUnlockBtn", [this] { UnlockGift(); });
    AddClickEvent("TreasureFreeBtn", [this] { OpenGiftNow(); });
}

// The bubble comes up over other cells, and a quick tap is meant for those.
void UIItemBar::AddPaidEvent(std::string_view tipButton, Action pay)
{
    AddClickEvent(tipButton, [this, pay = std::move(pay)] {
        if (blockTip->TakesTap())
            pay();
    });
}

void UIItemBar::ShowBlockTipBoard(BtnType type)
{
    const TipOffer offer = Board().HasGridDatas(selectPos) ? ChooseTip(type) : TipOffer {};
    if (offer.panel.empty())
        HideBlockTipBoard();
    else
        blockTip->Show(offer, price, selectPos, ToUIWorld(Board().GetGridPos(selectPos)));
}

Vec3 UIItemBar::ToUIWorld(Vec3 onBoard)
{
    return GlobalVars::cameraUI->ScreenToWorld(GlobalVars::cameraGame->WorldToScreen(onBoard));
}

void UIItemBar::HideBlockTipBoard()
{
    blockTip->Hide();
}

// What is free. Resources are worth taking once they are at the top of their chain.
UIItemBar::TipOffer UIItemBar::ChooseTip(BtnType type) const
{
    switch (type) {
    case BtnType::SkipCd:
        return price > 0 ? TipOffer {} : TipOffer { "ContainerItem", "ContainerFreeBtn" };
    case BtnType::OpenNow:
        return price > 0 ? TipOffer {} : TipOffer { "TreasureItem", "TreasureFreeBtn" };
    case BtnType::Unlock:
        return { "LockedTreasureItem", "TreasureUnlockBtn" };
    case BtnType::Tutorial: {
        const auto& items = *MergeDataManager::Instance();
        const bool isBest = item && item->mergeLevel == items.GetGroupMaxLevel(item->groupId)
            && items.GetCollectConfig(item->groupId, item->mergeLevel);
        return isBest ? TipOffer { "ResourceItem", "ResourceAdsBtn" } : TipOffer {};
    }
    default:
        return {};
    }
}

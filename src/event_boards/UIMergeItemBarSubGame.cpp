#include "event_boards/UIMergeItemBarSubGame.h"

#include "economy/MergeBaseSettingData.h"
#include "event_boards/SubGameLogic.h"
#include "framework/tools/EnumName.h"
#include "merging/MergeDataManager.h"

#include <cmath>

void UIMergeItemBarSubGame::OnPreShow()
{
    if (FindBoard())
        DrawAnew(); // the language may have changed
}

MergeBoard* UIMergeItemBarSubGame::FindBoard() const
{
    return SubGameLogic::Instance();
}

int UIMergeItemBarSubGame::GetBuyBubblePrice(int group, int level) const
{
    const auto value = static_cast<float>(MergeDataManager::Instance()->GetSellPrice(group, level));
    return static_cast<int>(std::ceil(MergeBaseSettingData::Instance->bubbleTimeSubGame * value));
}

bool UIMergeItemBarSubGame::IsBubbleForAds(int) const
{
    return static_cast<float>(price) <= MergeBaseSettingData::Instance->canWatchBubbleCostSubGame;
}

std::string UIMergeItemBarSubGame::SkipCdPoint() const
{
    return EnumName(SubGameLogic::Instance()->CurrentSubGame()) + "SkipCD";
}

// What is free, as on every board, or costs only an advert.
UIItemBar::TipOffer UIMergeItemBarSubGame::ChooseTip(BtnType type) const
{
    switch (type) {
    case BtnType::SkipCdAndWatchAd:
        return { .panel = "ContainerItem", .button = "ContainerAdsBtn", .advert = GetAdText("UI_Btn_Free") };
    case BtnType::OpenNowAndWatchAd:
        return { .panel = "TreasureItem", .button = "TreasureAdsBtn", .advert = GetAdText("UI_Btn_Free") };
    case BtnType::CellAndWatchAD:
        return { .panel = "BubbleItem", .button = "BubbleAdsAndDiamond", .isLong = true };
    default:
        return UIItemBar::ChooseTip(type);
    }
}

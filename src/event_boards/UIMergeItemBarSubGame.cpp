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

// The bubble lies over two cells, and so does the finger that wants to drag something from there.
bool UIMergeItemBarSubGame::WouldHideItems() const
{
    const int direction = selectPos.y > 1 ? -1 : 1; // as it stands
    for (const int distance : { 1, 2 }) {
        const auto hidden = Board().GetAreaItem({ selectPos.x, selectPos.y + direction * distance });
        if (hidden && hidden->IsFree())
            return true;
    }
    return false;
}

// What is free, as on every board, or costs only an advert. A producer rests for long, and the bar offers the same.
UIItemBar::TipOffer UIMergeItemBarSubGame::ChooseTip(BtnType type) const
{
    switch (type) {
    case BtnType::SkipCdAndWatchAd:
        if (WouldHideItems())
            return {};
        return { .panel = "ContainerItem", .button = "ContainerAdsBtn", .advert = GetAdText("UI_Btn_Free") };
    case BtnType::OpenNowAndWatchAd:
        return { .panel = "TreasureItem", .button = "TreasureAdsBtn", .advert = GetAdText("UI_Btn_Free") };
    case BtnType::CellAndWatchAD:
        return { .panel = "BubbleItem", .button = "BubbleAdsAndDiamond", .isLong = true };
    default:
        return UIItemBar::ChooseTip(type);
    }
}

// What the main board's bar says besides: of bag cells, and of what can be sold or boosted.

#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "common_ui/NumberEffect.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/tools/FilledText.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"

#include <fmt/format.h>

using UnlockType = MergeBagConfig::UnlockType;

void UIMergeItemBar::DrawBagUnlock()
{
    SetTimeType(TimeType::Hide);
    addItemTag->SetActive(false);
    const auto& items = *MergeDataManager::Instance();
    const auto& lock = *items.GetBagLockItem(selectPos);
    const int owed = MergeLogic::Instance()->GetBagUnlockDelta(selectPos);
    AppExtensions::SetSprite(imageUnlockBag, items.GetBagLockIcon(lock));
    if (lock.unlockType != UnlockType::ByAds) {
        SetMidText({}, FilledText("UIMergeItemBar_UnlockBy"), true);
        SetButton(BtnType::UnlockBag, std::to_string(owed));
    } else if (QuillvanePlugin::Ads.IsActive("UnlockBag")) {
        SetMidText({}, FilledText("UIMergeItemBar_UnlockByAds", owed), true);
        OfferAd(BtnType::UnlockBagAds, "UnlockBag", std::to_string(owed));
    } else {
        SetMidText({}, FilledText("UIMergeItemBar_NoAds"), true);
        SetButton(BtnType::Empty);
    }
    ShowLockIcon();
}

// What opens the selected bag cell. Only an item has something to tell.
void UIMergeItemBar::ShowLockIcon()
{
    const auto* lock = MergeDataManager::Instance()->GetBagLockItem(selectPos);
    if (!lock)
        return;
    AppExtensions::SetSprite(frontImage, MergeDataManager::Instance()->GetBagLockIcon(*lock));
    SetInfoActive(lock->unlockType == UnlockType::ByItem);
}

void UIMergeItemBar::DrawNormal(const FrontStr& front)
{
    UIItemBar::DrawNormal(front);
    if (MergeLogic::Instance()->IsBagOpen() || !CanSell())
        return;
    if (const int sellPrice = GetSellPrice(); sellPrice > 0)
        SetButton(BtnType::Sell, "+" + NumberEffect::ToText(sellPrice));
    else
        SetButton(BtnType::Remove);
}

void UIMergeItemBar::DrawContainer(const FrontStr& front)
{
    UIItemBar::DrawContainer(front);
    const bool canBoost
        = GameUtils::IsBaseContainer(item->groupId) && MergeLogic::Instance()->IsBoosterAvaliable();
    if (CanSell())
        SetButton(canBoost ? BtnType::SellAndBooster : BtnType::Sell, std::to_string(GetSellPrice()));
    else if (canBoost && item->IsFree())
        SetButton(BtnType::Booster);
}

std::string UIMergeItemBar::GetName() const
{
    if (!item && itemId < 0 && curNormalBoardType == NormalBoardType::BagUnlock)
        return FilledText("UIMergeItemBar_BagCell");
    return UIItemBar::GetName();
}

std::string_view UIMergeItemBar::EmptyText() const
{
    return MergeLogic::Instance()->IsBagOpen() ? "UIMergeItemBar_EmptyBag" : UIItemBar::EmptyText();
}

#include "board_panels/merge_item_bar/BasketContainerObj.h"

#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "merging/MergeDataManager.h"

UIMergeItemBar::BasketContainerObj::BasketContainerObj(Node* slot, UIMergeItemBar& bar, int slotIndex)
    : trans(slot)
    , cdTrans(slot->FindDeep("TimeBg"))
    , addTrans(slot->FindDeep("AddItemTag"))
    , selectFrame(slot->FindDeep("SelectFrame"))
    , cdArrow(slot->FindDeep("CdArrow"))
    , icon(AppExtensions::FindComponent<Image>(slot, "Icon"))
    , cdIcon(AppExtensions::FindComponent<Image>(slot, "CdIcon"))
    , cdText(AppExtensions::FindComponent<Text>(cdTrans))
    , addText(AppExtensions::FindComponent<Text>(slot, "AddItemCount"))
{
    bar.AddClickEvent(slot->Get<Button>(), [&bar, slotIndex] { bar.SelectBasketItem(slotIndex); });
}

void UIMergeItemBar::BasketContainerObj::Refresh(const UserMergeData::MergeItem& producer)
{
    const auto& items = *MergeDataManager::Instance();
    const bool isProducer = items.GetContainerConfig(producer.groupId, producer.mergeLevel);
    const Shown now { producer.Id(), isProducer ? static_cast<int>(producer.refillProducts.size()) : 0,
        isProducer && !producer.HasCharge() };
    if (now == shown)
        return;
    shown = now;
    AppExtensions::SetSprite(icon, items.GetItemIcon(now.id));
    icon->SetGrey(now.isEmpty);
    cdTrans->SetActive(now.isEmpty);
    addTrans->SetActive(now.refills > 0);
    addText->SetValue(std::to_string(now.refills));
}

void UIMergeItemBar::BasketContainerObj::Update(const UserMergeData::MergeItem& producer)
{
    Refresh(producer);
    if (shown.isEmpty && !producer.containerCdPart.empty())
        ShowCoolDown(producer);
}

void UIMergeItemBar::BasketContainerObj::ShowCoolDown(const UserMergeData::MergeItem& producer)
{
    const Ticks end = producer.containerCdPart.front();
    if (const Ticks second = (end - Clock::UtcNow()) / TicksPerSecond;
        std::exchange(shownSecond, second) != second)
        cdText->SetValue(TimeLeftText(end));
    const auto* config
        = MergeDataManager::Instance()->GetContainerConfig(producer.groupId, producer.mergeLevel);
    const auto left = static_cast<float>(end - Clock::UtcNow()) / TicksPerSecond;
    const float share = left / static_cast<float>(std::max(config->OnePartCD(), 1));
    cdIcon->SetFillAmount(share);
    cdArrow->SetLocalEulerAngles({ 0, 0, share * 360 });
}
